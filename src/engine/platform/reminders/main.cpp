// kingdom_reminders DATA_FOLDER: shows the game's reminders on the desktop when they are due. It ends when none is
// left, or when the session's message bus closes.
#include <dbus/dbus.h>
#include <poll.h>
#include <sys/inotify.h>
#include <unistd.h>

#include <algorithm>
#include <iostream>
#include <optional>
#include <utility>

#include "engine/platform/reminder_file.hpp"
#include "engine/records/utf8.hpp"

using engine::Reminder;
using engine::ReminderFile;
using engine::Reminders;

namespace {

// The desktop's notification service, which is called through the session's message bus.
class Desktop {
public:
    Desktop() : _bus(dbus_bus_get(DBUS_BUS_SESSION, nullptr)) {
        if (!_bus) throw std::runtime_error("there is no session bus");
        dbus_connection_set_exit_on_disconnect(_bus, false);
    }

    int Socket() const {
        int socket = -1;
        dbus_connection_get_unix_fd(_bus, &socket);
        return socket;
    }

    bool IsConnected() const {
        dbus_connection_read_write(_bus, 0);
        while (DBusMessage* unwanted = dbus_connection_pop_message(_bus)) dbus_message_unref(unwanted);
        return dbus_connection_get_is_connected(_bus);
    }

    // Shows the reminder. Returns the desktop's number for it, or 0 if that has failed.
    int Notify(const Reminder& reminder) const {
        DBusMessage* call = callOf("Notify");
        DBusMessageIter arguments;
        dbus_message_iter_init_append(call, &arguments);
        const dbus_uint32_t replacesNone = 0;
        const dbus_int32_t defaultTimeout = -1;
        addText(arguments, reminder.Title);  // the name of the application
        dbus_message_iter_append_basic(&arguments, DBUS_TYPE_UINT32, &replacesNone);
        addText(arguments, "applications-games");
        addText(arguments, reminder.Title);
        addText(arguments, reminder.Message);
        addEmptyList(arguments, "s");     // actions
        addEmptyList(arguments, "{sv}");  // hints
        dbus_message_iter_append_basic(&arguments, DBUS_TYPE_INT32, &defaultTimeout);
        return send(call);
    }

    void Close(dbus_uint32_t number) const {
        DBusMessage* call = callOf("CloseNotification");
        dbus_message_append_args(call, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
        send(call);
    }

private:
    static DBusMessage* callOf(const char* method) {
        constexpr auto service = "org.freedesktop.Notifications";
        return dbus_message_new_method_call(service, "/org/freedesktop/Notifications", service, method);
    }

    static void addText(DBusMessageIter& arguments, std::string_view text) {
        std::string valid;  // the library aborts on broken UTF-8
        while (!text.empty()) engine::Append(valid, engine::TakeCharacter(text));
        const char* bytes = valid.c_str();
        dbus_message_iter_append_basic(&arguments, DBUS_TYPE_STRING, static_cast<const void*>(&bytes));
    }

    static void addEmptyList(DBusMessageIter& arguments, const char* type) {
        DBusMessageIter list;
        dbus_message_iter_open_container(&arguments, DBUS_TYPE_ARRAY, type, &list);
        dbus_message_iter_close_container(&arguments, &list);
    }

    int send(DBusMessage* call) const {
        constexpr int timeoutMilliseconds = 5000;
        DBusMessage* answer = dbus_connection_send_with_reply_and_block(_bus, call, timeoutMilliseconds, nullptr);
        dbus_message_unref(call);
        if (!answer) return 0;
        dbus_uint32_t number = 0;
        dbus_message_get_args(answer, nullptr, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
        dbus_message_unref(answer);
        return int(number);
    }

    DBusConnection* _bus;
};

std::vector<Reminder> takeDue(std::vector<Reminder>& pending) {
    const double now = ReminderFile::Now();
    std::vector<Reminder> due;
    for (Reminder reminder : std::exchange(pending, {})) {
        if (reminder.DueAt <= now) {
            due.push_back(reminder);
            if (reminder.Interval <= 0) continue;
            reminder.DueAt = now + reminder.Interval;
        }
        pending.push_back(reminder);
    }
    return due;
}

void serve(const std::string& path) {
    const engine::Files folder(path);
    const ReminderFile file(folder);
    const Desktop desktop;
    const int changes = inotify_init1(IN_NONBLOCK);
    inotify_add_watch(changes, path.c_str(), IN_MOVED_TO);

    std::optional<engine::FileLock> running(folder.PathOf("reminders.running"));
    if (!running->TryTake()) return;

    while (running && desktop.IsConnected()) {
        constexpr double maxWait = 30;  // seconds; a wait does not count the time that the machine sleeps
        double wait = maxWait;
        std::vector<Reminder> due;
        std::vector<int> toClose;
        file.Change([&](Reminders& reminders) {
            due = takeDue(reminders.Pending);
            toClose = std::exchange(reminders.ToClose, {});
            for (const Reminder& each : reminders.Pending) wait = std::min(wait, each.DueAt - ReminderFile::Now());
            // This happens while the list is locked. So a game that adds a reminder after it can start a new program.
            if (reminders.Pending.empty()) running.reset();
        });

        // This happens after the list is unlocked, because a slow desktop must not hold up the game.
        for (const int number : toClose) desktop.Close(number);
        for (const Reminder& reminder : due)
            if (const int number = desktop.Notify(reminder))
                file.Change([&](Reminders& reminders) { reminders.Shown.push_back(number); });

        pollfd sources[] = {{changes, POLLIN, 0}, {desktop.Socket(), POLLIN, 0}};
        if (running) poll(sources, 2, int(std::max(wait, 0.0) * 1000) + 1);
        char events[4096];
        while (read(changes, events, sizeof events) > 0) continue;
    }
}

}

int main(int count, char** arguments) try {
    if (count != 2) throw std::runtime_error("it needs the game's data folder");
    serve(arguments[1]);
    return 0;
} catch (const std::exception& error) {
    std::cerr << "No reminders: " << error.what() << '\n';
    return 1;
}
