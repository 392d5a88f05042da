#include "notification_module.hpp"

#include "engine/records/preferences.hpp"
#include "engine/records/record_members.hpp"

namespace Quillop::Modules {

static constexpr auto scheduledIdsKey = "NotificationData";

static engine::DeviceNotification forDevice(const QuillopNotification& notification) {
    return {.Id = int(notification.RequestCode),
            .Title = notification.ActionButtonText,
            .Message = notification.NotificationText,
            .Accent = notification.BackgroundColor,
            .Badge = notification.badgeNumber,
            .Sound = notification.SoundName,
            .Vibrates = notification.Vibrate,
            .Lights = notification.ShowLight,
            .BigIcon = notification.IconBig};
}

void NotificationModule::OnRegister() {
    try {
        _data = engine::FromJson<ScheduledIds>(_preferences.GetText(scheduledIdsKey, "{}"));
    } catch (const engine::JsonError&) {
        _data = {};
    }
    ClearAllNotifications();
}

void NotificationModule::ScheduleLocalNotification(const QuillopNotification& notification) {
    if (const auto* unique = dynamic_cast<const UniqueNotification*>(&notification)) SendLocalNotification(*unique);
    if (const auto* repeating = dynamic_cast<const RepeatingNotification*>(&notification))
        SendLocalNotification(*repeating);
}

void NotificationModule::SendLocalNotification(const UniqueNotification& notification) {
    _device.Schedule(forDevice(notification), notification.FireDateTime - engine::DateTime::UtcNow());
    remember(notification.RequestCode);
}

void NotificationModule::SendLocalNotification(const RepeatingNotification& notification) {
    _device.ScheduleRepeating(forDevice(notification), notification.RepeatingInterval, notification.TimeOut);
    remember(notification.RequestCode);
}

void NotificationModule::remember(unsigned requestCode) {
    std::vector<int>& ids = _data.ScheduledNotifications;
    if (std::ranges::count(ids, int(requestCode)) == 0) ids.push_back(int(requestCode));
    SaveNotifications();
}

void NotificationModule::CancelAllLocalNotifications() {
    for (const int id : std::exchange(_data.ScheduledNotifications, {})) _device.Cancel(id);
    _preferences.Delete(scheduledIdsKey);
}

void NotificationModule::SaveNotifications() { _preferences.SetText(scheduledIdsKey, engine::ToJson(_data)); }

}
