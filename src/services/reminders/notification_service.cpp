#include "notification_service.hpp"

#include "backend/time_sync_service.hpp"

void NotificationService::Send(std::vector<VLNotification> notifications) {
    std::ranges::stable_sort(notifications, {}, &VLNotification::Delay);
    int badge = 0;
    for (const VLNotification& notification : notifications) Send(notification, ++badge);
}

void NotificationService::Send(const VLNotification& notification, int badge) {
    Quillop::Modules::UniqueNotification unique;
    unique.RequestCode = notification.Id;
    unique.FireDateTime = _clock.UtcNow() + notification.Delay;
    unique.ActionButtonText = notification.Title;
    unique.NotificationText = notification.Message;
    unique.BackgroundColor = notification.BackgroundColor;
    unique.badgeNumber = badge;
    unique.SoundName = notification.SoundName;
    unique.Vibrate = notification.Vibrate;
    unique.ShowLight = notification.Light;
    unique.IconBig = notification.BigIcon;
    _module.ScheduleLocalNotification(unique);
}
