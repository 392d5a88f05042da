#pragma once
// How a call travels to the game's server and its answer comes back.
#include "engine/records/records.hpp"
#include "request.hpp"

namespace engine {
class HttpClient;
struct HttpAnswer;
}

// One parameter in the query of an address.
struct Parameter {
    Parameter(const char* name, const std::string& value);
    Parameter(const char* name, double value);  // written in plain digits, whatever the device's language
    Parameter(const char* name, int value) : Parameter(name, double(value)) {}
    std::string Text;
};
std::string Query(const std::string& path, std::initializer_list<Parameter> parameters);

enum class RequestType { Get, Post, Delete, Put };
// A log-in works without a token, but sends the last one if there is one: it lets the owner in even while the server
// blocks log-ins because somebody guesses the PIN. It is a cookie, because another server could refuse a token in the
// Authorization header that has run out, and proxies write headers that they do not know into their logs.
enum class Access { Player, Anybody, LogIn };

struct Call {
    RequestType Type;
    std::string Path;
    std::optional<std::string> Body = {};
    Access For = Access::Player;
    // The stored value that the call reads or replaces; calls about the same one keep their order.
    std::string Document = {};
    std::function<bool(const engine::Json&)> IsAnsweredBy = {};  // if it returns false, the request fails
    // The server carries out a call that changes something only once for each id. If there is none, the call gets one.
    std::string Id = {};
};
std::string MethodAndPath(const Call& call);  // "GET /time"

// Sends calls to one server over HTTP.
class Transport {
public:
    explicit Transport(engine::HttpClient& http) : _http(http) {}

    std::string Address;  // address of the server; empty until it is known

    // An empty token sends the call without one.
    std::shared_ptr<const engine::HttpAnswer> Send(const Call& call, const std::string& token, double timeoutSeconds,
                                                   engine::DeferredCallback<engine::HttpAnswer> whenDone) const;

    // Fills the answer of an OutcomeWith. It throws a JsonError or returns false if the answer cannot be used.
    using Reader = bool (*)(const engine::Json&, Outcome&);
    // Leaves either the call's answer or its failure in the outcome.
    static void Read(const Call& call, const engine::HttpAnswer& answer, Reader reader, Outcome& outcome);

private:
    engine::HttpClient& _http;
};
