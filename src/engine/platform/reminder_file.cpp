#include "reminder_file.hpp"

#include "engine/records/date_time.hpp"
#include "engine/records/record_members.hpp"

namespace engine {

double ReminderFile::Now() { return DateTime::UtcNow().ToUnixMilliseconds() / 1000; }

Reminders ReminderFile::Read() const try {
    return _folder.Has(Name) ? FromJson<Reminders>(_folder.Read(Name)) : Reminders();
} catch (const JsonError&) {
    return {};
}

void ReminderFile::Change(const std::function<void(Reminders&)>& change) const {
    FileLock lock(_folder.PathOf("reminders.lock"));
    lock.Take();
    Reminders reminders = Read();
    const std::string before = ToJson(reminders);
    change(reminders);
    if (const std::string after = ToJson(reminders); after != before) _folder.Write(Name, after);
}

}
