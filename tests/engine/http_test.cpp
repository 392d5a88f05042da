/*
 * Sends requests through HttpClient to a local HttpServer and checks what is told, when and how
 * often. Answers arrive through a callback, an awaited routine or the pending answer itself. The
 * callbacks run as the world steps, so a test sends, then calls await or awaitAll to pass frames,
 * and compares the journal. The server's replies are made in respond, on its own threads, and
 * repeat parts of the request to show what arrived.
 */
#include "engine/net/http.hpp"

#include <gmock/gmock.h>

#include <thread>

#include "engine/core/application.hpp"
#include "engine/core/describe.hpp"
#include "engine/design/register.hpp"
#include "http_server.hpp"
#include "journal.hpp"

using namespace engine;
using namespace std::chrono_literals;

namespace {

class Caller : public Component {
public:
    void Construct(HttpClient& http) { _http = &http; }
    // The address is taken by value because the test passes a temporary, which a routine could
    // outlive.
    Routine Fetch(std::string address) {
        const auto answer = _http->Send({address});
        co_await answer;
        Result = answer->Body;
    }
    std::string Result;

private:
    HttpClient* _http = nullptr;
    DESCRIBE(Caller, ())
};

// Notes the answers as "ok:200:body", in the order in which they come.
class Http : public testing::Test {
protected:
    PendingAnswer send(HttpRequest request) {
        request.Address = server.Address() + request.Address;
        return http.Send(std::move(request), [this](const HttpAnswer& answer) {
            // Indexed by the answer's Result, so the order must follow its values.
            static constexpr const char* results[] = {"ok", "refused", "lost"};
            journal.Write(std::string(results[answer.Result]) + ':' + std::to_string(answer.Status) + ':' +
                          answer.Body);
        });
    }

    std::string await(const std::function<bool()>& isOver) {
        // Gives up after 500 rounds, at least five seconds, so a lost answer fails the comparison
        // instead of hanging the test. Each round sleeps as long as the time it steps, which keeps
        // the world close to the real clock.
        for (int i = 0; i < 500 && !isOver(); ++i) {
            world.Step(0.01);
            std::this_thread::sleep_for(10ms);
        }
        return journal.Read();
    }
    std::string awaitAll() {
        return await([this] { return !http.IsBusy(); });
    }

    HttpServer::Answer respond(const HttpServer::Request& request) {
        if (request.Target == "/slow") std::this_thread::sleep_for(300ms);
        if (request.Target == "/cut") {
            ++cut;
            return {0};
        }
        if (request.Target == "/large") return {200, std::string(5000, 'x')};
        // Skips the 8 characters of "/status/", so "/status/404" gives 404.
        if (request.Target.starts_with("/status")) return {unsigned(std::stoi(request.Target.substr(8))), "why"};
        const std::string connection = request.Target == "/queue" ? std::to_string(request.Connection) : "";
        return {200, request.Method + request.Authorization + request.Body + connection};
    }

    Journal journal;
    // Atomic because the server's threads count while the test reads.
    std::atomic<int> cut = 0;  // requests whose connection was closed without an answer
    // The order of these members matters. They are destroyed from the last to the first, so the
    // world with its client goes before the server, and the server joins its threads while the
    // counter they use still exists.
    HttpServer server{[this](const auto& request) { return respond(request); }};
    Design design;
    World world{design, [](Container& context) { context.Single<HttpClient>(); }};
    HttpClient& http = world.Root().Context().Get<HttpClient>();
};

}

TEST_F(Http, TellsEveryAnswerOnceInALaterFrame) {
    // Refused answers keep their status and body, lost ones have neither. The lost cases are a
    // reply after 0.3 seconds with 0.1 allowed, 5000 bytes with 4999 allowed, and a header value
    // with a line break that would smuggle in a second header.
    const std::tuple<HttpRequest, const char*> cases[] = {
        {{"/"}, "ok:200:GET"},
        {{"/", "POST", "a"}, "ok:200:POSTa"},
        {{"/", "PUT"}, "ok:200:PUT"},
        {{"/", "DELETE", "{}"}, "ok:200:DELETE{}"},
        {{"/", "GET", {}, {{"Authorization", "Bearer x"}}}, "ok:200:GETBearer x"},
        {{"/status/404"}, "refused:404:why"},
        {{"/status/500"}, "refused:500:why"},
        {{"/slow", "GET", {}, {}, 0.1}, "lost:0:"},
        {{"/large", "GET", {}, {}, 5, 4999}, "lost:0:"},
        {{"/", "GET", {}, {{"X", "a\r\nB: c"}}}, "lost:0:"},
    };
    for (const auto& [request, told] : cases) {
        send(request);
        // Nothing may be told from within Send. Reading also empties the journal for the next
        // case.
        EXPECT_EQ(journal.Read(), "");
        EXPECT_EQ(awaitAll(), told) << request.Address;
    }
}

