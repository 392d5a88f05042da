#include <gmock/gmock.h>

#include <random>

#include "caller.hpp"
#include "journal.hpp"

// Valid requests are damaged at random. The damage is the same in each run, unless --gtest_random_seed changes it.
struct Fuzz : testing::Test, ServerWithPlayer {
    std::string damaged(std::string text) {
        static const std::string pieces[] = {"\"",      "\\",
                                             "%",       "%00",
                                             "&",       "/",
                                             "..",      "~",
                                             "'",       "-",
                                             "[",       "{",
                                             "}",       ",",
                                             ":",       "null",
                                             "[]",      "{}",
                                             "\"\"",    "1e999",
                                             "NaN",     "2147483648",
                                             "\\ud800", "\xff",
                                             "\r\n",    std::string(300, '9')};
        for (int changes = 1 + random() % 3; changes > 0 && !text.empty(); --changes) {
            const std::size_t place = random() % text.size();
            const std::size_t length = std::min(text.find_first_of("\",:&=}]", place) - place, text.size());
            const std::string& piece = pieces[random() % std::size(pieces)];
            switch (random() % 5) {
                case 0:
                    text[place] = char(random());
                    break;
                case 1:
                    text.insert(place, piece);
                    break;
                case 2:
                    text.erase(place, 1 + random() % 8);
                    break;
                default:
                    text.replace(place, length, piece);
            }
        }
        return text;
    }

    // Sends these bytes, and returns everything that the server answers until it closes the connection.
    std::string exchange(const std::string& bytes) {
        Line line(server->Port());
        std::string answer;
        if (bytes.starts_with(upgrade)) {  // the socket's messages may be sent only after the server has answered
            line.Send(upgrade);
            answer = line.Receive();
        }
        line.Send(bytes.substr(answer.empty() ? 0 : upgrade.size()));
        line.EndSending();
        while (true) {
            const std::string part = line.Receive();
            if (part.empty()) return answer;
            answer += part;
        }
    }

    ~Fuzz() override {
        EXPECT_EQ(log.Text(), "");
        EXPECT_EQ(NewPlayer()("GET /match/find").Status, 200);
    }

    const std::string upgrade = Line::Upgrade;
    LogCapture log;
    std::mt19937 random{unsigned(GTEST_FLAG_GET(random_seed))};
};

TEST_F(Fuzz, FindsNoRequestThatTheServerFailsAt) {
    server->Appoint(player.Id);
    const std::string opponent = player("GET /matchFinding/findOpponent")["opponentId"];
    const std::string season = R"("seasonStart":1000,"seasonEnd":2000.5,"reward":"{\"_grades\":[]}"})";
    const std::pair<std::string, std::string> sound[] = {
        {"POST /savegame", SaveOf(R"({"a":[1,{"b":"\u00e4"}]})")},
        {"POST /savegame/values",
         R"({"key":"LocalData","patchJson":[{"op":"copy","from":"/saveGame/a/1","path":"/saveGame/c"}]})"},
        {"GET /savegame/values?key=LocalData&values=a,b", ""},
        {"PUT /user/create?locale=de", "PUT"},
        {"POST /user/login", R"({"userId":")" + player.Id + R"(","pin":")" + player.Pin + "\"}"},
        {"POST /user/update", R"({"name":"a","imageURL":"b","level":3,"email":"c"})"},
        {"POST /user/updateSocial", R"({"socialKey":"Google","socialID":"1"})"},
        {"POST /user/updateSocialData", R"({"socialContext":"a","socialProfileId":"b","pictureURL":"c"})"},
        {"PUT /user/updateGameData", R"({"gameData":"{\"Deck\":[{\"Id\":\"Tank\",\"Level\":1}]}"})"},
        {"GET /user/get?userID=rival7", ""},
        {"PUT /match/finish", R"({"matchID":"a","winnerID":"b"})"},
        {"GET /match/results?fromTime=0&toTime=9e12&skip=0&limit=10", ""},
        {"GET /matchFinding/findOpponent", ""},
        {"POST /matchManagement",
         R"({"winner":")" + player.Id + R"(","opponentId":")" + opponent + R"(","challengerId":")" + player.Id + "\"}"},
        {"GET /matchManagement", ""},
        {"GET /ranking/getMatchRanks?league=3&skip=0&limit=10", ""},
        {"GET /ranking/getSeasonRanks?seasonID=1&from=0&count=10", ""},
        {"POST /user/addSeasonScore", R"({"seasonID":1,"score":2147483647})"},
        {"PUT /ranking/updateSeason", R"({"seasonID":1,)" + season},
        {"GET /ranking/getCurrentSeason", ""},
        {"GET /chat/getChatMessages?timestamp=9e12&room=sfl&count=5", ""},
        {"PUT /chat/addChatConfig", R"({"config":{"rooms":["a"],"url":"b","port":1}})"},
        {"GET /chat/getChatConfig?room=a", ""},
        {"POST /admin/createAccount", R"({"name":"a1","locale":"de"})"},
        {"GET /admin/getBannedUsers?from=0&limit=5", ""},
        {"GET /api/project/k/translations/1.0.0/en", ""},
        {"GET /pictures/baron.png", ""},
    };
    for (const auto& [line, body] : sound) {
        const auto request = [&](const std::string& line, const std::string& body) {
            return line + " HTTP/1.1\r\nAuthorization: Bearer " + player.Token +
                   "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
        };
        EXPECT_THAT(exchange(request(line, body)), testing::StartsWith("HTTP/1.1 200")) << line;
        for (int i = 0; i < 100; ++i) {
            const std::string bytes = i % 5 == 0                   ? damaged(request(line, body))
                                      : body.empty() || i % 5 == 1 ? request(damaged(line), body)
                                                                   : request(line, damaged(body));
            const std::string answer = exchange(bytes);
            const bool isRefused = answer.starts_with("HTTP/1.1 4") && answer.find(R"(,"error":")") != answer.npos;
            ASSERT_TRUE(isRefused || answer.starts_with("HTTP/1.1 200")) << bytes << "\n\n" << answer;
        }
    }
}

static std::string connecting(const Caller& player) { return Line::Frame(R"(40{"token":")" + player.Token + "\"}"); }

TEST_F(Fuzz, FindsNoChatPacketThatTheServerFailsAt) {
    const std::string join = R"(42["join","{\"name\":\"sfl\"}"])";
    const std::string message = R"(42["message",{"user":{"userID":")" + player.Id + R"("},"room":{"name":")" +
                                player.Id + R"("},"message":"m","timestamp":9e99}])";
    exchange(upgrade + connecting(player) + Line::Frame(join) + Line::Frame(message));
    EXPECT_EQ(
        player("GET /chat/getChatMessages?room=" + player.Id + "&count=9&timestamp=" + Now()).Each("messages").size(),
        1);
    for (int i = 0; i < 200; ++i) {
        exchange(upgrade + connecting(player) + Line::Frame(damaged(join)) + Line::Frame(damaged(message)));
        exchange(upgrade + damaged(connecting(player) + Line::Frame(join) + Line::Frame(message)));
        exchange(damaged(upgrade));
    }
}
