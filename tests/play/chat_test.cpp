/*
 * Plays the chat from the buttons down to the database: games run scripts against a local server,
 * and the checks read texts back from the screen. The fixture keeps the server's data, its keys
 * and a folder for each device in one scratch directory, so both sides can be started again and go
 * on from what they stored. Some tests reach behind the game by writing rows straight into the
 * server's database or by stopping the server. A new server has to take the old port, because the
 * games keep the address that they were started with.
 */
#include <set>

#include "game.hpp"
#include "server/database.hpp"
#include "server/local_server.hpp"

using testing::HasSubstr;

namespace {

class PlayersWhoChat : public testing::Test {
protected:
    Game play(const std::string& device) { return Game(_machine, {"--server", _address, "--data", _machine / device}); }

    static void openWonderChat(Game& game) {
        game.Play("tap MenuButton\n tap Drawer/Wonder\n tap ChatTab\n until ChatPage/Sender shown");
    }
    // Starts at the chat, which sends players without a name to the alias editor.
    static void chooseName(Game& game, int turns) {
        openWonderChat(game);
        game.Play("tap ChatPage/AliasGate\n tap AdvicePopup(Clone)\n until AdvicePopup(Clone) gone\n tap Editor/Names");
        // The sign of turns gives the direction of the wheel, so -1 and 1 stop at different names,
        // as the first test needs to tell its two players apart.
        game.Play("wheel " + std::to_string(turns) + "\n wait 1\n tap Editor/Done\n until AccountScreen(Clone) gone");
        game.Play("until ChatPage/Sender shown\n key Escape\n until ChatPage gone");
    }
    static int count(Game& game, const std::string& sender) {
        const std::string rows = game.Ask("text Messages/Content");
        int found = 0;
        for (std::size_t at = rows.find(sender); at != rows.npos; at = rows.find(sender, at + 1)) ++found;
        return found;
    }

