#pragma once
#include "engine/ui/adjusters.hpp"
#include "requests.hpp"

// A column of tabs for those requests whose type it lists, up to a maximum. The tabs have the order of that list.
class NotificationContainerViewModel : public engine::Component {
public:
    void Construct(NotificationsData& requests) { _requests = &requests; }

    int MaximalDisplayedNotifications() const { return _maxDisplayed; }
    // If there are too many, the newest tabs are removed; their requests stay.
    void SetMaximalDisplayedNotifications(int max);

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
    bool _tabsBeginHidden = false;

    NotificationsData* _requests = nullptr;
    int _maxDisplayed = -1;                                                       // negative until OnStart
    std::vector<engine::Ref<GameNotification>> _currentlyDisplayedNotifications;  // the oldest first
    bool _isChecking = false;
    bool _needsCheck = false;
    DESCRIBE(NotificationContainerViewModel,
             (_container, _notificationTypesAllowed, _initialMaximalDisplayedNotifications, _tabsBeginHidden))
};

// Reduces the number of tabs in a column on a wide screen.
class OrientationNotificationDisplayAmountAdjuster : public engine::OrientationStateAdjuster {
    void adjust(engine::Orientation orientation) override;

    engine::Ref<NotificationContainerViewModel> _notificationContainer;
    int _landscapeAmount = 4;
    int _portraitAmount = 7;
    DESCRIBE(OrientationNotificationDisplayAmountAdjuster, (_notificationContainer, _landscapeAmount, _portraitAmount),
             engine::OrientationStateAdjuster)
};
