/*
 * Sends requests through a scripted server and checks how they end, what went out and what was
 * logged. An endpoint hands its call to the request handler, which logs in and repeats the call if
 * the token has run out, and then tells one of two callbacks. Replies are queued by method and
 * path, and the last one of a queue answers all further calls. The clock tests build on the same
 * fixture, since both the clock and the connection checks ask for the server's time. Nothing
 * arrives until the test lets time pass or settles.
 */
#include <gmock/gmock.h>

#include <random>

#include "backend/accounts/token_store.hpp"
#include "backend/connection.hpp"
#include "backend/crypto_helper.hpp"
#include "backend/endpoints/auth_backend.hpp"
#include "backend/endpoints/chat_backend.hpp"
#include "backend/endpoints/match_backend.hpp"
#include "engine/core/application.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/record_members.hpp"
#include "journal.hpp"
#include "test_backend.hpp"

using namespace engine;
using testing::_;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::Pair;

namespace {

// A 401 makes the handler log in again, and status 0 stands for a request that got no answer at
// all.
const ScriptedHttp::Reply expired{R"({"success":false,"error":"expired"})", 401}, lost{"", 0},
    welcome{R"({"success":true,"token":"second-token","pin":123456})"},
    noon{R"({"success":true,"time":1893499200000})"};  // 1 January 2030

class Requests : public testing::Test, protected TestBackend {
protected:
    // Describes every result that the caller is told of.
    template <class T> std::string outcomeOf(const Request<T>& request) {
        // Both callbacks write to the same journal, so a request that ended twice would show two
        // words. The names are picked by the number of the error type, so their order must match
        // it; status 503 gives "http:503".
        request.Then([this](const T& answer) { journal.Write(answer.success ? "yes" : "no"); },
                     [this](const RequestError& error) {
                         static constexpr const char* types[] = {"http", "network", "unusable"};
                         journal.Write(types[error.errorType] + (':' + std::to_string(error.responsCode)));
                     });
        EXPECT_EQ(journal.Read(), "") << "nothing ends within the call";
        Settle();
        return journal.Read();
    }

