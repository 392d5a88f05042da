#pragma once
#include "device_notifications.hpp"
#include "reminder_file.hpp"

namespace engine {

class DeviceInfo;

// A desktop does not keep notifications for later. So they wait in a file, and the program kingdom_reminders, which
// outlives the game, shows them.
class LocalNotifications : public DeviceNotifications {
public:
    LocalNotifications(const Files& files, const DeviceInfo& device) : _files(files), _device(device) {}

    void Schedule(const DeviceNotification& notification, TimeSpan delay) override;
    void ScheduleRepeating(const DeviceNotification& notification, TimeSpan delay, TimeSpan interval) override;
    void Cancel(int id) override;
    void ClearShown() override;

private:
    void change(const std::function<void(Reminders&)>& change) const;
    void startProgram() const;

    const Files& _files;
    const DeviceInfo& _device;
    bool _isProgramStarted = false;  // false again after each Cancel, because that may have ended the program
};

}
