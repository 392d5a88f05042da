#pragma once
#include <map>

#include "engine/core/container.hpp"
#include "engine/records/records.hpp"
#include "request.hpp"

namespace engine {
class HttpClient;
struct HttpAnswer;
}
class BackendUser;
class JWTUtil;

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
// blocks log-ins because somebody guesses the PIN.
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

// Sends all requests to the game's server. If the player's token is missing or has expired, it logs in and repeats the
// request once.
class RequestHandler : public engine::Object, public engine::Hooks {
public:
    RequestHandler(engine::HttpClient& http, JWTUtil& tokens, const BackendUser& user);

    void InitializeServer(const std::string& url, int port);  // a negative port is left out of the address
    bool IsInitialized() const { return !_address.empty(); }
    const std::string& Address() const { return _address; }
    const std::string& UserId() const;  // the user whose requests these are

    template <class T> Request<T> Execute(Call call) {
        const auto outcome = std::make_shared<OutcomeWith<T>>();
        begin(std::move(call), outcome, &readInto<T>);
        return outcome;
    }

    // Returns a request that fails without being sent.
    template <class T> Request<T> Refuse(RequestError error) {
        const auto outcome = std::make_shared<OutcomeWith<T>>();
        refuse(outcome, std::move(error));
        return outcome;
    }

    // With UntilSent it waits for at most two seconds, and returns true if the call has arrived. Otherwise it returns
    // false, and onFailure may be called later.
    enum class Waiting { No, UntilSent };
    bool SendAndForget(Call call, Waiting waiting, engine::DeferredCallback<> onFailure = {});

private:
    struct Exchange;
    using Underway = std::shared_ptr<Exchange>;
    using Reader = bool (*)(const engine::Json&, Outcome&);

    template <class T> static bool readInto(const engine::Json& json, Outcome& outcome) {
        T& answer = static_cast<OutcomeWith<T>&>(outcome).Answer;
        // Throws if a value does not fit its member.
        engine::RecordText<T>::Take(json, engine::JsonForm::Plain, answer);
        return answer.IsUsable();
    }
    static void read(const Call& call, const engine::HttpAnswer& answer, Reader reader, Outcome& outcome);

    void EarlyTick(float seconds) override;
    void begin(Call call, std::shared_ptr<Outcome> outcome, Reader reader);
    void start(const Underway& exchange);
    void send(const Underway& exchange, const Call& call);
    void logIn(const Underway& exchange, const std::string& problem);
    static void logFailure(const Exchange& exchange);
    void advance(const Underway& exchange);
    void repeat(const Underway& exchange, const engine::HttpAnswer& login);
    void refuse(std::shared_ptr<Outcome> outcome, RequestError error);

    engine::HttpClient& _http;
    JWTUtil& _tokens;
    const BackendUser& _user;
    std::string _address;
    std::map<std::string, std::string> _newestBodies;  // by Call::Document
    std::vector<std::shared_ptr<Outcome>> _refused;
};
