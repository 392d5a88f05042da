/*
 * Answers HTTP requests on a loopback port through a function that the test supplies. One thread
 * accepts connections and starts another for each, which serves requests in turn until reading
 * fails or an answer has status 0. The destructor shuts the sockets down to wake these threads,
 * then joins them.
 */
#include "http_server.hpp"

#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <list>
#include <thread>

namespace http = boost::beast::http;
using Tcp = boost::asio::ip::tcp;

struct HttpServer::Parts {
    explicit Parts(const Respond& respond) : respond(respond) {}

    void accept() {
        boost::system::error_code error;
        while (true) {
            Tcp::socket socket = acceptor.accept(error);
            if (error) return;
            connections.push_back(std::move(socket));
            // The thread keeps a reference to its socket, which stays valid because a list does
            // not move its elements. The size after adding gives the first connection number 1.
            threads.emplace_back(
                [this, &own = connections.back(), number = connections.size()] { serve(own, number); });
        }
    }

    void serve(Tcp::socket& socket, int number) const {
        boost::system::error_code error;
        // Kept across requests, since a read may already take in bytes of the next one.
        boost::beast::flat_buffer buffer;
        while (true) {
            http::request<http::string_body> request;
            http::read(socket, buffer, request, error);
            if (error) return;
            // Connections call this at the same time, so the function must cope with several
            // threads.
            const Answer answer = respond({request.method_string(), request.target(), request.body(),
                                           request[http::field::authorization], number});
            if (answer.Status == 0) {
                shutdown(socket.native_handle(), SHUT_RDWR);
                return;
            }
            http::response<http::string_body> response(http::status(answer.Status), 11, answer.Body);
            response.prepare_payload();
            http::write(socket, response, error);
        }
    }

    const Respond respond;
    boost::asio::io_context context;
    // Port 0 lets the system choose a free one, which Address reports.
    Tcp::acceptor acceptor{context, {boost::asio::ip::address_v4::loopback(), 0}};
    std::list<Tcp::socket> connections;
    std::list<std::thread> threads;
    // Must stay last: the thread starts at once and uses the members above.
    std::thread accepting{[this] { accept(); }};
};

HttpServer::HttpServer(const Respond& respond) : _parts(std::make_unique<Parts>(respond)) {}

HttpServer::~HttpServer() {
    const auto end = [](auto& socket) { shutdown(socket.native_handle(), SHUT_RDWR); };
    end(_parts->acceptor);
    // Joined first, because this thread still adds to both lists that are walked next.
    _parts->accepting.join();
    for (auto& connection : _parts->connections) end(connection);
    for (std::thread& thread : _parts->threads) thread.join();
}

std::string HttpServer::Address() const {
    return "http://127.0.0.1:" + std::to_string(_parts->acceptor.local_endpoint().port());
}
