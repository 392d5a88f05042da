#pragma once
#include <chrono>

#include "engine/core/container.hpp"
#include "engine/records/json.hpp"
#include "web_socket.hpp"

namespace engine {

class SocketIoClient;
struct SocketPacket;

// What all socket.io clients of a game travel on. It outlives them.
class SocketIo : public Hooks {
public:
    // A client is connecting, or has sent something and heard nothing since. A silent server counts for a second.
    bool IsBusy() const;

private:
    friend class SocketIoClient;
    void EarlyTick(float seconds) override;

    WebSockets _sockets;
    Event<float> _polled;
    std::vector<const SocketIoClient*> _clients;
};

// Speaks socket.io over WebSocket. Between Open and Close it keeps trying to be connected, unless the server sends it
// away. Its news come at the start of a frame, and their listeners may close or destroy it.
class SocketIoClient : public Object {
public:
    static constexpr std::size_t MaxBytes = 1 << 20;  // of one message from the server

    SocketIoClient(SocketIo& network, std::string address);  // https://example.com/socket.io/
    ~SocketIoClient() override;

    std::function<std::string()> Token;  // asked for each connection, whose connect packet carries it

    Event<> OnConnect;
    Event<> OnDisconnect;
    Event<std::string> OnError;        // why a connection was not made, or was lost
    Event<> OnRefused;                 // after that error: the server does not let it in, and it is closed
    Event<std::string, Json> OnEvent;  // its name and its first argument

    void Open();   // throws if the address is not one for a safe connection
    void Close();  // OnDisconnect comes within this call
    bool IsConnected() const { return _state == State::Connected; }
    // False if there is no connection, or the server would not take a message so long.
    bool Emit(const std::string& name, const Json& argument);

private:
    friend class SocketIo;
    using Clock = std::chrono::steady_clock;
    enum class State { Closed, Pausing, Connecting, Connected };

    void connect();
    void onPolled(float seconds);
    void expectAnswer();
    std::string connectPacket() const;
    void onPacket(const SocketPacket& packet);
    void lose(const std::string& problem, State next);
    bool hangUp(State next);  // true if it was connected

    SocketIo& _network;
    const std::string _address;
    const Subscription _polls;
    State _state = State::Closed;
    std::shared_ptr<WebSocket> _socket;
    Clock::time_point _deadline;  // of the pause, of connecting, or for the server's next ping
    Clock::time_point _expectsAnswerUntil;
    float _pauseSeconds = 0;                   // left by the frames, which outrun the clock in a headless game
    std::chrono::milliseconds _pingTimeout{};  // from one ping to the next
    std::size_t _maxSentBytes = 0;
    int _failures = 0;  // in a row
};

}
