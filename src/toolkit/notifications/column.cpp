#include "column.hpp"

#include "engine/core/assign.hpp"
#include "views.hpp"

void NotificationContainerViewModel::OnStart() {
    if (_maxDisplayed < 0) _maxDisplayed = _initialMaximalDisplayedNotifications;
    Keep(_requests->OnChanged.Subscribe({this, &NotificationContainerViewModel::checkDisplayNotifications}));
    checkDisplayNotifications();
}

void NotificationContainerViewModel::SetMaximalDisplayedNotifications(int max) {
    max = std::max(max, 0);
    if (engine::Assign(_maxDisplayed, max)) checkDisplayNotifications();
}

bool NotificationContainerViewModel::isNotificationDataValid(const NotificationData& request) const {
    const auto showsIt = [&](const auto& view) { return view && &view->GetNotificationData() == &request; };
    return std::ranges::count(_notificationTypesAllowed, request.Type) > 0 &&
           std::ranges::none_of(_currentlyDisplayedNotifications, showsIt);
}

// Creating a tab may change the requests, so the check is repeated until nothing has changed.
void NotificationContainerViewModel::checkDisplayNotifications() {
    _needsCheck = true;
    if (std::exchange(_isChecking, true)) return;
    auto& shown = _currentlyDisplayedNotifications;
    while (std::exchange(_needsCheck, false)) {
        std::erase(shown, nullptr);
        for (; std::ssize(shown) > _maxDisplayed; shown.pop_back()) shown.back()->Owner().Destroy();
        for (const NotificationsData::Entry& request : std::vector(_requests->RequestedDisplayNotifications())) {
            if (_needsCheck || std::ssize(shown) >= _maxDisplayed) break;
            engine::Guard(typeid(*this), [&] {
                if (!request->View.Name.empty() && isNotificationDataValid(*request)) initNotification(request);
            });
        }
    }
    _isChecking = false;
    updateNotificationOrder();
}

void NotificationContainerViewModel::initNotification(const NotificationsData::Entry& request) {
    GameNotification& view = request->View.Create(*_container, NotificationsData::Entry(request), *request);
    if (_tabsBeginHidden) view.BeginHidden();
    view.OnDeconstructing.Add([this, &view] { removeNotification(view); });
    _currentlyDisplayedNotifications.push_back(&view);
}

void NotificationContainerViewModel::removeNotification(GameNotification& view) {
    _requests->RemoveDisplayRequestedNotification(view.GetNotificationData());
    view.Owner().Destroy();
    checkDisplayNotifications();
}

void NotificationContainerViewModel::updateNotificationOrder() {
    std::size_t index = 0;
    for (const NotificationType type : _notificationTypesAllowed)
        for (const auto& view : _currentlyDisplayedNotifications)
            if (view->GetNotificationData().Type == type) view->Owner().SetIndex(index++);
}

void OrientationNotificationDisplayAmountAdjuster::adjust(engine::Orientation orientation) {
    const bool isWide = orientation == engine::Orientation::Landscape;
    _notificationContainer->SetMaximalDisplayedNotifications(isWide ? _landscapeAmount : _portraitAmount);
}
