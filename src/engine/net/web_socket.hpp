#pragma once
#include <deque>
#include <memory>
#include <string>

namespace engine {

// One connection. Nothing happens on it unless its WebSockets are polled.
class WebSocket {
public:
    virtual void Send(std::string text) = 0;
    virtual void Close() = 0;  // once everything is sent

    std::deque<std::string> Received;
    std::string Problem;  // why the connection has ended; empty until then

protected:
    ~WebSocket() = default;
};

// Makes WebSocket connections and moves their bytes, all on the caller's thread and without blocking it.
class WebSockets {
public:
    WebSockets();
    ~WebSockets();

    // The address begins with wss or https; on this machine also with ws or http. A message of more than maxBytes ends
    // the connection.
    std::shared_ptr<WebSocket> Open(const std::string& address, const std::string& query, std::size_t maxBytes);
    void Poll();

private:
    struct Network;
    std::unique_ptr<Network> _network;
};

}
