/*
 * Runs the Socket.IO client against a real server, a Python script started as a program of its
 * own. The listeners note what the client tells in news; await ticks the network until enough has
 * come and returns it as one text. With the event "do" a test orders the server to misbehave in
 * some way, and then checks in which order the client reports it and whether it connects again.
 */
#include "engine/net/socket_io.hpp"

#include <gmock/gmock.h>

#include <thread>

#include "engine/records/records.hpp"
#include "journal.hpp"
#include "program.hpp"
#include "scratch.hpp"

using namespace engine;
using namespace std::chrono_literals;

namespace {

class Sockets : public testing::Test {
protected:
    // The first line the server prints is its port. The result begins with the colon, so a test
    // can put the scheme and host of its choice in front. Options, such as certificate and key,
    // follow the script's name.
    std::string startServer(std::vector<std::string> options = {}) {
        options.insert(options.begin(), {Program::Python, "tests/engine/socket_io_server.py"});
        return ':' + server.emplace(options).ReadLine() + "/socket.io/";
    }

    // The listeners are added before Open, so that no event is missed. An unsuitable address
    // throws as early as the construction of the client.
    void open(const std::string& address) {
        client.emplace(*network, address);
        client->OnConnect.Add([this] { news.push_back("connect"); });
        client->OnDisconnect.Add([this] { news.push_back("disconnect"); });
        client->OnError.Add([this](const std::string&) { news.push_back("error"); });
        client->OnEvent.Add(
            [this](const std::string& name, const Json& value) { news.push_back(name + ToJson(value)); });
        client->Open();
    }
    void connect() {
        open("http://127.0.0.1" + startServer());
        ASSERT_EQ(await(1), "connect");
    }
    void ask(const std::string& deed) { client->Emit("do", {Json::String, deed}); }

    // Waits until so many events have come, or until the time is over, and returns them.
    std::string await(std::size_t count, std::chrono::milliseconds time = 20s) {
        // A count of 0 returns at once what is already there. A count that is not reached uses up
        // the time, which is how the tests show that nothing more comes.
        for (const auto end = std::chrono::steady_clock::now() + time;
             news.size() < count && std::chrono::steady_clock::now() < end;) {
            // There is no world here to call the hooks, so the network is ticked by hand.
            static_cast<Hooks&>(*network).EarlyTick(0);
            std::this_thread::sleep_for(2ms);
        }
        Journal journal;
        // Empties news, so the next call starts afresh.
        for (const std::string& each : std::exchange(news, {})) journal.Write(each);
        return journal.Read();
    }

    // Destroyed from the bottom up: the client goes before the network it was made with, and the
    // server stays until last.
    std::optional<Program> server;
    std::optional<SocketIo> network{std::in_place};
    std::optional<SocketIoClient> client;
    std::vector<std::string> news;
};

}

TEST_F(Sockets, ExchangeEventsInOrderAndAnswerPings) {
    open("ws://127.0.0.1" + startServer());
    EXPECT_FALSE(client->Emit("echo", {Json::String, "too early"}));
    ASSERT_EQ(await(1), "connect");
    // A text of a million characters is refused without harm to the connection, as the echoes
    // below show.
    EXPECT_FALSE(client->Emit("echo", {Json::String, std::string(1'000'000, 'x')}));
    EXPECT_TRUE(client->Emit("echo", {Json::String, R"({"ä":1})"}));
    EXPECT_TRUE(client->Emit("echo", Json::Parse(R"({"a":[1.5,null]})")));
    EXPECT_EQ(await(2), R"(echo"{\"\u00e4\":1}" echo{"a":[1.5,null]})");
    // Silence for 2.5 seconds means that the connection has held, since a break would be told.
    EXPECT_EQ(await(1, 2500ms), "");

    client->Emit("echo", {Json::String, "too late"});
    client->Close();
    // Waits for nothing, so Close itself must have told of the disconnect. The answer to "too
    // late" does not come any more.
    EXPECT_EQ(await(0), "disconnect");
    client->Open();
    EXPECT_EQ(await(1), "connect");
}

TEST_F(Sockets, ComeBackFromWhateverBreaksTheConnection) {
    connect();
    for (const char* deed : {"hang up", "flood", "fall silent"}) {
        ask(deed);
        // The client reports the loss and its cause, then returns without being asked.
        EXPECT_EQ(await(3), "disconnect error connect") << deed;
    }
    ask("babble");
    // Nonsense from the server is an error but no reason to disconnect: the next event still
    // arrives.
    EXPECT_EQ(await(2), R"(error echo"sound")");
    server.reset();
    // The second error comes from a further attempt to connect, now that no server is there.
    EXPECT_EQ(await(3), "disconnect error error");
}

TEST_F(Sockets, StayAwayWhenTheServerSaysSo) {
    connect();
    ask("send away");
    EXPECT_EQ(await(1), "disconnect");
    // After being sent away the client does not return by itself; it takes a call of Open.
    EXPECT_EQ(await(1, 1s), "");
    client->Open();
    ASSERT_EQ(await(1), "connect");
    ask("refuse");
    EXPECT_EQ(await(3), "disconnect error error");
    // A refusal ends the attempts, unlike a lost connection.
    EXPECT_EQ(await(1, 2s), "");
}

TEST_F(Sockets, MayBeDestroyedByTheirListeners) {
    connect();
    // Added after the listener that fills news, so echo1 is noted before the client destroys
    // itself in the middle of its own event. The second echo finds no one.
    client->OnEvent.Add([this](const std::string&, const Json&) { client.reset(); });
    for (const char* text : {"1", "2"}) client->Emit("echo", Json::Parse(text));
    EXPECT_EQ(await(1), "echo1");
    EXPECT_EQ(await(1, 200ms), "");
}

TEST_F(Sockets, TrustOnlyAKnownCertificateOfTheRightName) {
    for (const char* unsafe : {"ws://example.com/", "http://127.0.0.1.example.com/", "ftp://localhost/", ""})
        EXPECT_THROW(open(unsafe), std::invalid_argument) << unsafe;

    const Scratch scratch;
    const std::string certificate = scratch / "certificate", key = scratch / "key";
    Program({"openssl", "req", "-x509", "-newkey", "ed25519", "-noenc", "-subj", "/CN=game", "-addext",
             "subjectAltName=IP:127.0.0.1", "-out", certificate, "-keyout", key})
        .ReadAll();
    const std::string portAndPath = startServer({certificate, key});
    open("wss://127.0.0.1" + portAndPath);
    EXPECT_EQ(await(1), "error");

    setenv("SSL_CERT_FILE", certificate.c_str(), true);
    client.reset();
    // Made anew so that it reads SSL_CERT_FILE, from which OpenSSL takes the certificates it
    // trusts. The client has to go first, as it belongs to the old network.
    network.emplace();
    open("wss://localhost" + portAndPath);
    // The certificate is known now, but the name does not match.
    EXPECT_EQ(await(1), "error");
    open("https://127.0.0.1" + portAndPath);
    EXPECT_EQ(await(1), "connect");
    client->Emit("echo", Json::Parse("7"));
    EXPECT_EQ(await(1), "echo7");
    // The variable belongs to the whole process and would otherwise reach later tests.
    unsetenv("SSL_CERT_FILE");
}
