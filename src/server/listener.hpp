#pragma once
#include <memory>
#include <string>

namespace server {

constexpr std::size_t MaxBodyBytes = 16 << 20;
constexpr std::size_t MaxSocketBytes = 16 << 10;  // of one WebSocket message

struct Request {
    std::string Method, Target, Body, Authorization, ApiKey;
    std::string Id;  // a request that comes again has the same one; may be empty
};

struct Answer {
    std::string Body;
    unsigned Status = 200;
    const char* ContentType = "application/json";
    bool IsSecret = false;  // it must not be stored

    static Answer Failure(unsigned status, std::string_view reason);
};

using SocketId = unsigned long;

// Speaks HTTP and WebSocket on one port. Only this machine can reach it, and it refuses requests that web pages of
// others make the browser send.
class Listener {
public:
    // All of these are called on the listener's thread, and must not throw.
    class Host {
    public:
        virtual Answer Respond(const Request& request) = 0;
        // Called before a large body is read. An answer with another status than 200 is sent, and the body is not read.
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

    explicit Listener(int port);  // 0: any free port
    ~Listener();
    int Port() const;
    std::string Address() const { return Url + (':' + std::to_string(Port())); }

    void Start(Host& host);
    void Stop();  // after this, the host gets no more calls

    // For the listener's thread. Host::OnClosed comes later, never within these calls.
    void Send(SocketId socket, std::string text);
    void Close(SocketId socket);

private:
    struct Network;
    std::unique_ptr<Network> _network;
};

}
