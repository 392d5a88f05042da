#include "socket_io.hpp"

#include "engine/records/ciphers.hpp"
#include "socket_packets.hpp"

namespace engine {

using namespace std::chrono_literals;

static constexpr auto connectingTime = 20s;
static constexpr auto firstPause = 500ms, longestPause = 5000ms;

void SocketIo::EarlyTick(float) {
    _sockets.Poll();
    _polled.Notify(typeid(SocketIoClient));
}

SocketIoClient::SocketIoClient(SocketIo& network, std::string address)
    : _network(network),
      _address(std::move(address)),
      _polls(network._polled.Subscribe({this, &SocketIoClient::onPolled})) {}

SocketIoClient::~SocketIoClient() { hangUp(State::Closed); }

void SocketIoClient::Open() {
    if (_state != State::Closed) return;
    _failures = 0;
    connect();
}

void SocketIoClient::Close() {
    if (hangUp(State::Closed)) OnDisconnect.Notify(typeid(*this));
}

bool SocketIoClient::Emit(const std::string& name, const Json& argument) {
    std::string text = SocketPacket::EventText(name, ToJson(argument));
    if (!IsConnected() || text.size() > _maxSentBytes) return false;
    _socket->Send(std::move(text));
    return true;
}

void SocketIoClient::connect() {
    _socket = _network._sockets.Open(_address, "EIO=4&transport=websocket", MaxBytes);
    _state = State::Connecting;
    _deadline = Clock::now() + connectingTime;
}

bool SocketIoClient::hangUp(State next) {
    const bool wasConnected = IsConnected();
    if (wasConnected) _socket->Send(SocketPacket::Text(SocketPacket::Disconnect));
    if (_socket) std::exchange(_socket, nullptr)->Close();
    _state = next;
    return wasConnected;
}

void SocketIoClient::onPolled() {
    const Ref<SocketIoClient> self = this;
    while (self && _socket && !_socket->Received.empty()) {
        const SocketPacket packet = SocketPacket::Read(_socket->Received.front());
        _socket->Received.pop_front();
        onPacket(packet);
    }
    if (!self || _state == State::Closed) return;
    if (_socket && !_socket->Problem.empty()) return lose(std::string(_socket->Problem), State::Pausing);
    if (Clock::now() < _deadline) return;
    if (_state == State::Pausing) connect();
    else lose("the server is silent", State::Pausing);
}

void SocketIoClient::onPacket(const SocketPacket& packet) try {
    switch (packet.Kind) {
        case SocketPacket::Open: {
            const auto terms = FromJson<SocketTerms>(ToJson(packet.Data));
            _pingTimeout = 1ms * terms.pingInterval + 1ms * terms.pingTimeout;
            _maxSentBytes = terms.maxPayload;
            return _socket->Send(SocketPacket::Text(SocketPacket::Connect));
        }
        case SocketPacket::Connect:
            if (IsConnected()) return;
            _state = State::Connected;
            _failures = 0;
            _deadline = Clock::now() + _pingTimeout;
            return OnConnect.Notify(typeid(*this));
        case SocketPacket::Ping:
            if (IsConnected()) _deadline = Clock::now() + _pingTimeout;
            return _socket->Send(SocketPacket::Text(SocketPacket::Pong));
        case SocketPacket::Event:
            return OnEvent.Notify(typeid(*this), packet.Name, packet.Data);
        case SocketPacket::Close:
            return lose("the server has closed the connection", State::Pausing);
        case SocketPacket::Disconnect:
            return Close();
        case SocketPacket::Refusal:
            return lose("the server refuses: " + ToJson(packet.Data), State::Closed);
        case SocketPacket::Pong:
        case SocketPacket::Unknown:
            return OnError.Notify(typeid(*this), "the server has sent something that cannot be read");
    }
} catch (const JsonError& error) {
    lose(std::string("the server's terms cannot be read: ") + error.what(), State::Pausing);
}

void SocketIoClient::lose(const std::string& problem, State next) {
    // Up to half as long again by chance, so that not all come back at once to a server that was away.
    const auto pause = std::min(firstPause * (1 << std::min(_failures++, 8)), longestPause);
    _deadline = Clock::now() + pause + pause * std::uint8_t(RandomBytes(1)[0]) / 512;

    const Ref<SocketIoClient> self = this;
    if (hangUp(next)) OnDisconnect.Notify(typeid(*this));
    if (self) OnError.Notify(typeid(*this), problem);
}

}
