/*
 * Checks reminders from both ends. The first test pauses a game whose notification device is a
 * recorder, so that texts, badges and times can be compared as lines, then resumes it and expects
 * the lines to be gone. The second lets engine::LocalNotifications start its program against a
 * private D-Bus bus, on which the test itself plays the notification service. There the messages
 * that arrive and the exit codes are what counts.
 */
#include <dbus/dbus.h>
#include <gmock/gmock.h>

#include "economy/timed_bonus.hpp"
#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/platform/local_notifications.hpp"
#include "engine/records/preferences.hpp"
#include "journal.hpp"
#include "kingdom_map/boss_towns/boss_town_data.hpp"
#include "kingdom_map/boss_towns/boss_town_reminders.hpp"
#include "kingdom_map/boss_towns/boss_town_rewards.hpp"
#include "kingdom_map/boss_towns/boss_town_templates.hpp"
#include "military/chests/chest_data.hpp"
#include "military/chests/chest_reminders.hpp"
#include "military/test_military.hpp"
#include "program.hpp"
#include "services/reminders/notification_handler.hpp"
#include "services/reminders/setup.hpp"
#include "shop/daily_bonus.hpp"
#include "toolkit/effects/scene_effects.hpp"
#include "toolkit/notifications/views.hpp"

using engine::TimeSpan;
using testing::ElementsAre;

namespace {

struct RecordedNotifications : engine::DeviceNotifications {
    void Schedule(const engine::DeviceNotification& notification, TimeSpan delay) override {
        // The delay counts from the real clock, while the game's times count from Now, so it is
        // converted before it is written. Rounding to tens of seconds swallows the real time that
        // passes during the test: 119.7 becomes 120.
        const TimeSpan byGameClock = engine::DateTime::UtcNow() + delay - Now;
        Lines.push_back(Format("{0}: {1} after {2}", notification.Badge, notification.Message,
                               std::round(byGameClock.TotalSeconds() / 10) * 10));
    }
    void ScheduleRepeating(const engine::DeviceNotification&, TimeSpan, TimeSpan) override {}
    // The id is ignored, so a single call empties the whole record.
    void Cancel(int) override { Lines.clear(); }
    void ClearShown() override {}

