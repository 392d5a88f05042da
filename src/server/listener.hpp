#pragma once
#include <memory>
#include <string>

#include "engine/net/address.hpp"

namespace server {

constexpr std::size_t MaxBodyBytes = 16 << 20;
constexpr std::size_t MaxSocketBytes = 16 << 10;  // greatest size of a WebSocket message

struct Request {
    std::string Method, Target, Body, Authorization, ApiKey, Cookie;
    std::string Id;       // a request that comes again has the same one; may be empty
    std::string Network;  // from which it has come through the proxy; empty if it is from this machine, or not told
};

struct Answer {
    static constexpr unsigned Busy = 503;  // the request is worth another try

    std::string Body;
    unsigned Status = 200;
    const char* ContentType = "application/json";
    bool IsSecret = false;  // it must not be stored

    static Answer Failure(unsigned status, std::string_view reason);
};

// What the server says to the head of a request, before it reads the body.
struct Admission {
    Answer Verdict;      // with another status than 200, this is the answer, and a large body is not read
    std::string Caller;  // the account whose token the request has; may be empty
    std::size_t MaxBytes = 0;
};

using SocketId = unsigned long;

// Speaks HTTP and WebSocket on one port. Only this machine can reach it; others come through a TLS proxy that runs
// here. It refuses requests that web pages of others make the browser send. Accounts take turns, and if files or memory
// run short, the connection on whose other end the server has waited the longest is closed.
class Listener {
public:
    // All of these are called on the listener's thread, and must not throw.
    class Host {
    public:
        virtual Answer Respond(const Request& request) = 0;
        virtual Admission Admit(const Request& head) = 0;
        virtual bool TakesSocket(const Request& request) const = 0;
        virtual void OnOpened(SocketId socket) = 0;
        virtual void OnReceived(SocketId socket, const std::string& text) = 0;
        virtual void OnClosed(SocketId socket) = 0;
        virtual void OnSecond() = 0;

    protected:
        ~Host() = default;
    };

    static constexpr auto Url = "http://127.0.0.1";

    // Port 0 is any free port. The public address is that of the TLS proxy, and may be empty.
    explicit Listener(int port, const std::string& publicAddress = "");
    ~Listener();
    int Port() const;
    std::string Address() const { return Url + (':' + std::to_string(Port())); }
    // The address at which players reach the server: that of the proxy if there is one.
    std::string PublicUrl() const { return _proxy.Host.empty() ? Url : "https://" + _proxy.Host; }
    int PublicPort() const;

    void Start(Host& host);
    void Stop();  // after this, the host gets no more calls

    // Call these on the listener's thread. They never call Host::OnClosed themselves: it comes later.
    void Send(SocketId socket, std::string text);
    void Close(SocketId socket);

private:
    struct Network;
    const engine::Address _proxy;
    std::unique_ptr<Network> _network;
};

}
