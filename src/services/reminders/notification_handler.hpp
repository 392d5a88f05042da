#pragma once
#include "engine/core/node.hpp"
#include "notification_service.hpp"
#include "shell/reminders.hpp"

namespace engine {
class Application;
}

// When the player leaves the game, it schedules notifications on the device about everything that will be ready. When
// the player returns, it cancels them.
class NotificationHandler : public engine::Component {
public:
    void Construct(NotificationService& service, engine::Application& application, const Localizer& localizer,
                   const RemindersWanted& reminders);

    void OnAction(const std::string& identifier) { OnNotificationAction(identifier); }
    engine::Event<std::string> OnNotificationAction;

private:
    struct DefaultNotification {
        int Id = 0;
        TextId Title{"app.title"};
        TextId Message;
        double Days = 0;
        DESCRIBE(DefaultNotification, (Id, Title, Message, Days))
    };

    void OnStart() override;
    void onPaused(bool isPaused);
    void sendNotifications();
    void cancelNotifications();

    engine::Colour defaultColor;
    std::vector<DefaultNotification> defaultNotifications;

    NotificationService* _service = nullptr;
    engine::Application* _application = nullptr;
    const Localizer* _localizer = nullptr;
    const RemindersWanted* _reminders = nullptr;
    bool _areSent = false;
    DESCRIBE(NotificationHandler, (defaultColor, defaultNotifications))
};

// Logs the action "hello" of a notification. For developers who test such actions.
class NotificationTester : public engine::Component {
    void OnEnabled() override;
    void OnDisabled() override { _actions.End(); }

    engine::Ref<NotificationHandler> _handler;
    engine::Subscription _actions;
    DESCRIBE(NotificationTester, (_handler))
};
