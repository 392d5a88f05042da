#include "listener.hpp"

#include <fcntl.h>
#include <sys/resource.h>
#include <algorithm>

#include <boost/asio/ip/network_v6.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>
#include <map>
#include <set>
#include <thread>

#include "engine/core/log.hpp"

namespace server {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using namespace std::chrono_literals;
using Error = boost::system::error_code;
using Tcp = asio::ip::tcp;
using HttpRequest = http::request<http::string_body>;

static constexpr auto timeout = 60s;  // for a client that does not finish its request, or does not read the answer
static constexpr std::size_t headBytes = 4 << 10, readBytes = 64 << 10;  // the most bytes that are read in one step
// Greatest size of all answers that wait to be read by their callers.
static constexpr std::size_t maxUnsentBytes = 64 << 20;
static constexpr int maxAcceptedAtOnce = 200;
static constexpr std::size_t maxTurns = 4;  // requests that are read and carried out before others may go on
static constexpr auto longestTurn = 1s;     // ends the turn of a client that does not send while others wait
static constexpr auto patience = 5s;        // time for which requests are repeated while another program holds the data

static bool isLoopback(beast::string_view name) {
    return name == "127.0.0.1" || name == "[::1]" || beast::iequals(name, "localhost");
}

// The host that the caller asks for, without the port.
static std::string hostOf(const HttpRequest& message) {
    const std::string host = message[http::field::host];
    const std::size_t colon = host.find_last_not_of("0123456789");
    const bool hasPort = colon != host.npos && host[colon] == ':';
    return hasPort ? host.substr(0, colon) : host;
}

// Whether a web page of others has made the browser send this.
static bool isFromForeignPage(const HttpRequest& message, int port) {
    const std::string origin = message[http::field::origin];
    const std::string ownPort = ':' + std::to_string(port);
    if (!origin.empty() && origin != Listener::Url + ownPort && origin != "http://localhost" + ownPort) return true;

    const beast::string_view site = message["Sec-Fetch-Site"];  // browsers send no Origin for a picture or a plain GET
    return !site.empty() && site != "none" && site != "same-origin";
}

// The proxy adds the caller's address behind those that the caller may have invented. It may do so in a line of its
// own, with a port, or as ::ffff:203.0.113.7. With IPv6, one household has many networks, which begin with the same
// 48 bits. Callers without a readable address count as one.
static std::string callerNetwork(const HttpRequest& message) {
    constexpr auto between = ", \t";
    std::string list;
    const auto [begin, end] = message.equal_range("X-Forwarded-For");
    for (auto line = begin; line != end; ++line) list.append(line->value()) += ',';
    list.erase(list.find_last_not_of(between) + 1);

    std::string text = list.substr(list.find_last_of(between) + 1);  // the whole list if there is only one
    if (text.starts_with('[')) text = text.substr(1, text.find(']') - 1);
    else if (std::ranges::count(text, ':') == 1) text.resize(text.find(':'));
    Error error;
    const auto address = asio::ip::make_address(text, error);
    if (error) return "";
    if (address.is_v4()) return address.to_string();
    if (address.to_v6().is_v4_mapped()) return make_address_v4(asio::ip::v4_mapped, address.to_v6()).to_string();
    return asio::ip::make_network_v6(address.to_v6(), 48).canonical().to_string();
}

struct Listener::Network {
    class Peer;
    class Connection;
    class Socket;

    void Accept();
    bool MakeRoom(unsigned long wait);  // for a new connection; closes one that was awaited before this wait
    bool CloseLongestAwaited(std::size_t withUnsentBytes = 0);
    bool CloseOneOfMany();
    void GiveTurns();
    void PauseTurns();
    void EndStalledTurns();
    void TickEverySecond();
    bool IsOwnHost(const std::string& host);

