#pragma once
#include <functional>
#include <vector>

#include "engine/core/describe.hpp"
#include "engine/records/files.hpp"

namespace engine {

struct Reminder {
    int Id = 0;
    double DueAt = 0;     // Unix seconds, by the device's clock
    double Interval = 0;  // seconds until it comes again; 0 for never
    std::string Title, Message, Sound;
    int Badge = 0;
    DESCRIBE(Reminder, (Id, DueAt, Interval, Title, Message, Sound, Badge))
};

struct Reminders {
    std::vector<Reminder> Pending;
    std::vector<int> Shown, ToClose;  // by the desktop's numbers
    DESCRIBE(Reminders, (Pending, Shown, ToClose))
};

// The list that the game and the program kingdom_reminders share. A damaged one counts as empty.
class ReminderFile {
public:
    static constexpr auto Name = "reminders.json";
    static double Now();  // as in DueAt

    explicit ReminderFile(const Files& folder) : _folder(folder) {}

    Reminders Read() const;
    void Change(const std::function<void(Reminders&)>& change) const;  // locked against the other program

private:
    const Files& _folder;
};

}
