#pragma once
#include <map>

#include "engine/core/container.hpp"
#include "transport.hpp"

class BackendUser;
class JWTUtil;

// Sends all requests to the game's server. If the player's token is missing or has expired, it logs in and repeats the
// request once.
class RequestHandler : public engine::Object, public engine::Hooks {
public:
    RequestHandler(engine::HttpClient& http, JWTUtil& tokens, const BackendUser& user);

    void InitializeServer(const std::string& url, int port);  // a negative port is left out of the address
    bool IsInitialized() const { return !Address().empty(); }
    const std::string& Address() const { return _transport.Address; }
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
    using Reader = Transport::Reader;

    template <class T> static bool readInto(const engine::Json& json, Outcome& outcome) {
        T& answer = static_cast<OutcomeWith<T>&>(outcome).Answer;
        // Throws if a value does not fit its member.
        engine::RecordText<T>::Take(json, engine::JsonForm::Plain, answer);
        return answer.IsUsable();
    }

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
    Transport _transport;
    std::map<std::string, std::string> _newestBodies;  // the body that was sent last for each Call::Document
    std::vector<std::shared_ptr<Outcome>> _refused;
};
