#include "local_notifications.hpp"

#include <algorithm>
#include <cmath>
#include <utility>

#include "device_info.hpp"
#include "engine/core/log.hpp"

namespace engine {

void LocalNotifications::Schedule(const DeviceNotification& notification, TimeSpan delay) {
    ScheduleRepeating(notification, delay, {});
}

void LocalNotifications::ScheduleRepeating(const DeviceNotification& notification, TimeSpan delay, TimeSpan interval) {
    const Reminder reminder{.Id = notification.Id,
                            .DueAt = ReminderFile::Now() + delay.TotalSeconds(),
                            .Interval = interval.TotalSeconds(),
                            .Title = notification.Title,
                            .Message = notification.Message,
                            .Sound = notification.Sound,
                            .Badge = notification.Badge};
    const auto isRepeat = [&](const Reminder& known) {
        return known.Id == reminder.Id && known.Message == reminder.Message &&
               std::abs(known.DueAt - reminder.DueAt) < 2;
    };
    change([&](Reminders& reminders) {
        if (reminders.Pending.empty()) _isProgramStarted = false;  // the program ends after the last reminder
        if (std::ranges::none_of(reminders.Pending, isRepeat)) reminders.Pending.push_back(reminder);
    });
    if (!std::exchange(_isProgramStarted, true)) startProgram();
}

void LocalNotifications::Cancel(int id) {
    _isProgramStarted = false;
    change([&](Reminders& reminders) {
        std::erase_if(reminders.Pending, [&](const Reminder& each) { return each.Id == id; });
    });
}

void LocalNotifications::ClearShown() {
    bool isAnyShown = false;
    change([&](Reminders& reminders) {
        isAnyShown = !reminders.Shown.empty();
        if (isAnyShown) reminders.ToClose = std::exchange(reminders.Shown, {});
    });
    if (isAnyShown) startProgram();
}

void LocalNotifications::change(const std::function<void(Reminders&)>& change) const try {
    ReminderFile(_files).Change(change);
} catch (const std::exception& error) {
    LogWarning(std::string("the reminders cannot be kept: ") + error.what());
}

void LocalNotifications::startProgram() const {
    const auto program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("kingdom_reminders");
    _device.StartProgram({program, absolute(_files.PathOf(ReminderFile::Name)).parent_path()});
}

}
