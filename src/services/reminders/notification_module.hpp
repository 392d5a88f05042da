#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/event.hpp"
#include "engine/platform/device_notifications.hpp"
#include "foundation/module_manager.hpp"

namespace engine {
class Preferences;
}

namespace Quillop::Modules {

struct QuillopNotification {
    virtual ~QuillopNotification() = default;

    std::string ActionButtonText;  // title of the notification
    std::string NotificationText;
    std::string SoundName;  // empty: no sound
    int badgeNumber = 0;
    bool Vibrate = false;
    bool ShowLight = false;
    std::string IconBig = "app_icon";
    engine::Colour BackgroundColor{0, 0, 0, 0};
    unsigned RequestCode = 0;  // id of the notification
};

struct UniqueNotification : QuillopNotification {
    engine::DateTime FireDateTime;  // in UTC
};

struct RepeatingNotification : QuillopNotification {
    engine::TimeSpan RepeatingInterval;  // time until the first notification
    engine::TimeSpan TimeOut;            // time between two notifications
};

// Schedules notifications on the device, and stores the ids of all that it has scheduled.
class NotificationModule : public engine::Object, public IModule {
public:
    NotificationModule(engine::DeviceNotifications& device, engine::Preferences& preferences)
        : _device(device), _preferences(preferences) {}

    void OnRegister() override;

    void ScheduleLocalNotification(const QuillopNotification& notification);
    void SendLocalNotification(const UniqueNotification& notification);
    void SendLocalNotification(const RepeatingNotification& notification);
    void CancelLocalNotification(unsigned requestCode) { _device.Cancel(int(requestCode)); }
    void CancelLocalNotification(const QuillopNotification& sent) { CancelLocalNotification(sent.RequestCode); }
    void CancelAllLocalNotifications();
    void ClearAllNotifications() { _device.ClearShown(); }
    void SaveNotifications();

private:
    struct ScheduledIds {
        std::vector<int> ScheduledNotifications;
        DESCRIBE(ScheduledIds, (ScheduledNotifications))
    };
    void remember(unsigned requestCode);

    engine::DeviceNotifications& _device;
    engine::Preferences& _preferences;
    ScheduledIds _data;
};

}
