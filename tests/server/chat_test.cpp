#include <gmock/gmock.h>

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
        return R"({"user":{"userID":")" + player.Id +
               R"(","userName":"Ann","imageURL":""},"room":{"name":"hall"},"message":")" + text +
               R"(","timestamp":1500.5})";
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
    const std::vector<Said> kept = history("hall", "1500.5");
    ASSERT_EQ(kept.size(), 2);
    EXPECT_EQ(kept[0].Text, message("second"));
    EXPECT_TRUE(history("hall", "1500").empty());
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