    // The order of the members matters: the options need the directory, the server needs the
    // options, and the address is asked from the running server. They are destroyed in reverse, so
    // the server ends before its directory object.
    const Scratch _machine;
    server::Options _options{_machine / "server", _machine / "keys", "design"};
    std::optional<server::LocalServer> _server{_options};
    const std::string _address = _server->Address();
};

TEST_F(PlayersWhoChat, MeetInTheWondersRoomAndInTheirOwnAlsoAfterARestartOfTheServer) {
    Game hugo = play("hugo"), rosa = play("rosa");
    chooseName(hugo, -1);
    chooseName(rosa, 1);
    openWonderChat(hugo);
    rosa.Play(R"(
        tap MenuButton
        tap Drawer/Account
        tap ChatTab
        until ChatTab/Badge gone
        key Escape
        tap MenuButton
        tap Drawer/Wonder
        until ChatTab shown)");
    hugo.Play(R"(
        tap ChatPage/Say
        tap Phrases/MessageItem(Clone)
        until OwnText/Text text=Hello!
        until OwnText/Date text~:
        tap ChatPage/Show
        until TooSoon/Text text~Wait
        until EmojisView(Clone) gone)");
    rosa.Play(R"(
        until ChatTab/Badge shown
        tap ChatTab
        until ChatTab/Badge gone
        until Messages/Content text~"Hugo Copperfield")");

    // The port must be read while the server still exists; without it the new server could listen
    // where no game looks for it.
    _options.Port = _server->Port();
    _server.reset();
    hugo.Play("wait 5\n tap ChatPage/Show\n until Offline/Hint shown");
    _server.emplace(_options);
    rosa.Play("wait 10");
    hugo.Play("wait 10");
    rosa.Play("tap ChatPage/Show\n tap Emojis/EmojiItem(Clone)\n until OwnEmoji/Date text~:");
    hugo.Play("until Messages/Content text~\"Rosa Copperfield\"\n wait 1");
    // Exactly one, because messages loaded again after the restart must not stand beside the
    // copies already shown.
    EXPECT_EQ(count(hugo, "Rosa Copperfield"), 1);
    EXPECT_EQ(count(rosa, "Hugo Copperfield"), 1);

    rosa.Play("key Escape\n tap MenuButton\n tap Drawer/Account\n until ChatTab shown\n until ChatTab/Badge gone");
    hugo.Play(R"(
        tap ChatRow(Clone)/Avatar
        until Header/PlayerName text="Rosa Copperfield"
        tap Talk/Say
        tap Phrases/MessageItem(Clone)
        until Talk/OwnText/Text text=Hello!
        key Escape
        until ProfileChat(Clone) gone)");
    rosa.Play(R"(
        until ChatTab/Badge shown
        tap ChatTab
        until Messages/Content text~"Hugo Copperfield"
        until ChatTab/Badge gone)");
}

TEST_F(PlayersWhoChat, AreToldWhenAMessageMayBeLostWithTheConnection) {
    const std::string port = std::to_string(_server->Port());
    _server.reset();
    // SIGSTOP halts a whole process, so the server must not share one with the test. Its program
    // is looked for in the folder of the test's own binary, which /proc/self/exe links to.
    const std::string program = std::filesystem::canonical("/proc/self/exe").replace_filename("kingdom_server");
    Program server({program, "--port", port, "--data", _machine / "server", "--keys", _machine / "keys"});
    ASSERT_EQ(server.ReadLine(), _address);
    Game game = play("phone");
    chooseName(game, 1);
    game.Play(
        "tap MenuButton\n tap Drawer/Wonder\n tap DonorsTab\n tap DonorRow(Clone)\n until Header/PlayerName shown");
    game.Play("tap Talk/Say\n until Phrases/MessageItem(Clone) shown\n wait 1");

    kill(server.Id(), SIGSTOP);  // what is sent now reaches the machine, but not the server
    // The limit 0 gives the hint no time to vanish: a server that is merely slow must not be
    // reported as lost yet.
    game.Play("tap Phrases/MessageItem(Clone)\n wait 1\n key Escape\n wait 0.1\n until Offline/Hint gone 0");
    kill(server.Id(), SIGCONT);
    game.Play("until ProfileChat(Clone) gone\n tap ChatTab\n until ChatPage/Sender shown");

    // This time the server is killed before it can go on, so the game cannot tell whether the
    // message arrived, and the hint must appear.
    kill(server.Id(), SIGSTOP);
    game.Play("tap ChatPage/Say\n tap Phrases/MessageItem(Clone)\n wait 2\n until Offline/Hint gone");
    server.Kill();
    game.Play("until Offline/Hint shown");
}

TEST_F(PlayersWhoChat, LearnOfMessagesThatCameWhileTheGameWasClosed) {
    std::string room;
    {
        Game game = play("phone");
        game.Play("tap MenuButton\n tap Drawer/Account\n tap SettingsTab\n until OwnId shown");
        // A player's id is also the name of the player's own chat room in the messages table.
        room = game.Ask("text OwnId/Value");
        game.Play("tap ChatTab\n until ChatTab/Badge gone");
        game.End();
    }
    // The message is 30 seconds in the future, because the sender's clock is ahead.
    const double soon = engine::DateTime::UtcNow().ToUnixMilliseconds() + 30'000;
    server::Database(_machine / "server/server.sqlite")
        .Run(
            "INSERT INTO messages (room, time, sender, name, picture, text) VALUES (?, ?, 'rival1', 'Ann', '', "
            "'chat.message.1')",
            room, soon);
    play("phone").Play(R"(
        tap MenuButton
        tap Drawer/Account
        until ChatTab/Badge shown
        tap ChatTab
        until ChatTab/Badge gone)");
}

TEST_F(PlayersWhoChat, ScrollThroughThreePagesOfOldMessagesSomeOfThemHostile) {
    std::string room;
    {
        Game game = play("phone");
        game.Play("tap MenuButton\n tap Drawer/Account\n tap SettingsTab\n until OwnId shown");
        room = game.Ask("text OwnId/Value");
        game.End();
    }
    server::Database data(_machine / "server/server.sqlite");
    const auto post = [&](int time, const std::string& name, const std::string& picture, const std::string& text) {
        // Message 3 gets the time 1,000,000,003,000 ms, so the times rise with the numbers.
        data.Run("INSERT INTO messages (room, time, sender, name, picture, text) VALUES (?, ?, 'stranger', ?, ?, ?)",
                 room, 1e12 + time * 1000.0, name, picture, text);
    };
    // The full stop after the number keeps a search for sender 2 from finding sender 24.
    for (int number = 1; number <= 242; ++number)
        post(number, "Sender " + std::to_string(number) + '.', "", number % 3 ? "chat.message.1" : "4");
    post(243, "<sprite=2>Ann\nBob", "file:///etc/passwd", "menu.shop");
    post(244, std::string(1'000'000, 'W'), "gopher://127.0.0.1/", std::string(1'000'000, 'x'));
    post(245, "", "/time", "<color=red>chat.message.1");

    Game game = play("phone");
    game.Play("tap MenuButton\n tap Drawer/Account\n tap ChatTab\n until Messages/Content text~\"Sender 242.\"");
    const std::string newest = game.Ask("text Messages/Content");
    EXPECT_THAT(newest, HasSubstr("<sprite=2>Ann Bob"));
    // "Shop" would show that a text key from outside the chat was looked up, and 41 times W that
    // the long name was not cut to 40 letters.
    EXPECT_THAT(newest, testing::Not(testing::ContainsRegex("Shop|xxx|color|W{41}")));

    std::set<int> seen;
    game.Play("until Down gone\n drag Messages 0 -100");
    // The set ignores rows seen twice, and 200 turns are the limit if sender 1 never comes up. All
    // 242 numbers must turn up, so a gap between two pages fails the test.
    for (int turn = 0; turn < 200 && !seen.contains(1); ++turn) {
        const std::string rows = game.Ask("text Messages/Content");
        for (int number = 1; number <= 242; ++number)
            if (rows.find("Sender " + std::to_string(number) + '.') != rows.npos) seen.insert(number);
        game.Play("wheel 6\n wait 0.3");
    }
    EXPECT_EQ(seen.size(), 242);

    _options.Port = _server->Port();
    _server.reset();
    // The row is written while no server runs, so the game must fetch it after the restart instead
    // of being told.
    post(246, "Late sender", "", "4");
    game.Play("wait 5");
    _server.emplace(_options);
    game.Play("wait 10\n until Down shown 0");
    game.Play("tap ToNewest\n until Messages/Content text~\"Sender 242.\"\n until Down gone");
    game.Play("until Messages/Content text~\"Late sender\"");
}

TEST_F(PlayersWhoChat, OpenADonorsProfileFromTheRanking) {
    // Which rival leads the donors depends on the time of day. Some rivals have no league, so all of them get a score.
    server::Database(_machine / "server/server.sqlite").Run("UPDATE players SET score = 1200 WHERE score IS NULL");
    Game game = play("phone");
    game.Play("tap MenuButton\n tap Drawer/Wonder\n tap DonorsTab\n tap DonorRow(Clone)");
    game.Play("until Header/Wonder/Place text=\"Place 1\"\n until Header/Wonder/Caption text~\"Wonder grade\"");
    game.Play("until Header/League shown\n resize 1280x720\n tap Talk/AliasGate\n until ProfileChat(Clone) gone");
    game.Play("until Editor/Done shown");
}

}
