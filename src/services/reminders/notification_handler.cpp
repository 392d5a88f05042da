#include "notification_handler.hpp"

#include "engine/core/application.hpp"

void NotificationHandler::Construct(NotificationService& service, engine::Application& application,
                                    const Localizer& localizer, const RemindersWanted& reminders) {
    _service = &service;
    _application = &application;
    _localizer = &localizer;
    _reminders = &reminders;
}

void NotificationHandler::OnStart() {
    cancelNotifications();
    Keep(_application->OnPaused.Subscribe({this, &NotificationHandler::onPaused}));
    Keep(_application->OnQuitting.Subscribe({this, &NotificationHandler::sendNotifications}));
}

void NotificationHandler::onPaused(bool isPaused) {
    if (_application->IsWakingUp()) return;  // the device was asleep, so the pause is already over
    if (isPaused) sendNotifications();
    else cancelNotifications();
}

void NotificationHandler::sendNotifications() {
    if (std::exchange(_areSent, true)) return;  // already sent at the pause before the end of the game
    std::vector<VLNotification> list;
    for (const DefaultNotification& each : defaultNotifications)
        list.push_back({each.Id, _localizer->Localize(each.Title.Name), _localizer->Localize(each.Message.Name),
                        engine::TimeSpan::FromDays(each.Days), defaultColor});
    Reminders reminders;
    (*_reminders)(reminders);
    for (const Reminder& each : reminders)
        list.push_back({each.Id, _localizer->Localize("app.title"), each.Message,
                        engine::TimeSpan::FromSeconds(std::trunc(each.Seconds)), defaultColor});
    _service->Send(std::move(list));
}

void NotificationHandler::cancelNotifications() {
    _areSent = false;
    for (const DefaultNotification& each : defaultNotifications) _service->Cancel(each.Id);
    for (int id = Reminder::ID_PRODUCTION_BONUS_EXPIRED; id <= Reminder::ID_CHEST; ++id) _service->Cancel(id);
    _service->Clear();
}

void NotificationTester::OnEnabled() {
    _actions = _handler->OnNotificationAction.Subscribe([](const std::string& identifier) {
        if (identifier == "hello") engine::LogInfo("the action of a notification has arrived");
    });
}
