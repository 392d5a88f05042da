#pragma once
#include <memory>
#include <string>

namespace server {

constexpr std::size_t MaxBodyBytes = 16 << 20;
constexpr std::size_t MaxSocketBytes = 16 << 10;  // of one message

struct Request {
    std::string Method, Target, Body, Authorization, ApiKey;
};

struct Answer {
    std::string Body;
    unsigned Status = 200;
    const char* ContentType = "application/json";

    static Answer Failure(unsigned status, std::string_view reason);
};

using SocketId = unsigned long;

// Speaks HTTP and WebSocket on one port that only this machine can reach, and not on behalf of a web page.
class Listener {
public:
    // All of these are called on the listener's thread, and none may throw.
    class Host {
    public:
        virtual Answer Respond(const Request& request) = 0;
        // Before a large body is read. Any status but 200 is sent as the answer instead.
        virtual Answer Admit(const Request& head, std::size_t bodyBytes) = 0;
        virtual bool TakesSocket(const Request& request) const = 0;
        virtual void OnOpened(SocketId socket) = 0;
        virtual void OnReceived(SocketId socket, const std::string& text) = 0;
        virtual void OnClosed(SocketId socket) = 0;
        virtual void OnSecond() = 0;

    protected:
        ~Host() = default;
    };

    static constexpr auto Url = "http://127.0.0.1";

    explicit Listener(int port);  // 0 takes any free one
    ~Listener();
    int Port() const;
    std::string Address() const { return Url + (':' + std::to_string(Port())); }

    void Start(Host& host);
    void Stop();  // no call reaches the host after it

    // For the listener's thread. The host hears of a closed socket later, never inside these calls.
    void Send(SocketId socket, std::string text);
    void Close(SocketId socket);

private:
    struct Network;
    std::unique_ptr<Network> _network;
};

}