    // The destructor of Context destroys connections, which use what is declared before it.
    std::map<unsigned long, Peer*> Awaited;  // those who have to send or to read something, the longest awaited first
    unsigned long Waits = 0;
    std::size_t UnsentBytes = 0, Peers = 0, MaxPeers = 0;
    std::set<Connection*> InTurn;
    asio::io_context Context{1};
    Tcp::acceptor Acceptor{Context};
    asio::steady_timer Timer{Context}, Pause{Context};
    std::map<SocketId, std::shared_ptr<Socket>> Sockets;
    SocketId LastSocket = 0;
    std::string ProxyHost;
    std::set<std::string> RefusedHosts;                // those that the log has told
    std::vector<std::shared_ptr<Connection>> Waiting;  // connections that wait for their turn
    std::map<std::string, unsigned long> LastTurns;    // the last turn of each account; empty when nobody waits
    unsigned long Turns = 0;
    bool HasPaused = false;
    Host* Served = nullptr;
    std::thread Thread;
};

// The other end of a connection.
class Listener::Network::Peer {
public:
    explicit Peer(Network& network) : _network(network) { ++_network.Peers; }
    Peer(const Peer&) = delete;
    virtual ~Peer() { leave(); }

    std::size_t UnsentBytes() const { return _unsentBytes; }
    void Close() {
        leave();
        close();
    }

protected:
    // The server waits for this peer from now on.
    void await() {
        stopAwaiting();
        if (_isOpen) _network.Awaited[_wait = ++_network.Waits] = this;
    }
    void stopAwaiting() { _network.Awaited.erase(_wait); }
    void setUnsentBytes(std::size_t bytes) {
        if (!_isOpen) return;
        _network.UnsentBytes += bytes - std::exchange(_unsentBytes, bytes);
        while (_network.UnsentBytes > maxUnsentBytes && _network.CloseLongestAwaited(1)) {}
    }

    Network& _network;

private:
    virtual void close() = 0;
    void leave() {
        stopAwaiting();
        _network.UnsentBytes -= std::exchange(_unsentBytes, 0);
        if (std::exchange(_isOpen, false)) --_network.Peers;
    }

    bool _isOpen = true;
    unsigned long _wait = 0;
    std::size_t _unsentBytes = 0;
};

bool Listener::Network::CloseLongestAwaited(std::size_t withUnsentBytes) {
    const auto isMeant = [&](const auto& each) { return each.second->UnsentBytes() >= withUnsentBytes; };
    const auto found = std::ranges::find_if(Awaited, isMeant);
    if (found == Awaited.end()) return false;
    found->second->Close();
    return true;
}

// A connection that has become a WebSocket.
class Listener::Network::Socket : public Peer, public std::enable_shared_from_this<Socket> {
public:
    Socket(Network& network, Tcp::socket socket) : Peer(network), _stream(std::move(socket)) {
        _stream.read_message_max(MaxSocketBytes);
    }

    void Open(const HttpRequest& request) {
        await();
        _stream.async_accept(request, [this, self = shared_from_this()](Error error) {
            if (error) return;
            _network.Sockets[_id] = self;
            _network.Served->OnOpened(_id);
            read();
        });
    }

    void Send(std::string text) {
        setUnsentBytes(UnsentBytes() + sizeOf(text));
        _unsent.push_back(std::move(text));
        if (_unsent.size() == 1) write();
    }

private:
    static std::size_t sizeOf(const std::string& text) { return text.size() + 2 * sizeof text; }
    void close() override { beast::close_socket(_stream.next_layer()); }

    void read() {
        await();
        _stream.async_read(_buffer, [this, self = shared_from_this()](Error error, std::size_t count) {
            if (error) {
                _network.Sockets.erase(_id);
                return _network.Served->OnClosed(_id);
            }
            _network.Served->OnReceived(_id, beast::buffers_to_string(_buffer.data()));
            _buffer.consume(count);
            read();
        });
    }

    void write() {
        _stream.async_write(asio::buffer(_unsent.front()), [this, self = shared_from_this()](Error error, std::size_t) {
            if (error) return Close();
            setUnsentBytes(UnsentBytes() - std::min(UnsentBytes(), sizeOf(_unsent.front())));
            _unsent.pop_front();
            if (!_unsent.empty()) write();
        });
    }

