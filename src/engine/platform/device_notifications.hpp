#pragma once
#include <string>

#include "engine/core/colour.hpp"
#include "engine/records/date_time.hpp"

namespace engine {

struct DeviceNotification {
    int Id = 0;  // several notifications may have the same one
    std::string Title, Message;
    Colour Accent = {};
    int Badge = 0;
    std::string Sound = {};  // empty: no sound
    bool Vibrates = false;
    bool Lights = false;
    std::string BigIcon = {};
    std::string Channel = "default";
};

// Messages that the device shows while the game is hidden or closed.
class DeviceNotifications {
public:
    virtual ~DeviceNotifications() = default;

    virtual void Schedule(const DeviceNotification& notification, TimeSpan delay) = 0;
    virtual void ScheduleRepeating(const DeviceNotification& notification, TimeSpan delay, TimeSpan interval) = 0;
    virtual void Cancel(int id) = 0;
    virtual void ClearShown() = 0;
};

}
