#include "socket_io.hpp"

#include <algorithm>

#include "engine/records/ciphers.hpp"
#include "socket_packets.hpp"

namespace engine {

using namespace std::chrono_literals;

static constexpr auto connectingTime = 20s, answerTime = 1s;
static constexpr auto firstPause = 500ms, longestPause = 5000ms;

bool SocketIo::IsBusy() const {
    return std::ranges::any_of(_clients, [](const SocketIoClient* client) {
        return client->_socket && SocketIoClient::Clock::now() < client->_expectsAnswerUntil;
    });
}

void SocketIo::EarlyTick(float seconds) {
    _sockets.Poll();
    _polled(seconds);
}

SocketIoClient::SocketIoClient(SocketIo& network, std::string address)
    : _network(network),
      _address(std::move(address)),
      _polls(network._polled.Subscribe({this, &SocketIoClient::onPolled})) {
    network._clients.push_back(this);
}

SocketIoClient::~SocketIoClient() {
    hangUp(State::Closed);
    std::erase(_network._clients, this);
}

void SocketIoClient::Open() {
    if (_state != State::Closed) return;
    _failures = 0;
    connect();
}

// The refusal has set the end of the pause.
void SocketIoClient::Retry() {
    if (_state == State::Closed) _state = State::Pausing;
}

void SocketIoClient::Close() {
    if (hangUp(State::Closed)) OnDisconnect();
}

bool SocketIoClient::Emit(const std::string& name, const Json& argument) {
    std::string text = SocketPacket::EventText(name, ToJson(argument));
    if (!IsConnected() || text.size() > _maxSentBytes) return false;
    _socket->Send(std::move(text));
    expectAnswer();
    return true;
}

void SocketIoClient::expectAnswer() { _expectsAnswerUntil = Clock::now() + answerTime; }

std::string SocketIoClient::connectPacket() const {
    if (!Token) return SocketPacket::Text(SocketPacket::Connect);
    return SocketPacket::Text(SocketPacket::Connect, R"({"token":)" + ToJson(Token()) + '}');
}

void SocketIoClient::connect() {
    _socket = _network._sockets.Open(_address, "EIO=4&transport=websocket", MaxBytes);
    _state = State::Connecting;
    _deadline = Clock::now() + connectingTime;
    expectAnswer();
}

bool SocketIoClient::hangUp(State next) {
    const bool wasConnected = IsConnected();
    if (wasConnected) _socket->Send(SocketPacket::Text(SocketPacket::Disconnect));
    if (_socket) std::exchange(_socket, nullptr)->Close();
    _state = next;
    return wasConnected;
}

void SocketIoClient::onPolled(float seconds) {
    const Ref<SocketIoClient> self = this;
    while (self && _socket && !_socket->Received.empty()) {
        const SocketPacket packet = SocketPacket::Read(_socket->Received.front());
        _socket->Received.pop_front();
        onPacket(packet);
    }
    if (!self || _state == State::Closed) return;
    if (_socket && !_socket->Problem.empty()) return lose(std::string(_socket->Problem), State::Pausing);
    const bool isOverdue = Clock::now() >= _deadline;
    if (_state == State::Pausing) {
        _pauseSeconds -= seconds;
        if (isOverdue || _pauseSeconds <= 0) connect();
    } else if (isOverdue) {
        lose("the server is silent", State::Pausing);
    }
}

void SocketIoClient::onPacket(const SocketPacket& packet) try {
    switch (packet.Kind) {
        case SocketPacket::Open: {
            const auto terms = FromJson<SocketTerms>(ToJson(packet.Data));
            _pingTimeout = 1ms * terms.pingInterval + 1ms * terms.pingTimeout;
            _maxSentBytes = terms.maxPayload;
            return _socket->Send(connectPacket());
        }
        case SocketPacket::Connect:
            if (IsConnected()) return;
            _state = State::Connected;
            _failures = 0;
            _expectsAnswerUntil = {};
            _deadline = Clock::now() + _pingTimeout;
            return OnConnect();
        case SocketPacket::Ping:
            if (IsConnected()) _deadline = Clock::now() + _pingTimeout;
            return _socket->Send(SocketPacket::Text(SocketPacket::Pong));
        case SocketPacket::Event:
            _expectsAnswerUntil = {};
            return OnEvent(packet.Name, packet.Data);
        case SocketPacket::Close:
            return lose("the server has closed the connection", State::Pausing);
        case SocketPacket::Disconnect:
            return Close();
        case SocketPacket::Refusal: {
            const Ref<SocketIoClient> self = this;
            lose("the server refuses: " + ToJson(packet.Data), State::Closed);
            if (self) OnRefused();
            return;
        }
        case SocketPacket::Pong:
        case SocketPacket::Unknown:
            return OnError("the server has sent something that cannot be read");
    }
} catch (const JsonError& error) {
    lose(std::string("the server's terms cannot be read: ") + error.what(), State::Pausing);
}

void SocketIoClient::lose(const std::string& problem, State next) {
    // A random part, up to half of the pause, is added to it. So not all players return at the same moment to a server
    // that was away.
    const auto pause = std::min(firstPause * (1 << std::min(_failures++, 8)), longestPause);
    _deadline = Clock::now() + pause + pause * std::uint8_t(RandomBytes(1)[0]) / 512;
    _pauseSeconds = std::chrono::duration<float>(_deadline - Clock::now()).count();

    const Ref<SocketIoClient> self = this;
    if (hangUp(next)) OnDisconnect();
    if (self) OnError(problem);
}

}
