#pragma once
#include <deque>
#include <memory>
#include <string>

namespace engine {

// One connection. It only does something while its WebSockets are polled.
class WebSocket {
public:
    virtual void Send(std::string text) = 0;
    virtual void Close() = 0;  // after what was sent

    std::deque<std::string> Received;
    std::string Problem;  // empty until it is over

protected:
    ~WebSocket() = default;
};

// Makes WebSocket connections and moves their bytes, all on the caller's thread and without ever waiting.
class WebSockets {
public:
    WebSockets();
    ~WebSockets();

    // wss or https; ws or http on this machine only. A longer message ends the connection.
    std::shared_ptr<WebSocket> Open(const std::string& address, const std::string& query, std::size_t maxBytes);
    void Poll();

private:
    struct Network;
    std::unique_ptr<Network> _network;
};

}