TEST_F(Http, AnswersRoutines) {
    design.Register<Caller>();
    design.Add(R"({ "name": "Caller", "Caller": {} })", "test.json");
    Caller& caller = *world.Make("Caller", world.Root()).Get<Caller>();
    caller.Start(caller.Fetch(server.Address()));
    await([&] { return !caller.Result.empty(); });
    EXPECT_EQ(caller.Result, "GET");
}

TEST_F(Http, TellsOfARefusedConnectionAfterAPause) {
    const auto begin = std::chrono::steady_clock::now();
    const auto answer = http.Send({"http://127.0.0.1:1"});
    awaitAll();
    EXPECT_EQ(answer->Result, HttpAnswer::NetworkError);
    // This machine refuses a connection at once, so the delay must come from the client.
    EXPECT_GT(std::chrono::steady_clock::now() - begin, 400ms);
}

TEST_F(Http, TalksToOtherMachinesOnlyInPrivate) {
    std::vector<PendingAnswer> answers;
    // Two of these only look local: one merely begins with the loopback address, and in the last
    // localhost is a user name before the real host.
    for (const char* address : {"http://example.org", "http://127.0.0.1.example.org", "file:///etc/passwd",
                                "http://192.168.0.1:8090", "", "http://localhost@example.org"})
        answers.push_back(http.Send({address}));
    awaitAll();
    for (const auto& answer : answers) {
        EXPECT_EQ(answer->Result, HttpAnswer::NetworkError);
        // The problem must name the protocol or the URL, which sets a refusal by the client apart
        // from a failed connection.
        EXPECT_THAT(answer->Problem, testing::ContainsRegex("rotocol|URL"));
    }
}

TEST_F(Http, KeepsAQueueInOrderOverOneConnection) {
    const HttpRequest first{"/slow", "POST", "1", {}, 5, 100, "saves"},
        next{"/queue", "POST", "2.", {}, 5, 100, "saves"};
    send(first);
    send(next);
    send(next);
    send({"/"});
    // The request without a queue overtakes the slow first one, while those in the queue wait for
    // it. In "POST2.1" the body is "2." and the final 1 is the connection's number, so the queue
    // stayed on the first connection.
    EXPECT_EQ(awaitAll(), "ok:200:GET ok:200:POST1 ok:200:POST2.1 ok:200:POST2.1");
}

TEST_F(Http, SendsAChangeOnlyOnce) {
    for (const char* method : {"POST", "PUT", "DELETE"}) {
        // Leaves an open connection behind. HTTP clients may repeat a request when a reused
        // connection breaks, which could carry out a change twice.
        send({"/"});
        EXPECT_EQ(awaitAll(), "ok:200:GET");
        cut = 0;
        send({"/cut", method});  // over the same connection
        EXPECT_EQ(awaitAll(), "lost:0:");
        EXPECT_EQ(cut, 1) << method;
    }
}

TEST_F(Http, EndsWhatIsAborted) {
    const auto slow = send({"/slow"});
    http.Abort(slow);
    const auto begin = std::chrono::steady_clock::now();
    EXPECT_EQ(awaitAll(), "lost:0:");
    // The server takes 300 ms to reply, so an end before 250 ms comes from Abort. The callback is
    // still told.
    EXPECT_LT(std::chrono::steady_clock::now() - begin, 250ms);
}

TEST_F(Http, WaitsForTheLastSave) {
    const auto save = send({"/slow", "POST", "save"});
    // Running out of time does not end the request, so the second Wait can still see it through.
    EXPECT_FALSE(http.Wait(save, 0.05));
    EXPECT_TRUE(http.Wait(save, 2));
    EXPECT_EQ(save->Body, "POSTsave");
    // Wait fills in the answer, but the callback is left for a later frame.
    EXPECT_EQ(journal.Read(), "");
    EXPECT_EQ(awaitAll(), "ok:200:POSTsave");

    world.Root().Context().Get<Application>().Close();
    // Waiting must work even after the application was told to close, when a last save may still
    // be under way.
    EXPECT_TRUE(http.Wait(send({"/slow"}), 2));
}
