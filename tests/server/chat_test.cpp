#include <gmock/gmock.h>

#include <regex>

#include "caller.hpp"
#include "program.hpp"

struct Chat : testing::Test, ServerWithPlayer {
    std::vector<Said> history(const std::string& room, const std::string& until,
                              const std::string& how = "getChatMessages") {
        return player("GET /chat/" + how + "?count=100&room=" + room + "&timestamp=" + until).Each("messages");
    }
};

TEST_F(Chat, ServesAStandardClientInTheNameOfItsToken) {
    const auto message = [&](const std::string& text) {
        return R"({"user":{"userID":")" + player.Id + R"(","userName":"Ann","imageURL":""},"room":{"name":")" +
               player.Id + R"("},"message":")" + text + R"(","timestamp":1500.5})";
    };
    Program clients({Program::Python, "tests/server/chat_client.py", server->Address(), player.Id, player.Token});
    const std::string heard[] = {
        R"(ann info {"userCount":1})",
        "ann message " + message("first"),
        R"(ann info {"userCount":2})",
        R"(bob info {"userCount":2})",
        R"(ann error "user is missing")",
        R"(ann error "userID is not the one of the token")",
        R"(ann error "userName must not contain control characters")",
        R"(ann error "message is too long")",
        "ann message " + message("second"),
        "bob message " + message("second"),
        R"(ann info {"userCount":1})",
    };
    for (const std::string& line : heard) EXPECT_EQ(clients.ReadLine(), line);

    Restart();
    const std::vector<Said> kept = history(player.Id, "1500.5");
    ASSERT_EQ(kept.size(), 2);
    EXPECT_EQ(kept[0].Text, message("second"));
    EXPECT_TRUE(history(player.Id, "1500").empty());
}

// The owner may play on the same data as a server for others.
TEST_F(Chat, SendsWhatEitherProgramHasStoredToTheGuestsOfBothOnceAndInOrder) {
    struct Guest {
        void Send(const std::string& text) { Wire.Send(Line::Frame(text)); }
        void Say(const std::string& text) {
            Send(R"(42["message",{"user":{"userID":")" + Player.Id + R"("},"room":{"name":"sfl"},"message":")" + text +
                 R"(","timestamp":9e99}])");
        }
        void HearUntil(const std::string& text) {
            while (Heard.find('"' + text + '"') == Heard.npos) Heard += Wire.Receive();
        }
        std::vector<std::string> Messages() const {
            static const std::regex message(R"re("message":"(said \w+)")re");
            return {std::sregex_token_iterator(Heard.begin(), Heard.end(), message, 1), {}};
        }

        Caller Player;
        Line Wire;
        std::string Heard = {};
    };
    server::LocalServer other(options);
    Guest owner{player, Line(server->Port())}, visitor{Caller(other.Address()).SignUp(), Line(other.Port())};
    for (Guest* const guest : {&owner, &visitor}) {
        guest->Wire.Send(Line::Upgrade);
        guest->Wire.Receive();
        guest->Send(R"(40{"token":")" + guest->Player.Token + "\"}");
        guest->Send(R"(42["join",{"name":"sfl"}])");
        guest->HearUntil("userCount");
    }
    for (const std::string number : {"1", "2", "3"}) {
        owner.Say("said " + number);
        visitor.Say("said also" + number);
    }
    owner.HearUntil("said also3");
    owner.Say("said last");
    for (Guest* const guest : {&owner, &visitor}) guest->HearUntil("said last");
    EXPECT_EQ(owner.Messages(), visitor.Messages());
    EXPECT_EQ(owner.Messages().size(), 7);
}

TEST_F(Chat, HasPagesOfHistoryAndGoesOn) {
    const std::string start = Now();
    int pages = 0;
    for (double until = std::stod(start); pages < 10; ++pages) {
        const std::vector<Said> page = history("sfl", std::to_string(until));
        if (page.empty()) break;
        for (const Said& each : page)
            EXPECT_LE(each.Number("timestamp"), std::exchange(until, each.Number("timestamp")));
        --until;
    }
    EXPECT_THAT(pages, testing::AnyOf(3, 4));
    PassHours(24);
    EXPECT_THAT(history("sfl", start, "getMissedMessages").size(), testing::AllOf(testing::Gt(10), testing::Lt(100)));
}

TEST_F(Chat, NamesItselfForRoomsThatNoOtherServerHas) {
    server->Appoint(player.Id);
    const std::string other = R"({"config":{"rooms":["a","b"],"url":"https://far","port":7}})";
    const auto portOf = [&](const std::string& room) {
        return player("GET /chat/getChatConfig?room=" + room).Number("configs/0/port");
    };
    player("PUT /chat/addChatConfig", other);
    EXPECT_EQ(portOf("b"), 7);
    EXPECT_EQ(portOf("c"), server->Port());
    player("DELETE /chat/removeChatConfig", other);
    EXPECT_EQ(portOf("b"), server->Port());
}

// The game itself lets a player speak every five seconds.
TEST_F(Chat, KeepsWhatOthersHaveSaidWhoeverTalksWithoutAPause) {
    server->Appoint(player.Id);
    player("PUT /chat/addChatConfig", R"({"config":{"rooms":["guild"],"url":"https://far","port":7}})");
    const auto others = history("sfl", Now()).size();

    Line line(server->Port());
    line.Send(Line::Upgrade);
    line.Receive();
    line.Send(Line::Frame(R"(40{"token":")" + player.Token + "\"}"));
    const auto say = [&](const std::string& room, int times) {
        for (int time = 0; time < times; ++time)
            line.Send(Line::Frame(R"(42["message",{"user":{"userID":")" + player.Id + R"("},"room":{"name":")" + room +
                                  R"("},"message":"0","timestamp":9e99}])"));
    };
    const auto own = [&](const std::string& room) {
        return std::ranges::count(history(room, "9e99"), player.Id,
                                  [](const Said& each) { return each["user/userID"]; });
    };
    const std::pair<const char*, int> rooms[] = {{"invented", 0}, {"guild", 1}, {"rival7", 1}, {"sfl", 3}};
    for (const auto& [room, _] : rooms) say(room, room == std::string("sfl") ? 1200 : 1);
    for (int tries = 0; tries < 1000 && own("sfl") < 3; ++tries) {}
    for (const auto& [room, count] : rooms) EXPECT_EQ(own(room), count) << room;
    EXPECT_EQ(history("sfl", Now()).size(), std::min<std::size_t>(100, others + 3));
}