    Journal journal;
    LogCapture log;
};

TEST_F(Requests, EndOnceWhateverTheAnswer) {
    // A refusal without a reason still reaches the first callback as "no", but with an error text
    // it becomes a failure with code 0. Words like "success":false inside a user name must not be
    // mistaken for a refusal. The last case nests 100,000 lists, which must be refused without
    // exhausting the stack.
    const std::pair<ScriptedHttp::Reply, const char*> cases[] = {
        {{R"({"success":true,"ranks":[{"score":3,"more":1}]})"}, "yes"},
        {{R"({"success":false})"}, "no"},
        {{R"({"success":false,"error":"banned"})"}, "http:0"},
        {{R"({"success":true,"ranks":[{"userName":"\"success\":false error"}]})"}, "yes"},
        {{"down", 503}, "http:503"},
        {lost, "network:0"},
        {{""}, "unusable:0"},
        {{"<html>"}, "unusable:0"},
        {{"null"}, "unusable:0"},
        {{"{}"}, "unusable:0"},
        {{R"({"success":"yes"})"}, "unusable:0"},
        {{R"({"success":true,"ranks":[{"score":3)"}, "unusable:0"},
        {{R"({"success":true,"ranks":"none"})"}, "unusable:0"},
        {{R"({"success":true,"ranks":[{"score":1e99}]})"}, "unusable:0"},
        {{R"({"success":true,"ranks":)" + std::string(100'000, '[')}, "unusable:0"},
    };
    for (const auto& [reply, outcome] : cases) {
        Server.Replies["GET /user/getMatchRank"] = {reply};
        EXPECT_EQ(outcomeOf(Get<MatchBackend>().GetRank("player")), outcome) << reply.Body.substr(0, 80);
    }
    EXPECT_EQ(outcomeOf(Get<SaveGameService>().DeleteGame("null")), "http:5001");
    EXPECT_EQ(outcomeOf(Get<SaveGameService>().SaveGame("Key", std::optional<int>())), "http:5000");
    Get<RequestHandler>().InitializeServer("", 3000);
    EXPECT_EQ(outcomeOf(Get<TimeBackend>().GetTime()), "unusable:0");
    // The three calls after the loop ended without a request, so only the cases are counted.
    EXPECT_EQ(Server.Sent.size(), std::size(cases));
}

TEST_F(Requests, LogInOnceWhenTheTokenHasRunOut) {
    const std::string once = "GET /match/find, POST /user/login", twice = once + ", GET /match/find";
    // A login that fails leaves the first token in place and ends the call: a refused login gives
    // the 401, an unusable or lost one its own error. After a good login the call is repeated
    // once, and a second 401 is final, though the new token is kept.
    const struct {
        ScriptedHttp::Reply Login, Repeat;
        std::string Outcome, Asked, Token;
    } cases[] = {
        {expired, {}, "http:401", once, "first-token"},
        {{R"({"success":false})"}, {}, "http:401", once, "first-token"},
        {{R"({"success":true,"token":""})"}, {}, "unusable:0", once, "first-token"},
        {lost, {}, "network:0", once, "first-token"},
        {welcome, expired, "http:401", twice, "second-token"},
        {welcome, {}, "yes", twice, "second-token"},
    };
    for (const auto& each : cases) {
        Server.Replies = {{"GET /match/find", {expired, each.Repeat}}, {"POST /user/login", {each.Login}}};
        EXPECT_EQ(outcomeOf(Get<MatchBackend>().FindMatch()), each.Outcome) << each.Login.Body;
        EXPECT_EQ(Server.Asked(), each.Asked);
        EXPECT_EQ(Get<JWTUtil>().GetUserToken(), each.Token);
    }
    // Sent still holds the requests of all cases, so index 1 is the login of the first one.
    EXPECT_THAT(*Server.Sent[1].Body, HasSubstr(R"({"userId":"player","pin":"123456","socialContext":null)"));
    EXPECT_THAT(Server.Sent[1].Headers,
                AllOf(Contains(Pair("Cookie", "lastToken=first-token")), Not(Contains(Pair("Authorization", _)))));

    Get<JWTUtil>().DeleteUserToken();
    // The replies of the last case still apply. Its expired answer is used up, so the call
    // succeeds once the login, now sent first because there is no token, has given one.
    EXPECT_EQ(outcomeOf(Get<MatchBackend>().FindMatch()), "yes");
    EXPECT_EQ(Server.Asked(), "POST /user/login, GET /match/find");
    EXPECT_THAT(Server.Sent.back().Headers, ElementsAre(Pair("Authorization", "Bearer second-token")));
    EXPECT_THAT(log.Text(), AllOf(HasSubstr("Call failed, not authenticated. "), Not(HasSubstr("second-token"))));
}

TEST_F(Requests, LogBodiesAndAnswersThatHoldNoSecret) {
    // A failed answer may repeat a secret. The body "down" of the ranking is logged, but the same
    // kind of failure from the pin and login addresses must be logged without its body.
    const ScriptedHttp::Reply talkative{"pin 123456", 500};
    Server.Replies = {{"GET /ranking/getMatchRanks", {{"down", 503}}},
                      {"GET /user/pin", {talkative}},
                      {"GET /match/find", {expired}},
                      {"POST /user/login", {talkative}},
                      {"POST /savegame", {{}}},
                      {"PUT /user/create", {{R"({"success":true,"token":"t","pin":123456,"userId":"new"})"}}}};
    EXPECT_EQ(outcomeOf(Get<MatchBackend>().GetRanks(0, 0, 1)), "http:503");
    EXPECT_EQ(outcomeOf(Get<AuthBackend>().GetPin()), "http:500");
    EXPECT_EQ(outcomeOf(Get<MatchBackend>().FindMatch()), "http:500");
    EXPECT_EQ(outcomeOf(Get<AuthBackend>().CreateAccount("de")), "yes");
    Get<SaveGameService>().SaveGameSync("Key", std::string("value"), RequestHandler::Waiting::UntilSent);
    for (const char* told : {"body:down", "Error : GET /user/pin", "Send to: http://127.0.0.1:3000/savegame|Post",
                             "ValidateWithServer (send and forget) {", "Data JSON {", "Success : {",
                             "Finished sending request. url http://127.0.0.1:3000/savegame"})
        EXPECT_THAT(log.Text(), HasSubstr(told));
    EXPECT_THAT(log.Text(), Not(HasSubstr("123456")));
}

TEST_F(Requests, NeverRepeatASaveOverANewerOne) {
    Server.Replies = {{"POST /savegame", {expired, {}}}, {"POST /user/login", {welcome}}};
    Get<SaveGameService>().SaveGame("Key", std::string("older"));
    Get<SaveGameService>().SaveGame("Key", std::string("newer"));
    Settle();
    // The first save is answered with 401 after the newer one has gone out. Its repetition keeps
    // its own id but carries the newer value, since sending "older" again would overwrite what the
    // second save has stored.
    EXPECT_EQ(Server.Asked(), "POST /savegame, POST /savegame, POST /user/login, POST /savegame");
    EXPECT_EQ(Server.Sent[0].Headers[0], Server.Sent[3].Headers[0]) << "a repeated call keeps its id";
    EXPECT_NE(Server.Sent[0].Headers[0], Server.Sent[1].Headers[0]);
    EXPECT_THAT(*Server.Sent.back().Body, HasSubstr("newer"));
    for (const HttpRequest& request : Server.Sent) EXPECT_EQ(request.Queue, "Key");
}

TEST_F(Requests, GoOutAsTheServerExpectsThem) {
    // The argument is evaluated first, so the request has gone out when this runs. The result is
    // the method and address, the body or "-", and the number of headers.
    const auto last = [&](const auto&) {
        return Server.Asked() + ' ' + Server.Sent.back().Body.value_or("-") + ' ' +
               std::to_string(Server.Sent.back().Headers.size());
    };
    EXPECT_EQ(last(Get<TimeBackend>().GetTime()), "GET /time - 0");
    EXPECT_EQ(Server.Sent[0].Address, "http://127.0.0.1:3000/time");
    EXPECT_EQ(last(Get<AuthBackend>().CreateAccount("de")), "PUT /user/create?locale=de PUT 1");
    // Times are written as plain digits without an exponent, and half a millisecond is kept.
    EXPECT_EQ(last(Get<MatchBackend>().GetMatches(1e12, 1500000000000.5, 0, 20)),
              "GET /match/results?fromTime=1000000000000&toTime=1500000000000.5&skip=0&limit=20 - 1");
    // The room is escaped, so its "&count=9" stays part of the name and does not become a second
    // count.
    EXPECT_EQ(last(Get<ChatConfigBackend>().GetAllMessages(7, "a&count=9", 3)),
              "GET /chat/getChatMessages?timestamp=7&room=a%26count%3d9&count=3 - 1");
    EXPECT_EQ(last(Get<SaveGameService>().LoadValues("K", {"a", "b"})), "GET /savegame/values?key=K&values=a,b - 1");
    // The dollar sign goes out as a hash sign, even in a value given by the caller: "$type"
    // becomes "#type".
    EXPECT_EQ(last(Get<MatchBackend>().FinishMatch("m", "$type")),
              R"(PUT /match/finish {"matchID":"m","winnerID":"#type","#type":"FinishMatchRequest"} 3)");
}

// An answer that was changed on its way is accepted or refused, but never ends the game.
TEST_F(Requests, SurviveMangledAnswers) {
    // Holds the members of both answers, so that one mangled text can serve the match and the save
    // game.
    const std::string sound =
        R"({"success":true,"match":{"matchID":"m\u00e4\ud83d\ude00","timeEnd":1.5e12,"winner":null,)"
        R"("opponent":{"#content":{"level":7,"score":-0.5},"#type":"x"}},"saveGame":{"#id":"1",)"
        R"("DeviceId":"d","Data":{"a":"{\"b\":[1,2]}"},"#version":"LocalData_v1"}})";
    // The last piece is written in braces because it is a single zero character; as a plain
    // literal it would be an empty string.
    const std::string pieces[] = {"{", "}", "[",    "]",     "\"", "\\",   "\\u",
                                  ",", ":", "null", "1e999", "-",  "\xff", {'\0'}};
    // The fixed seed gives the same texts in every run, so a failure can be repeated.
    std::mt19937 random(1);
    int taken = 0;
    for (int run = 0; run < 1500; ++run) {
        std::string text = sound;
        // Makes one to three changes. Each replaces up to three characters, two times out of three
        // by one of the pieces, otherwise by nine characters from an earlier place in the text.
        for (int change = random() % 3; change >= 0; --change) {
            const std::size_t at = random() % text.size(), length = random() % 4;
            text.replace(at, length, random() % 3 ? pieces[random() % std::size(pieces)] : text.substr(at / 2, 9));
        }
        Server.Replies = {{"PUT /match/finish", {{text}}}, {"GET /savegame", {{text}}}};
        const Pending requests[] = {Get<MatchBackend>().FinishMatch("m", "w"), Saves.LookAtStored()};
        Pass(0);
        ASSERT_TRUE(requests[0]->IsDone && requests[1]->IsDone) << text;
        taken += !static_cast<const Outcome&>(*requests[0]).Failure;
        try {
            // A JsonError is the only exception allowed here; any other one fails the test.
            MetajsonImplementation::Deserialize<LocalData>(text);
        } catch (const JsonError&) {}
    }
    EXPECT_GT(taken, 100) << "the changes are too coarse to reach the records";
}

TEST(JsonPatch, LeadsFromOneSaveGameToTheOther) {
    // Steps apply one after another, so indexes refer to the list as already changed. From [1,2,3]
    // to [5], the second element is removed twice, because the 3 has moved up to index 1. In the
    // last case elements are matched by id: adding id 3 in front gives 3, 1, 2, removing index 1
    // leaves 3, 2, and id 2 then gets its n changed at index 1. In a path, "c/~" is escaped as
    // "c~1~0".
    const struct {
        const char *Old, *Current, *Steps;
    } cases[] = {
        {R"({"a":[1,{}]})", R"({"a":[1,{}]})", ""},
        {R"({"a":1,"b":{"c/~":2}})", R"({"b":{"c/~":3},"d":4})", "remove/a replace/b/c~1~0=3 add/d=4"},
        {"[1,2,3]", "[5]", "replace/0=5 remove/1 remove/1"},
        {R"([{"id":1},{"id":2,"n":1}])", R"([{"id":3},{"id":2,"n":2}])", R"(add/0={"id":3} remove/1 replace/1/n=2)"},
    };
    for (const auto& each : cases) {
        Journal steps;
        for (const PatchObject& step : DiffUtil::GetPatchJson(Json::Parse(each.Old), Json::Parse(each.Current)))
            steps.Write(step.op + step.path.substr(9) + (step.op == "remove" ? "" : '=' + ToJson(step.value)));
        EXPECT_EQ(steps.Read(), each.Steps);
    }
}

TEST(CryptoHelper, GivesWhatThePaymentServerExpects) {
    EXPECT_EQ(CryptoHelper::CreateMD5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_THAT(ToHex(CryptoHelper::GetSHA256Hash("abc")), testing::StartsWith("ba7816bf"));
    EXPECT_THAT(CryptoHelper::GetRandomString(64), testing::MatchesRegex("[0-9a-f]{64}"));
    EXPECT_NE(CryptoHelper::GetRandomString(16), CryptoHelper::GetRandomString(16));
    EXPECT_THROW(CryptoHelper::GetRandomString(65), std::out_of_range);
}

class GameClock : public Requests {
protected:
    // Asks twice in a row: the second call must neither send a request of its own nor tell a
    // second result while the first is under way.
    std::string sync(std::deque<ScriptedHttp::Reply> replies) {
        Server.Replies["GET /time"] = std::move(replies);
        Server.Sent.clear();
        Clock.SyncTime();
        Clock.SyncTime();
        Settle();
        return journal.Read() + " after " + std::to_string(Server.Sent.size());
    }

    Subscription synced = Clock.OnTimeSynced.Subscribe([this] { journal.Write("synced"); });
    Subscription failed = Clock.OnTimeSyncError.Subscribe([this] { journal.Write("failed"); });
};

TEST_F(GameClock, RunsOnFromTheServersTimeAndGivesUpAfterThreeRetries) {
    Pass(500);
    // A success without a time counts as a failed try like the two before it, so the fourth
    // request brings the time.
    EXPECT_EQ(sync({lost, {"", 500}, {R"({"success":true})"}, noon}), "synced after 4");
    World.Clock().Scale = 0;
    Pass(90.5);
    // Stopping the game's time does not stop this clock: 90.5 seconds after noon it shows
    // 12:01:30.5.
    EXPECT_EQ(Clock.UtcNow().ToText(), "2030-01-01T12:01:30.5000000Z");

    EXPECT_EQ(sync({lost}), "failed after 1");
    // The first failure after a good sync ended after one request. This one uses up the first try
    // and three retries.
    EXPECT_EQ(sync({lost}), "failed after 4");
    EXPECT_FALSE(Clock.IsSynced() || Clock.IsSyncing);
    Pass(10);
    EXPECT_EQ(Clock.UtcNow().ToText(), "2030-01-01T12:01:40.5000000Z");
}

TEST_F(GameClock, SyncsAgainAfterAPauseAndWhenTheServerIsBack) {
    Connection& connection = Get<Connection>();
    const auto changes = connection.OnConnectivityChange.Subscribe([&](const ConnectivityChangedEventArgs& now) {
        journal.Write(!now.IsConnected ? "offline" : now.IsServerReachable ? "online" : "maintenance");
    });
    const auto after = [&](int seconds, const ScriptedHttp::Reply& reply) {
        Server.Replies["GET /time"] = {reply};
        while (seconds--) Pass(1);
        return journal.Read();
    };
    const auto pause = [&] {
        Get<Application>().Pause(true);
        Get<Application>().Pause(false);
    };
    pause();
    // Without AutoResync, neither the pause nor the time that goes by starts a sync.
    EXPECT_EQ(after(100, noon), "");

    Clock.AutoResync = true;
    connection.StartInternetConnectionChecks();
    connection.StartServerReachableChecks();
    EXPECT_EQ(after(10, noon), "online synced");
    EXPECT_EQ(after(52, lost), "maintenance");
    EXPECT_EQ(after(7, noon), "online synced");
    pause();
    EXPECT_EQ(after(1, noon), "synced");

    after(60, noon);
    // Reading the list empties it, so the check below counts only the requests from here on.
    Server.Asked();
    connection.CheckReachability();
    Get<DeviceInfo>().HasNetworkTo = [](const std::string&) { return false; };
    // The network goes away while the request is under way, and its good answer must not bring the
    // connection back.
    EXPECT_EQ(after(10, noon), "offline");
    connection.CheckReachability();
    EXPECT_EQ(Server.Asked(), "GET /time");

    // Another change is told while the network is still away. It reads "offline" again because the
    // text looks at the network before the server.
    EXPECT_EQ(after(70, lost), "offline");
    Get<DeviceInfo>().HasNetworkTo = [](const std::string&) { return true; };
    EXPECT_EQ(after(5, noon), "online synced");
}

TEST_F(GameClock, AsksAServerThatStaysAwayAboutTwiceAMinute) {
    Connection& connection = Get<Connection>();
    connection.StartInternetConnectionChecks();
    connection.StartServerReachableChecks();
    Server.Replies["GET /time"] = {lost};
    for (int seconds = 0; seconds < 600; ++seconds) Pass(1);
    EXPECT_FALSE(connection.IsServerReachable());
    // About 20 requests in 600 seconds is one every 30 seconds.
    EXPECT_NEAR(double(Server.Sent.size()), 20, 2);
}

}
