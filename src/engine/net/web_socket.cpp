#include "web_socket.hpp"

#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <optional>

#include "address.hpp"
#include "tcp.hpp"

namespace engine {

namespace asio = boost::asio;
namespace beast = boost::beast;
using Error = boost::system::error_code;
using Tcp = asio::ip::tcp;
using Tls = asio::ssl::stream<Tcp::socket>;

namespace {

constexpr int maxStepsPerPoll = 200;  // limits the time that a flood of messages takes from a frame
constexpr std::size_t maxUnsent = 1000;
constexpr std::chrono::seconds closingTime(2);

// A connection lives as long as somebody holds it or an operation of it is under way.
template <class Layer>
class Connection final : public WebSocket, public std::enable_shared_from_this<Connection<Layer>> {
public:
    template <class... Rest>
    Connection(const Address& address, std::string target, asio::io_context& context, Rest&... rest)
        : _address(address),
          _target(std::move(target)),
          _resolver(context),
          _timer(context),
          _stream(context, rest...) {}

    void Open(std::size_t maxBytes, const std::shared_ptr<void>& lookUps) {
        _stream.read_message_max(maxBytes);
        const std::string port = !_address.Port.empty() ? _address.Port : isSecure ? "443" : "80";
        _resolver.async_resolve(bareHost(), port, then([this, lookUps](const Tcp::resolver::results_type& places) {
                                    asio::async_connect(socket(), places,
                                                        then([this](const Tcp::endpoint&) { secure(); }));
                                }));
    }

    void Send(std::string text) override {
        if (_unsent.size() == maxUnsent) return fail("the server takes no more");
        _unsent.push_back(std::move(text));
        if (_isOpen && _unsent.size() == 1) write();
    }

    void Close() override {
        if (!_isOpen) return fail("closed");
        _isClosing = true;
        _timer.expires_after(closingTime);
        _timer.async_wait(then([this] { fail("closed"); }));
        if (_unsent.empty()) write();
    }

private:
    static constexpr bool isSecure = std::same_as<Layer, Tls>;

    Tcp::socket& socket() { return beast::get_lowest_layer(_stream); }
    std::string bareHost() const {
        const std::string& host = _address.Host;
        return host.starts_with('[') ? host.substr(1, host.size() - 2) : host;
    }

    // Makes the handler of an operation. It calls `next` if the operation succeeds, and ends the connection if not.
    template <class Next> auto then(Next next) {
        return [self = this->shared_from_this(), next](Error error, const auto&... results) -> void {
            if (error) self->fail(error.message());
            else if (self->Problem.empty()) next(results...);
        };
    }

    void secure() {
        Error ignored;
        socket().set_option(Tcp::no_delay(true), ignored);
        LimitSilence(socket().native_handle());
        if constexpr (isSecure) {
            Tls& tls = _stream.next_layer();
            SSL_set_tlsext_host_name(tls.native_handle(), bareHost().c_str());
            tls.set_verify_mode(asio::ssl::verify_peer);
            tls.set_verify_callback(asio::ssl::host_name_verification(bareHost()));
            tls.async_handshake(Tls::client, then([this] { upgrade(); }));
        } else {
            upgrade();
        }
    }

    void upgrade() {
        const std::string host = _address.Host + (_address.Port.empty() ? "" : ':' + _address.Port);
        _stream.async_handshake(host, _target, then([this] {
                                    _isOpen = true;
                                    read();
                                    if (!_unsent.empty()) write();
                                }));
    }

    void read() {
        _stream.async_read(_buffer, then([this](std::size_t count) {
                               Received.push_back(beast::buffers_to_string(_buffer.data()));
                               _buffer.consume(count);
                               read();
                           }));
    }

    void write() {
        if (_unsent.empty())
            return _stream.async_close(beast::websocket::close_code::normal, then([this] { fail("closed"); }));
        _stream.async_write(asio::buffer(_unsent.front()), then([this](std::size_t) {
                                _unsent.pop_front();
                                if (_isClosing || !_unsent.empty()) write();
                            }));
    }

    void fail(const std::string& problem) {
        if (Problem.empty()) Problem = problem;
        _isOpen = false;
        _resolver.cancel();
        _timer.cancel();
        beast::close_socket(socket());
    }

    const Address _address;
    const std::string _target;
    Tcp::resolver _resolver;
    asio::steady_timer _timer;
    beast::websocket::stream<Layer, false> _stream;
    beast::flat_buffer _buffer;
    std::deque<std::string> _unsent;
    bool _isOpen = false, _isClosing = false;
};

}

struct WebSockets::Network {
    asio::ssl::context& Trust() {  // loading the certificate authorities is slow, so it waits for the first use
        if (!Authorities) {
            Authorities.emplace(asio::ssl::context::tls_client).set_default_verify_paths();
            SSL_CTX_set_min_proto_version(Authorities->native_handle(), TLS1_2_VERSION);
        }
        return *Authorities;
    }

    std::optional<asio::ssl::context> Authorities;
    asio::io_context Context{1};
    const std::shared_ptr<void> LookUps = std::make_shared<int>();  // each look-up holds it until its end
};

WebSockets::WebSockets() = default;

// The end of Asio's context waits for a look-up under way, which takes 10 s if the name server keeps silent. The closed
// game leaves such a context behind.
WebSockets::~WebSockets() {
    if (_network && _network->LookUps.use_count() > 1) static_cast<void>(_network.release());
}

std::shared_ptr<WebSocket> WebSockets::Open(const std::string& text, const std::string& query, std::size_t maxBytes) {
    const Address address(text);
    const bool isSecure = address.Scheme == "wss" || address.Scheme == "https";
    const bool isPlain = address.Scheme == "ws" || address.Scheme == "http";
    if (!isSecure && !(isPlain && address.IsOnThisMachine()))
        throw std::invalid_argument(text + " needs wss or https; ws and http reach this machine only");

    if (!_network) _network = std::make_unique<Network>();
    const auto opened = [&](auto connection) -> std::shared_ptr<WebSocket> {
        connection->Open(maxBytes, _network->LookUps);
        return connection;
    };
    const std::string target = address.Path + '?' + query;
    if (isSecure)
        return opened(std::make_shared<Connection<Tls>>(address, target, _network->Context, _network->Trust()));
    return opened(std::make_shared<Connection<Tcp::socket>>(address, target, _network->Context));
}

void WebSockets::Poll() {
    if (!_network) return;
    _network->Context.restart();
    for (int step = 0; step < maxStepsPerPoll && _network->Context.poll_one(); ++step) {}
}

}