    const SocketId _id = ++_network.LastSocket;
    beast::websocket::stream<Tcp::socket, false> _stream;
    beast::flat_buffer _buffer;
    std::deque<std::string> _unsent;
};

// Answers requests in the order in which they come. A connection lives as long as an operation of it is under way.
class Listener::Network::Connection : public Peer, public std::enable_shared_from_this<Connection> {
public:
    Connection(Network& network, Tcp::socket socket) : Peer(network), _stream(std::move(socket)) {}
    ~Connection() override { _network.InTurn.erase(this); }

    void Read() {
        _parser.emplace().body_limit(MaxBodyBytes);
        _buffer.reserve(headBytes);
        _stream.expires_after(timeout);
        await();
        http::async_read_header(_stream, _buffer, *_parser,
                                [self = shared_from_this()](Error error, std::size_t) { self->onHead(error); });
    }

    const std::string& Caller() const { return _caller; }
    void OnTurn() {
        _network.InTurn.insert(this);
        _turnBegan = std::chrono::steady_clock::now();
        if (_parser->is_done()) return respond();
        _buffer.reserve(readBytes);
        _stream.expires_after(timeout);
        readBody();
    }
    bool IsStalled() {
        Error error;
        return std::chrono::steady_clock::now() > _turnBegan + longestTurn && !_stream.socket().available(error);
    }

private:
    void onHead(Error error) {
        stopAwaiting();
        if (error) return onRead(error);
        if (!_network.IsOwnHost(hostOf(_parser->get())) ||
            isFromForeignPage(_parser->get(), _network.Acceptor.local_endpoint(error).port()))
            return write(Answer::Failure(403, "this server does not answer to web pages of others"), false);

        _headCame = std::chrono::steady_clock::now();
        _caller.clear();
        const std::size_t bodyBytes = _parser->is_done() ? 0 : _parser->content_length().value_or(MaxBodyBytes);
        const bool isLarge = bodyBytes > readBytes;
        if (isLarge || _parser->get().count(http::field::authorization)) {
            Admission admission = _network.Served->Admit(takeRequest());
            _caller = std::move(admission.Caller);
            if (isLarge) {
                if (admission.Verdict.Status != 200) return write(std::move(admission.Verdict), false);
                if (_parser->content_length().value_or(0) > admission.MaxBytes) return onRead(http::error::body_limit);
                _parser->body_limit(admission.MaxBytes);
                return waitForTurn();
            }
        }
        readBody();
    }

    void readBody() {
        if (_parser->is_done()) return onRead({});
        if (!_network.InTurn.contains(this)) await();
        http::async_read(_stream, _buffer, *_parser,
                         [self = shared_from_this()](Error error, std::size_t) { self->onRead(error); });
    }

    Request takeRequest() {
        HttpRequest& message = _parser->get();
        return {message.method_string(),
                message.target(),
                std::exchange(message.body(), {}),
                message[http::field::authorization],
                message["apikey"],
                message[http::field::cookie],
                message["Idempotency-Key"],
                _network.ProxyHost.empty() ? "" : callerNetwork(message)};
    }

    void onRead(Error error) {
        stopAwaiting();
        if (!error) {
            // A small request without a token does not wait. A large one has its turn already.
            return _caller.empty() || _network.InTurn.contains(this) ? respond() : waitForTurn();
        }
        endTurn();
        takeRequest();  // frees the memory of the body
        if (error == http::error::end_of_stream) return;
        if (error == http::error::body_limit) return write(Answer::Failure(413, "the request is too large"), false);
        write(Answer::Failure(400, "the request is no proper HTTP: " + error.message()), false);
    }

    void waitForTurn() {
        _network.Waiting.push_back(shared_from_this());
        _network.GiveTurns();
    }

    void endTurn() {
        if (_network.InTurn.erase(this)) _network.PauseTurns();
    }

