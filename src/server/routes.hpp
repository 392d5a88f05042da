#pragma once
#include <functional>
#include <limits>

#include "engine/records/records.hpp"
#include "listener.hpp"

namespace server {

class Tokens;

// Why a request is not carried out. Whatever it had changed by then is undone.
struct Refusal : std::runtime_error {
    explicit Refusal(const std::string& reason, unsigned status = 400) : std::runtime_error(reason), Status(status) {}
    unsigned Status;
};

// Named values from outside. Each is checked as it is taken; one that does not fit refuses the request.
class Fields {
public:
    static constexpr std::size_t Short = 256, Address = 2048;  // bytes

    explicit Fields(engine::Json object);
    static Fields FromJson(std::string_view text);
    static Fields FromForm(std::string_view text);  // a=1&b=2

    bool Has(std::string_view name) const;  // null counts as missing
    const engine::Json& Any(std::string_view name) const;
    Fields Within(std::string_view name) const { return Fields(Any(name)); }
    std::string Text(std::string_view name, std::size_t longest = Short) const;  // empty if it is missing
    std::string Name(std::string_view name) const;                               // a short text that must be there
    std::string Line(std::string_view name, std::size_t longest = Short) const;  // a text without control characters
    double Number(std::string_view name) const;
    int Count(std::string_view name, int max = std::numeric_limits<int>::max()) const;  // from 0 on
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
    std::vector<std::string> Blanks;  // what the path has where its route has a *
    Fields Query;
    std::string UserId;  // of the caller, unless anybody may call

    Fields Body() const { return Fields::FromJson(Sent.Body); }
    Fields Form() const { return Fields::FromForm(Sent.Body); }
};

enum class Access { Anybody, Player, Administrator };

// Which handler answers which request, and which rights it needs.
class Routes {
public:
    using Handler = std::function<Answer(const Call&)>;

    explicit Routes(const Tokens& tokens) : _tokens(tokens) {}

    // "GET /savegame". A * at the end of a step stands for the rest of this step.
    void Add(std::string route, Access access, Handler handler);
    template <class T, class Method> void Add(std::string route, Access access, T* service, Method method) {
        Add(std::move(route), access, std::bind_front(method, service));
    }

    Answer Respond(const Request& request) const;
    void Admit(const Request& head, std::size_t bodyBytes) const;  // refuses a large body before it is read

private:
    struct Route {
        std::string Pattern;
        Access Needs;
        Handler Respond;
    };

    std::pair<const Route&, std::vector<std::string>> find(const Request& request) const;  // with its blanks
    std::string callerOf(const Request& request, Access needs) const;

    const Tokens& _tokens;
    std::vector<Route> _routes;
};

std::vector<std::string> Split(std::string_view text, char separator);
bool IsSameSecret(std::string_view one, std::string_view other);  // in a time that tells nothing about either

}
