#include "listener.hpp"

#include <fcntl.h>

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>
#include <list>
#include <map>
#include <thread>

namespace server {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using namespace std::chrono_literals;
using Error = boost::system::error_code;
using Tcp = asio::ip::tcp;
using HttpRequest = http::request<http::string_body>;

static constexpr auto timeout = 60s;  // for a client that does not finish its request, or does not read the answer
static constexpr std::size_t maxUnsent = 1000;                      // messages for a socket that nobody reads
static constexpr std::size_t readBytes = 64 << 10;                  // in one step
static constexpr std::size_t maxBytesBeingRead = 4 * MaxBodyBytes;  // by all connections together

static bool isLoopback(beast::string_view name) {
    return name == "127.0.0.1" || name == "[::1]" || beast::iequals(name, "localhost");
}

// Whether a web page of others has made the browser send this. The host must be this machine, because a foreign name
// can be made to lead here.
static bool isFromForeignPage(const HttpRequest& message, int port) {
    const std::string host = message[http::field::host], origin = message[http::field::origin];
    const std::size_t colon = host.find_last_not_of("0123456789");
    const bool hasPort = colon != host.npos && host[colon] == ':';
    if (!host.empty() && !isLoopback(hasPort ? host.substr(0, colon) : host)) return true;

    const std::string ownPort = ':' + std::to_string(port);
    if (!origin.empty() && origin != Listener::Url + ownPort && origin != "http://localhost" + ownPort) return true;

    const beast::string_view site = message["Sec-Fetch-Site"];  // browsers send no Origin for a picture or a plain GET
    return !site.empty() && site != "none" && site != "same-origin";
}

struct Listener::Network {
    class Connection;
    class Socket;

    void Accept();
    void TickEverySecond();

    // Connections that are reading a body, the oldest first. Declared before Context, whose destructor destroys them.
    std::list<Connection*> Reading;
    asio::io_context Context{1};
    Tcp::acceptor Acceptor{Context};
    asio::steady_timer Timer{Context};
    std::map<SocketId, std::shared_ptr<Socket>> Sockets;
    SocketId LastSocket = 0;
    bool IsAccepting = false;
    Host* Served = nullptr;
    std::thread Thread;
};

// A connection that has become a WebSocket.
class Listener::Network::Socket : public std::enable_shared_from_this<Socket> {
public:
    Socket(Network& network, Tcp::socket socket) : _network(network), _stream(std::move(socket)) {
        _stream.read_message_max(MaxSocketBytes);
    }

    void Open(const HttpRequest& request) {
        _stream.async_accept(request, [this, self = shared_from_this()](Error error) {
            if (error) return;
            _network.Sockets[_id] = self;
            _network.Served->OnOpened(_id);
            read();
        });
    }

    void Send(std::string text) {
        if (_unsent.size() == maxUnsent) return Close();
        _unsent.push_back(std::move(text));
        if (_unsent.size() == 1) write();
    }

    void Close() { beast::close_socket(_stream.next_layer()); }

private:
    void read() {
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
            _unsent.pop_front();
            if (!_unsent.empty()) write();
        });
    }

    Network& _network;
    const SocketId _id = ++_network.LastSocket;
    beast::websocket::stream<Tcp::socket, false> _stream;
    beast::flat_buffer _buffer;
    std::deque<std::string> _unsent;
};

// Answers requests in the order in which they come. A connection lives as long as an operation of it is under way.
class Listener::Network::Connection : public std::enable_shared_from_this<Connection> {
public:
    Connection(Network& network, Tcp::socket socket) : _network(network), _stream(std::move(socket)) {
        _buffer.reserve(readBytes);
    }

    ~Connection() { _network.Reading.remove(this); }