    void respond() {
        Request request = takeRequest();
        HttpRequest& message = _parser->get();
        if (beast::websocket::is_upgrade(message) && _network.Served->TakesSocket(request)) {
            endTurn();
            return std::make_shared<Socket>(_network, _stream.release_socket())->Open(message);
        }
        Answer answer = _network.Served->Respond(request);
        endTurn();
        if (answer.Status == Answer::Busy && std::chrono::steady_clock::now() < _headCame + patience) {
            message.body() = std::move(request.Body);
            return asio::post(_network.Context, [self = shared_from_this()] { self->waitForTurn(); });
        }
        write(std::move(answer), message.keep_alive());
    }

    void write(Answer answer, bool staysOpen) {
        _response = {http::status(answer.Status), 11, std::move(answer.Body)};
        _response.set(http::field::content_type, answer.ContentType);
        // A proxy that answered with an earlier save game would take the player back to it.
        if (!std::string_view(answer.ContentType).starts_with("image/"))
            _response.set(http::field::cache_control, "no-store");
        _response.keep_alive(staysOpen);
        _response.prepare_payload();
        if (_buffer.capacity() > headBytes) _buffer.shrink_to_fit();
        _stream.expires_after(timeout);
        await();
        setUnsentBytes(_response.body().size());
        http::async_write(_stream, _response, [this, self = shared_from_this()](Error error, std::size_t) {
            setUnsentBytes(0);
            _response.body() = {};
            if (error) return;
            if (_response.keep_alive()) return Read();
            _stream.socket().shutdown(Tcp::socket::shutdown_send, error);
            drain();
        });
    }

    // Reads the rest of the request. If the connection were closed before, the client would lose the answer.
    void drain() {
        _buffer.clear();
        _stream.async_read_some(_buffer.prepare(readBytes), [self = shared_from_this()](Error error, std::size_t) {
            if (!error) self->drain();
        });
    }

    void close() override { _stream.close(); }

