#pragma once
#include <functional>
#include <vector>

#include "engine/core/describe.hpp"
#include "engine/records/files.hpp"

namespace engine {

struct Reminder {
    int Id = 0;
    double DueAt = 0;     // Unix seconds, by the device's clock
    double Interval = 0;  // seconds between repetitions; 0: it comes once
    std::string Title, Message, Sound;
    int Badge = 0;
    DESCRIBE(Reminder, (Id, DueAt, Interval, Title, Message, Sound, Badge))
};

struct Reminders {
    std::vector<Reminder> Pending;
    std::vector<int> Shown, ToClose;  // the numbers that the desktop gave them
    DESCRIBE(Reminders, (Pending, Shown, ToClose))
};

// The list that the game and the program kingdom_reminders share. A damaged file counts as an empty list.
class ReminderFile {
public:
    static constexpr auto Name = "reminders.json";
    static double Now();  // Unix seconds

    explicit ReminderFile(const Files& folder) : _folder(folder) {}

    Reminders Read() const;
    // No other program can change the list meanwhile.
    void Change(const std::function<void(Reminders&)>& change) const;

private:
    const Files& _folder;
};

}