    void Read() {
        _parser.emplace().body_limit(MaxBodyBytes);
        _stream.expires_after(timeout);
        http::async_read_header(_stream, _buffer, *_parser,
                                [self = shared_from_this()](Error error, std::size_t) { self->onHead(error); });
    }

private:
    void onHead(Error error) {
        if (error) return onRead(error);
        if (isFromForeignPage(_parser->get(), _network.Acceptor.local_endpoint(error).port()))
            return write(Answer::Failure(403, "this server does not answer to web pages of others"), false);
        if (_parser->is_done()) return onRead({});

        _bodyBytes = _parser->content_length().value_or(MaxBodyBytes);
        if (_bodyBytes > readBytes) {
            Answer verdict = _network.Served->Admit(takeRequest(), _parser->content_length().value_or(0));
            if (verdict.Status != 200) return write(std::move(verdict), false);
        }
        makeRoomForBody();
        http::async_read(_stream, _buffer, *_parser,
                         [self = shared_from_this()](Error error, std::size_t) { self->onRead(error); });
    }

    // If all bodies together get too large, the oldest unfinished ones are cancelled, so that they cannot keep a save
    // out.
    void makeRoomForBody() {
        std::list<Connection*>& reading = _network.Reading;
        reading.push_back(this);
        std::size_t bytes = 0;
        for (const Connection* each : reading) bytes += each->_bodyBytes;
        for (; bytes > maxBytesBeingRead; reading.pop_front()) {
            bytes -= reading.front()->_bodyBytes;
            reading.front()->_stream.close();
        }
    }

    Request takeRequest() {
        HttpRequest& message = _parser->get();
        return {message.method_string(),
                message.target(),
                std::exchange(message.body(), {}),
                message[http::field::authorization],
                message["apikey"],
                message["Idempotency-Key"]};
    }

    void onRead(Error error) {
        _network.Reading.remove(this);
        const Request request = takeRequest();  // also after an error, because the body must not stay in memory
        if (error == http::error::end_of_stream) return;
        if (error == http::error::body_limit) return write(Answer::Failure(413, "the request is too large"), false);
        if (error) return write(Answer::Failure(400, "the request is no proper HTTP: " + error.message()), false);

        HttpRequest& message = _parser->get();
        if (beast::websocket::is_upgrade(message) && _network.Served->TakesSocket(request))
            return std::make_shared<Socket>(_network, _stream.release_socket())->Open(message);
        write(_network.Served->Respond(request), message.keep_alive());
    }

    void write(Answer answer, bool staysOpen) {
        _response = {http::status(answer.Status), 11, std::move(answer.Body)};
        _response.set(http::field::content_type, answer.ContentType);
        _response.keep_alive(staysOpen);
        _response.prepare_payload();
        _stream.expires_after(timeout);
        http::async_write(_stream, _response, [this, self = shared_from_this()](Error error, std::size_t) {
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

    Network& _network;
    beast::tcp_stream _stream;
    beast::flat_buffer _buffer;
    std::optional<http::request_parser<http::string_body>> _parser;
    std::size_t _bodyBytes = 0;  // the announced size, or else the largest that is allowed
    http::response<http::string_body> _response;
};

// Programs that the game starts must not keep its port open.
static void keepToThisProgram(auto& socket) { fcntl(socket.native_handle(), F_SETFD, FD_CLOEXEC); }

void Listener::Network::Accept() {
    IsAccepting = true;
    Acceptor.async_accept([this](Error error, Tcp::socket socket) {
        IsAccepting = false;
        if (error) return;  // most likely, too many files are open; the timer tries again after a second
        keepToThisProgram(socket);
        socket.set_option(Tcp::no_delay(true), error);
        std::make_shared<Connection>(*this, std::move(socket))->Read();
        Accept();
    });
}

void Listener::Network::TickEverySecond() {
    if (!IsAccepting) Accept();
    Served->OnSecond();
    Timer.expires_after(1s);
    Timer.async_wait([this](Error) { TickEverySecond(); });
}

Listener::Listener(int port) : _network(std::make_unique<Network>()) {
    try {
        _network->Acceptor = Tcp::acceptor(_network->Context, {asio::ip::address_v4::loopback(), std::uint16_t(port)});
    } catch (const boost::system::system_error& error) {
        throw std::runtime_error("the server cannot have port " + std::to_string(port) + ": " + error.code().message());
    }
    keepToThisProgram(_network->Acceptor);
}

Listener::~Listener() { Stop(); }

int Listener::Port() const { return _network->Acceptor.local_endpoint().port(); }

void Listener::Start(Host& host) {
    _network->Served = &host;
    _network->Thread = std::thread([&network = *_network] {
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
