#pragma once
#include <functional>
#include <memory>
#include <string>

// A server on this machine for one test. Each connection has its own thread, on which requests are answered.
class HttpServer {
public:
    struct Request {
        std::string Method, Target, Body, Authorization;
        int Connection;  // counted from 1
    };
    struct Answer {
        unsigned Status = 200;  // 0: the connection is closed without an answer
        std::string Body = "";
    };
    using Respond = std::function<Answer(const Request&)>;

    explicit HttpServer(const Respond& respond);
    ~HttpServer();
    std::string Address() const;

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};