    beast::tcp_stream _stream;
    beast::flat_buffer _buffer;
    std::optional<http::request_parser<http::string_body>> _parser;
    std::string _caller;  // the account whose token the request has; may be empty
    std::chrono::steady_clock::time_point _headCame, _turnBegan;
    http::response<http::string_body> _response;
};

// The account whose last turn is the longest ago is next, however many connections the others have.
void Listener::Network::GiveTurns() {
    while (!HasPaused && !Waiting.empty() && InTurn.size() < maxTurns) {
        const auto lastTurn = [this](const auto& connection) { return LastTurns[connection->Caller()]; };
        const auto next = std::ranges::min_element(Waiting, {}, lastTurn);
        const std::shared_ptr<Connection> connection = std::move(*next);
        Waiting.erase(next);
        LastTurns[connection->Caller()] = ++Turns;
        connection->OnTurn();
    }
    if (Waiting.empty()) LastTurns.clear();
}

// The next turn begins only after the listener has looked for new connections and requests.
void Listener::Network::PauseTurns() {
    if (std::exchange(HasPaused, true)) return;
    asio::post(Context, [this] {
        HasPaused = false;
        GiveTurns();
    });
}

void Listener::Network::EndStalledTurns() {
    if (Waiting.empty()) return;
    for (Connection* const connection : InTurn)
        if (connection->IsStalled()) connection->Close();
}

// Programs that the game starts must not keep its port open.
static void keepToThisProgram(auto& socket) { fcntl(socket.native_handle(), F_SETFD, FD_CLOEXEC); }

// Closes a connection of the account that has the most waiting requests. A game has only a few at the same time.
bool Listener::Network::CloseOneOfMany() {
    constexpr int few = 8;
    std::map<std::string, int> counts;
    for (const auto& connection : Waiting) ++counts[connection->Caller()];
    const auto greediest = std::ranges::max_element(counts, {}, [](const auto& each) { return each.second; });
    if (greediest == counts.end() || greediest->second <= few) return false;
    Waiting.erase(std::ranges::find(Waiting, greediest->first, [](const auto& each) { return each->Caller(); }));
    return true;
}

bool Listener::Network::MakeRoom(unsigned long wait) {
    if (Peers < MaxPeers) return true;
    return (!Awaited.empty() && Awaited.begin()->first <= wait && CloseLongestAwaited()) || CloseOneOfMany();
}

void Listener::Network::Accept() {
    Acceptor.async_wait(Tcp::acceptor::wait_read, [this](Error error) {
        const unsigned long lastWait = Waits;  // so that no connection is closed before it could send anything
        int count = 0;
        for (; !error && count < maxAcceptedAtOnce && MakeRoom(lastWait); ++count) {
            Tcp::socket socket(Context);
            if (Acceptor.accept(socket, error)) break;
            keepToThisProgram(socket);
            Error ignored;
            socket.set_option(Tcp::no_delay(true), ignored);
            std::make_shared<Connection>(*this, std::move(socket))->Read();
        }
        if (error == asio::error::no_descriptors) CloseLongestAwaited();
        Pause.expires_after(count ? 0ms : 20ms);
        Pause.async_wait([this](Error) { Accept(); });
    });
}

void Listener::Network::TickEverySecond() {
    EndStalledTurns();
    GiveTurns();
    Served->OnSecond();
    Timer.expires_after(1s);
    Timer.async_wait([this](Error) { TickEverySecond(); });
}

// The host must be this machine or its proxy, because a web page of others can make a foreign name lead here. The owner
// may also have told the server another name than the proxy has, which only the log tells.
bool Listener::Network::IsOwnHost(const std::string& host) {
    if (host.empty() || isLoopback(host)) return true;
    if (ProxyHost.empty()) return false;
    if (beast::iequals(host, ProxyHost)) return true;
    constexpr std::size_t maxTold = 20, maxBytes = 255;  // strangers may invent any
    if (RefusedHosts.size() < maxTold && RefusedHosts.insert(host.substr(0, maxBytes)).second)
        engine::LogWarning("a caller was refused who asked for " + host.substr(0, maxBytes) +
                           ", because --public names " + ProxyHost);
    return false;
}

// Most of the files that this program may open. The game needs the others itself.
static std::size_t maxConnections() {
    rlimit limit{};
    getrlimit(RLIMIT_NOFILE, &limit);
    return std::min<std::size_t>(limit.rlim_cur, 20'000) * 7 / 8;
}

Listener::Listener(int port, const std::string& publicAddress)
    : _proxy(publicAddress), _network(std::make_unique<Network>()) {
    if (!publicAddress.empty() && (_proxy.Scheme != "https" || _proxy.Host.empty()))
        throw std::invalid_argument("the public address is written like https://play.example.org");
    _network->ProxyHost = _proxy.Host;
    try {
        _network->Acceptor = Tcp::acceptor(_network->Context, {asio::ip::address_v4::loopback(), std::uint16_t(port)});
    } catch (const boost::system::system_error& error) {
        throw std::runtime_error("the server cannot have port " + std::to_string(port) + ": " + error.code().message());
    }
    keepToThisProgram(_network->Acceptor);
    _network->Acceptor.non_blocking(true);
    _network->MaxPeers = maxConnections();
}

Listener::~Listener() { Stop(); }

int Listener::Port() const { return _network->Acceptor.local_endpoint().port(); }

int Listener::PublicPort() const {
    if (_proxy.Host.empty()) return Port();
    return _proxy.Port.empty() ? 443 : std::stoi(_proxy.Port);
}

void Listener::Start(Host& host) {
    _network->Served = &host;
    _network->Thread = std::thread([&network = *_network] {
        network.Accept();
        network.TickEverySecond();
        network.Context.run();
    });
}

void Listener::Stop() {
    _network->Context.stop();
    if (_network->Thread.joinable()) _network->Thread.join();
}

void Listener::Send(SocketId socket, std::string text) { _network->Sockets.at(socket)->Send(std::move(text)); }

void Listener::Close(SocketId socket) { _network->Sockets.at(socket)->Close(); }

}
