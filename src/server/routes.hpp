#pragma once
#include <functional>
#include <limits>

#include "engine/records/records.hpp"
#include "listener.hpp"

namespace server {

class IdempotencyStore;
class Tokens;

// The reason why a request is refused. Everything that the request has changed is undone.
struct Refusal : std::runtime_error {
    explicit Refusal(const std::string& reason, unsigned status = 400) : std::runtime_error(reason), Status(status) {}
    unsigned Status;
};

// Named values of a request. Each one is checked when it is read. One that does not fit throws a Refusal.
class Fields {
public:
    static constexpr std::size_t Short = 256, Address = 2048;  // bytes

    explicit Fields(engine::Json object);
    static Fields FromJson(std::string_view text);
    static Fields FromForm(std::string_view text);  // a=1&b=2

    bool Has(std::string_view name) const;  // false if the value is null
    const engine::Json& Any(std::string_view name) const;
    Fields Within(std::string_view name) const { return Fields(Any(name)); }
    std::string Text(std::string_view name, std::size_t longest = Short) const;  // empty if it is missing
    std::string Name(std::string_view name) const;  // a short text; throws if it is missing
    std::string Line(std::string_view name, std::size_t longest = Short) const;  // a text without control characters
    double Number(std::string_view name) const;
    int Count(std::string_view name, int max = std::numeric_limits<int>::max()) const;  // 0 or more
    int PageSize(std::string_view name) const { return std::min(Count(name), 1000); }

private:
    engine::Json _object;
};

// An answer of the game's backend: return Reply().With("token", token).With("pin", pin);
class Reply {
public:
    explicit Reply(bool success = true);

    template <class T> Reply& With(std::string_view name, const T& value) {
        _writer.Name(name);
        engine::RecordText<T>::Put(_writer, value);
        return *this;
    }
    Reply& WithJson(std::string_view name, std::string_view json);
    operator Answer();

private:
    engine::JsonWriter _writer{engine::JsonForm::Plain};
};

struct Call {
    const Request& Sent;
    std::vector<std::string> Blanks;  // the parts of the path that stand for each * of the route
    Fields Query;
    std::string UserId;  // id of the caller; empty if the route is open to anybody

    Fields Body() const { return Fields::FromJson(Sent.Body); }
    Fields Form() const { return Fields::FromForm(Sent.Body); }
};

enum class Access { Anybody, Player, Administrator };

// The handlers of all requests, and the rights that each one needs.
class Routes {
public:
    using Handler = std::function<Answer(const Call&)>;

    Routes(const Tokens& tokens, IdempotencyStore& answers) : _tokens(tokens), _answers(answers) {}

    // A route is written like "GET /savegame". A * at the end of a step stands for the rest of this step.
    void Add(std::string route, Access access, Handler handler);
    template <class T, class Method> void Add(std::string route, Access access, T* service, Method method) {
        Add(std::move(route), access, std::bind_front(method, service));
    }

    Answer Respond(const Request& request) const;
    Admission Admit(const Request& head) const;  // throws a Refusal if no body can change that

private:
    struct Route {
        std::string Pattern;
        Access Needs;
        Handler Respond;
    };

    std::pair<const Route&, std::vector<std::string>> find(const Request& request) const;  // the route, and its Blanks
    std::string callerOf(const Request& request, Access needs) const;

    const Tokens& _tokens;
    IdempotencyStore& _answers;
    std::vector<Route> _routes;
};

// Shortens a player's name to the length for which the game has room.
std::string NameToShow(std::string_view name);
// Like Json::Parse, but refuses a text with very many values, which would take long. A save game has about 30 values.
engine::Json ParseShort(std::string_view text);
std::vector<std::string> Split(std::string_view text, char separator);
// Takes equally long for all texts, so that nobody can guess a secret by the time.
bool IsSameSecret(std::string_view one, std::string_view other);

}
