#pragma once
#include <chrono>

#include "engine/core/container.hpp"
#include "engine/records/json.hpp"
#include "web_socket.hpp"

namespace engine {

class SocketIoClient;
struct SocketPacket;

// The network that all socket.io clients of a game share. It outlives them.
class SocketIo : public Hooks {
public:
    // True while a client is connecting, or waits for an answer to what it has sent. It waits for a second at most.
    bool IsBusy() const;

private:
    friend class SocketIoClient;
    void EarlyTick(float seconds) override;

    WebSockets _sockets;
    Event<float> _polled;
    std::vector<const SocketIoClient*> _clients;
};

// Speaks socket.io over WebSocket. Between Open and Close it keeps trying to be connected, unless the server refuses it
// or sends it away. Its events are raised at the start of a frame, and their listeners may close or destroy it.
class SocketIoClient : public Object {
public:
    static constexpr std::size_t MaxBytes = 1 << 20;  // greatest size of a message from the server

    SocketIoClient(SocketIo& network, std::string address);  // https://example.com/socket.io/
    ~SocketIoClient() override;

    std::function<std::string()> Token;  // called for each connection; the connect packet carries the result

    Event<> OnConnect;
    Event<> OnDisconnect;
    Event<std::string> OnError;        // why there is no connection, or that a message cannot be read
    Event<> OnRefused;                 // after OnError: the server does not admit this client, which is now closed
    Event<std::string, Json> OnEvent;  // the name of the event and its first argument

    void Open();   // throws if the address is not one for a safe connection
    void Retry();  // opens it again after a refusal; each pause before it is longer
    void Close();  // raises OnDisconnect before it returns
    bool IsConnected() const { return _state == State::Connected; }
    // False if there is no connection, or if the message is longer than the server accepts.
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
    bool hangUp(State next);  // returns whether it was connected

    SocketIo& _network;
    const std::string _address;
    const Subscription _polls;
    State _state = State::Closed;
    std::shared_ptr<WebSocket> _socket;
    // End of the pause, of the time for connecting, or of the time for the server's next ping.
    Clock::time_point _deadline;
    Clock::time_point _expectsAnswerUntil;
    // The seconds that are left of the pause. They are counted in frames, which are faster than the clock in a headless
    // game.
    float _pauseSeconds = 0;
    std::chrono::milliseconds _pingTimeout{};  // longest time between two pings of the server
    std::size_t _maxSentBytes = 0;
    int _failures = 0;  // since the last connection
};

}