    // Has to be set from the game's clock before the pause, or the recorded times mean nothing.
    engine::DateTime Now;
    std::vector<std::string> Lines;
};

TEST(APause, AnnouncesWhatWillBeWaitingInTheOrderOfItsTimes) {
    RecordedNotifications device;
    const BundledTexts texts = BundledTexts::In("design/texts");
    TestMilitary game({.More = [&](engine::Container& context) {
        auto& design = context.Get<engine::Design>();
        design.Register<BossTownTemplates, BossTownReminders, SFL::Inventory::ChestReminders>();
        services::reminders::Register(design);
        context.Instance(texts);
        // The device is declared before the game and so outlives it.
        context.Instance<engine::DeviceNotifications>(device);
        context.Single<Localizer>();
        context.Single<BossTownDataRepository>();
        context.Asset<BossTownTemplates>("BossTownTemplates");
        services::reminders::Bind(context);
    }});
    // A text that begins with an equals sign turns up in the expected lines without it, as "=Soon"
    // does in "Soon", so it needs no entry in the bundled texts.
    game.Design.Add(R"([
            { "name": "BossTownTemplates", "BossTownTemplates": { "Templates": [ { "Type": "Unset",
              "ResetTimePushNotificationLocalisationKey": "=Soon", "ResetedPushNotificationLocalisationKey": "=Reset" } ] } },
            { "name": "Reminders", "NotificationHandler": { "defaultNotifications": [
              { "Id": 1, "Title": "=Game", "Message": "=Come back", "Days": 1 } ] },
              "EconomyReminders": {}, "BossTownReminders": {}, "DailyBonusReminder": {}, "ChestReminders": {},
              "NotificationTester": { "_handler": "#Reminders" } } ])",
                    "design/settings/boss_towns.json");  // replaces the shipped file
    game.Get<Localizer>().Choose("en");
    engine::Node& reminders = game.World.Make("Reminders", game.Base);
    game.Pass(0);

    device.Now = game.Clock.UtcNow();
    const auto after = [&](double seconds) { return device.Now + TimeSpan::FromSeconds(seconds); };
    game.Town("GrasSettingTown2").TownBuildData.TimeTownBuildingIsFinished = after(120);
    // Less than a second away, this building gets no line in the expectation below, unlike the one
    // that takes 120 seconds.
    game.Town("GrasSettingTown3").TownBuildData.TimeTownBuildingIsFinished = after(0.9);
    game.Get<ProductionBonus>().Expires = after(600);
    // The first boss town has no session, so only the second one gets its two notifications.
    for (const bool isActive : {false, true})
        game.Get<BossTownDataRepository>().Data().Data().emplace_back(BossTownType::Unset, after(5000)).Active =
            isActive;
    game.Chests.AddChest("chest2");
    game.Chests.Data().ChestInSlot(0)->StartTimer(device.Now, TimeSpan::FromSeconds(30));
    // The state is set by hand in addition to the timer. This chest gives the earliest line, after
    // 30 seconds.
    game.Chests.Data().ChestInSlot(0)->LockedState() = SFL::Inventory::InventoryItem::State::UNLOCKING;
    DailyBonusCardData& card = *game.Get<DailyBonusDataRepository>().Data().MonthlyDailyBonusCard;
    // The card's reward is claimed first, so the reminder is about the next one, 75600 seconds or
    // 21 hours ahead. The later expectations rest on this claim, hence the assertion.
    ASSERT_TRUE(game.Get<DailyBonusClaimService>().Claim(card));

    game.Get<engine::Application>().Pause(true);
    // Badges count up in the order of the times, whichever kind of reminder a line comes from. The
    // active boss town ends after 5000 seconds and is announced 3600 seconds earlier, at 1400. The
    // default notification with "Days": 1 comes last, at 86400.
    EXPECT_THAT(
        device.Lines,
        ElementsAre("1: Brass chest: the lock is open. after 30", "2: Ironford is built and waits for you. after 120",
                    "3: Your busy hours are over. after 600", "4: Soon after 1400", "5: Reset after 5000",
                    "6: Today's reward lies on your daily card. after 75600", "7: Come back after 86400"));
    game.Get<engine::Application>().Pause(false);
    EXPECT_THAT(device.Lines, ElementsAre());
    // The saved list of ids is still there after the return to the game. Its last entry, 1, is the
    // id of the default notification in the design above.
    EXPECT_EQ(game.Get<engine::Preferences>().GetText("NotificationData"),
              R"({"ScheduledNotifications":[11,7,6,8,9,1]})");

    // With as many claimed slots as the card has, no reward is left to announce. std::ssize gives
    // the count as a signed number.
    card.ClaimedSlots = std::ssize(card.Slots);
    game.Get<engine::Application>().Pause(true);
    EXPECT_THAT(device.Lines, testing::Not(testing::Contains(testing::HasSubstr("daily card"))));
    game.Get<engine::Application>().Pause(false);

    const LogCapture log;
    // An action that the handler does not know must end in the log and not in an exception.
    reminders.Get<NotificationHandler>()->OnAction("hello");
    EXPECT_THAT(log.Text(), testing::HasSubstr("the action of a notification"));
}

// A D-Bus session bus for this test. The test answers on it as the desktop's notification service.
class TestDesktop {
public:
    TestDesktop() {
        // A connection opened privately is not registered yet, and the bus demands that before any
        // other request, so this comes before the name.
        dbus_bus_register(_bus, nullptr);
        // Owning this well-known name makes the bus deliver calls for the notification service to
        // this connection.
        dbus_bus_request_name(_bus, "org.freedesktop.Notifications", 0, nullptr);
    }
    ~TestDesktop() {
        // libdbus requires a private connection to be closed before its last reference is dropped.
        dbus_connection_close(_bus);
        dbus_connection_unref(_bus);
    }

    // Returns the next call with its signature and its texts. Every notification gets the id 42.
    std::string NextCall() {
        // Each try waits up to 100 milliseconds for traffic, so a silent bus costs about 20
        // seconds before the answer is "nothing". Messages behind the returned one stay queued for
        // the next call.
        for (int tries = 0; tries < 200; ++tries) {
            dbus_connection_read_write(_bus, 100);
            while (DBusMessage* message = dbus_connection_pop_message(_bus)) {
                const std::string call = answer(message);
                dbus_message_unref(message);
                if (!call.empty()) return call;
            }
        }
        return "nothing";
    }

