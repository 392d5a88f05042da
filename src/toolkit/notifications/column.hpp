#pragma once
#include "engine/ui/adjusters.hpp"
#include "requests.hpp"

// A column of tabs: one for each request that it accepts, up to its maximum, in the order of its list of types.
class NotificationContainerViewModel : public engine::Component {
public:
    void Construct(NotificationsData& requests) { _requests = &requests; }

    int MaximalDisplayedNotifications() const { return _maxDisplayed; }
    void SetMaximalDisplayedNotifications(int max);  // the newest tabs give way; their requests stay

protected:
    virtual bool isNotificationDataValid(const NotificationData& request) const;

private:
    void OnStart() override;
    void checkDisplayNotifications();
    void initNotification(const NotificationsData::Entry& request);
    void removeNotification(GameNotification& view);
    void updateNotificationOrder();

    engine::Ref<engine::Node> _container;
    std::vector<NotificationType> _notificationTypesAllowed;
    int _initialMaximalDisplayedNotifications = 3;

    NotificationsData* _requests = nullptr;
    int _maxDisplayed = -1;                                                       // until it starts
    std::vector<engine::Ref<GameNotification>> _currentlyDisplayedNotifications;  // the oldest first
    bool _isChecking = false;
    bool _needsCheck = false;
    DESCRIBE(NotificationContainerViewModel,
             (_container, _notificationTypesAllowed, _initialMaximalDisplayedNotifications))
};

// Lets a column hold fewer tabs on a wide screen.
class OrientationNotificationDisplayAmountAdjuster : public engine::OrientationStateAdjuster {
    void adjust(engine::Orientation orientation) override;

    engine::Ref<NotificationContainerViewModel> _notificationContainer;
    int _landscapeAmount = 4;
    int _portraitAmount = 7;
    DESCRIBE(OrientationNotificationDisplayAmountAdjuster, (_notificationContainer, _landscapeAmount, _portraitAmount),
             engine::OrientationStateAdjuster)
};
