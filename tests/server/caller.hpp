#pragma once
#include <arpa/inet.h>
#include <unistd.h>

#include <optional>

#include "../scratch.hpp"
#include "engine/core/application.hpp"
#include "engine/net/http.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/records.hpp"
#include "server/local_server.hpp"

// An answer of the server. Parts of it are found by paths like "ranks/0/score".
struct Said {
    long Status;
    std::string Text;

    engine::Json At(std::string path) const {
        engine::Json json = engine::Json::Parse(Text);
        for (path += '/'; path.size() > 1; path.erase(0, path.find('/') + 1)) {
            const std::string step = path.substr(0, path.find('/'));
            const engine::Json* const part =
                std::isdigit(step[0]) ? &json.Parts.at(std::stoi(step)).second : json.Find(step);
            if (!part) throw std::runtime_error("there is no " + step + " in " + Text.substr(0, 300));
            json = engine::Json(*part);
        }
        return json;
    }
    std::string operator[](const std::string& path) const { return At(path).Text; }
    double Number(const std::string& path) const { return std::stod(At(path).Text); }
    std::vector<Said> Each(const std::string& path) const {
        std::vector<Said> items;
        for (const auto& [_, item] : At(path).Parts) items.push_back({Status, engine::ToJson(item)});
        return items;
    }
};

// Sends requests to the server and waits for each answer: player("POST /savegame", body).
class Caller {
public:
    explicit Caller(std::string address) : Address(std::move(address)) {}

    Said operator()(const std::string& line, std::optional<std::string> body = {}) {
        const std::size_t blank = line.find(' ');
        engine::HttpRequest request{Address + line.substr(blank + 1), line.substr(0, blank), std::move(body), Headers};
        if (!Token.empty()) request.Headers.emplace_back("Authorization", "Bearer " + Token);
        const engine::PendingAnswer answer = _http->Send(std::move(request));
        _http->Wait(answer, 20);
        return {answer->Status, answer->Body};
    }

    Caller& Become(const Said& keys) {
        Token = keys["token"];
        Pin = keys["pin"];
        const std::size_t start = Token.find('.') + 1;
        Id = Said{0, engine::FromBase64(Token.substr(start, Token.rfind('.') - start))}["userId"];
        return *this;
    }
    Caller& SignUp() { return Become((*this)("PUT /user/create?locale=de", "PUT")); }
    Said LogIn() {
        return (*this)("POST /user/login", R"({"userId":")" + Id + R"(","pin":")" + Pin + R"(","data":null})");
    }

    std::string Address, Id, Pin, Token;
    std::vector<std::pair<std::string, std::string>> Headers;

private:
    std::shared_ptr<engine::Application> _application = std::make_shared<engine::Application>();
    std::shared_ptr<engine::HttpClient> _http = std::make_shared<engine::HttpClient>(*_application);
};

// A bare connection to the server, for what no proper client sends.
class Line {
public:
    explicit Line(int port) : _socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
        const sockaddr_in place{AF_INET, htons(std::uint16_t(port)), {htonl(INADDR_LOOPBACK)}, {}};
        const timeval timeout{20, 0};
        setsockopt(_socket, SOL_SOCKET, SO_RCVTIMEO, &timeout, sizeof timeout);
        if (connect(_socket, reinterpret_cast<const sockaddr*>(&place), sizeof place))
            throw std::runtime_error("the server does not listen");
    }
    Line(const Line&) = delete;
    ~Line() { close(_socket); }

    void Send(const std::string& bytes) {
        for (std::size_t sent = 0; sent < bytes.size();) {
            const ssize_t count = send(_socket, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
            if (count < 0) return;  // the server has closed the line; what it has said can still be read
            sent += count;
        }
    }
    void EndSending() { shutdown(_socket, SHUT_WR); }
    // The next bytes. Empty at the end; throws if the server says nothing for long.
    std::string Receive() {
        char part[4096];
        const ssize_t count = recv(_socket, part, sizeof part, 0);
        if (count < 0 && errno == EAGAIN) throw std::runtime_error("the server neither answers nor closes the line");
        return {part, std::size_t(std::max<ssize_t>(0, count))};
    }

    static constexpr auto Upgrade =
        "GET /socket.io/?EIO=4&transport=websocket HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: Upgrade\r\nUpgrade: "
        "websocket\r\n"
        "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\n\r\n";
    static std::string Frame(const std::string& text) {  // a message over WebSocket
        const std::string length = text.size() < 126
                                       ? std::string{char(0x80 | text.size())}
                                       : std::string{char(0x80 | 126), char(text.size() >> 8), char(text.size())};
        return '\x81' + length + std::string(4, '\0') + text;
    }

private:
    const int _socket;
};

// A new server with one player.
struct ServerWithPlayer {
    Caller NewPlayer() { return Caller(server->Address()).SignUp(); }
    void Restart() {
        options.Port = server->Port();
        server.emplace(options);
    }
    void PassHours(double hours) { server->MoveClock(engine::TimeSpan::FromHours(hours)); }
    std::string Now() { return player("GET /time")["time"]; }

    Scratch scratch;
    server::Options options{scratch / "data", scratch / "keys", "design", scratch / "deployment.json"};
    std::optional<server::LocalServer> server{options};
    Caller player = NewPlayer();
};

inline std::string SaveOf(const std::string& json, const std::string& key = "LocalData") {
    return R"({"key":")" + key + R"(","saveGame":)" + json + R"(,"isSync":false,"#type":"SaveGameRequest"})";
}

// A save game of about 200 KB. Its records are texts within a text, as the game stores them.
inline std::string LateGame(int counter) {
    std::string producers;
    for (int i = 0; i < 2300; ++i)
        producers +=
            R"({"Id":"Producer)" + std::to_string(i) + R"(","Level":875,"Money":1.25e+97,"#version":"Producer_v3"},)";
    return R"({"Counter":)" + std::to_string(counter) + R"(,"Towns":)" + engine::ToJson('[' + producers + "{}]") + '}';
}