    // The order of the members matters: the daemon must run before its address can be read, and
    // the address must be known before _bus is opened with it.
    Program Daemon{{"dbus-daemon", "--session", "--nofork", "--print-address"}};
    const std::string Address = Daemon.ReadLine();

private:
    std::string answer(DBusMessage* message) {
        // The bus also sends signals, for example about an acquired name. They get no reply and
        // are skipped by NextCall because of the empty text.
        if (dbus_message_get_type(message) != DBUS_MESSAGE_TYPE_METHOD_CALL) return "";
        std::string call = Format("{0}({1})", dbus_message_get_member(message), dbus_message_get_signature(message));
        DBusMessageIter argument;
        for (bool has = dbus_message_iter_init(message, &argument); has; has = dbus_message_iter_next(&argument)) {
            // Only strings at the top level are collected. For Notify(susssasa{sv}i) these are the
            // program's name, the icon, the title and the body, while the numbers, the list of
            // actions and the hints are passed over.
            if (dbus_message_iter_get_arg_type(&argument) != DBUS_TYPE_STRING) continue;
            const char* text = nullptr;
            // The text belongs to the message, so it is copied into the result before NextCall
            // releases the message.
            dbus_message_iter_get_basic(&argument, &text);
            call += std::string(" ") + text;
        }
        const dbus_uint32_t number = 42;
        DBusMessage* reply = dbus_message_new_method_return(message);
        dbus_message_append_args(reply, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
        dbus_connection_send(_bus, reply, nullptr);
        // Sending only queues the reply. Without the flush, the caller could wait for it until the
        // test reads from the bus again.
        dbus_connection_flush(_bus);
        dbus_message_unref(reply);
        return call;
    }

    DBusConnection* _bus = dbus_connection_open_private(Address.c_str(), nullptr);
};

TEST(TheRemindersProgram, ShowsWhatIsDueAndEndsWithTheListOrTheBus) {
    const Scratch folder;
    const engine::Files files(folder / "data");
    TestDesktop desktop;
    std::optional<Program> program;
    engine::DeviceInfo device;
    // The program is started through env with the address of the test's bus, so it does not reach
    // the desktop of whoever runs the test. The variable keeps the latest program, whose exit code
    // is checked later.
    device.StartProgram = [&](std::vector<std::string> command) {
        command.insert(command.begin(), {"env", "DBUS_SESSION_BUS_ADDRESS=" + desktop.Address});
        program.emplace(command);
    };
    engine::LocalNotifications notifications(files, device);

    notifications.Schedule({1, "Game", "Tomorrow"}, TimeSpan::FromDays(1));
    // The second notification with id 7 replaces the first, so two are pending: ids 1 and 7.
    for (int repeat = 0; repeat < 2; ++repeat) notifications.Schedule({7, "Game", "Ready"}, TimeSpan::FromSeconds(2.5));
    EXPECT_EQ(engine::ReminderFile(files).Read().Pending.size(), 2);
    EXPECT_EQ(desktop.NextCall(), "Notify(susssasa{sv}i) Game applications-games Game Ready");
    // After 7 has been shown, only tomorrow's notification keeps the program waiting. Without it
    // the list is empty and the program ends with 0.
    notifications.Cancel(1);
    EXPECT_EQ(program->End(), 0);

    notifications.ClearShown();
    EXPECT_EQ(desktop.NextCall(), "CloseNotification(u)");
    EXPECT_EQ(program->End(), 0);

    // Each time, the program that shows notifications has ended before the next one is scheduled.
    for (const char* overdue : {"First", "Second"}) {
        // A time that has already passed is not dropped: the notification is shown although it is
        // five seconds late.
        notifications.Schedule({11, "Game", overdue}, TimeSpan::FromSeconds(-5));
        ASSERT_THAT(desktop.NextCall(), testing::EndsWith(overdue));
        EXPECT_EQ(program->End(), 0);
    }

    // A repeating notification stays in the list after it is shown, so here it is the loss of the
    // bus that ends the program, and that too counts as a regular end.
    notifications.ScheduleRepeating({2, "Game", "Again"}, {}, TimeSpan::FromSeconds(0.2));
    for (int time = 0; time < 2; ++time) EXPECT_THAT(desktop.NextCall(), testing::EndsWith("Again"));
    desktop.Daemon.Kill();
    EXPECT_EQ(program->End(), 0);
}

}
