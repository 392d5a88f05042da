/*
 * Carries each call to its end in an Exchange, which start refuses, sends at once or puts behind a
 * login. When an answer is there, advance picks the next step by the exchange's stage: a 401 to a
 * player's first attempt leads to logIn, a login's answer to repeat, and other answers to finish.
 * InitializeServer must come first, because calls without an address are refused. Refused outcomes
 * wait in _refused until EarlyTick ends them.
 */
#include "request_handler.hpp"

#include <thread>

#include "accounts/backend_user.hpp"
#include "accounts/token_store.hpp"
#include "endpoints/auth_backend.hpp"
#include "engine/net/http.hpp"
#include "engine/records/ciphers.hpp"
#include "foundation/text_tools.hpp"

using namespace engine;

static constexpr double timeout = 5, sendAndForgetTimeout = 2;  // seconds
static constexpr auto noToken = "User not Authenticated, create UserToken by calling LoginUser-method";

// Awaited is set only while an answer is outstanding. Stage moves from First over LoggingIn to
// Repeated and never back, so one call causes at most one login.
struct RequestHandler::Exchange {
    Call Asked;
    double Seconds;
    std::shared_ptr<Outcome> Result = std::make_shared<Outcome>();
    Reader Read = [](const Json& answer, Outcome&) { return answer.Find("success")->Text == "true"; };
    enum { First, LoggingIn, Repeated } Stage = First;
    PendingAnswer Awaited = {};
};

// What a log may tell of a body or an answer. Those about accounts may contain a token or a PIN.
static std::string loggedPart(const Call& call, const std::string& text) {
    constexpr std::size_t maxLogged = 200;
    const bool isAboutAccounts = call.Path.starts_with("/user/") || call.Path.starts_with("/admin/");
    return isAboutAccounts ? "" : text.substr(0, maxLogged);
}

static void logBody(const std::string& what, const Call& call) {
    if (const std::string body = loggedPart(call, call.Body.value_or("")); !body.empty()) LogInfo(what + body);
}

static void finish(Outcome& outcome) {
    // Set before the event is raised, so that a Then called by a receiver runs at once instead of
    // joining an event that is already being raised.
    outcome.IsDone = true;
    outcome.OnDone();
}

RequestHandler::RequestHandler(HttpClient& http, JWTUtil& tokens, const BackendUser& user)
    : _http(http), _tokens(tokens), _user(user), _transport(http) {}

void RequestHandler::InitializeServer(const std::string& url, int port) {
    LogInfo(Format("{0} - Server Url {1} Port {2}", ShortNameOf(typeid(*this)), url, port));
    // Port 8080 appends ":8080", and -1 appends nothing. An empty url stays empty with any port,
    // as ":8080" alone would make IsInitialized true.
    _transport.Address = url.empty() || port < 0 ? url : url + ':' + std::to_string(port);
}

const std::string& RequestHandler::UserId() const { return _user.UserId(); }

void RequestHandler::begin(Call call, std::shared_ptr<Outcome> outcome, Reader reader) {
    if (call.Type == RequestType::Put) LogInfo("Executing Put Call " + UserId());
    logBody("ValidateWithServer ", call);
    start(std::make_shared<Exchange>(Exchange{std::move(call), timeout, std::move(outcome), reader}));
}

bool RequestHandler::SendAndForget(Call call, Waiting waiting, DeferredCallback<> onFailure) {
    using Clock = std::chrono::steady_clock;
    const std::string address = Address() + call.Path;
    logBody("ValidateWithServer (send and forget) ", call);
    LogInfo("Sending web request " + address);
    const auto exchange = std::make_shared<Exchange>(Exchange{std::move(call), sendAndForgetTimeout});
    // Holds the outcome by reference: the outcome owns this event, so a shared pointer in the
    // callback could keep both alive.
    exchange->Result->OnDone.Add([&outcome = *exchange->Result, address, onFailure] {
        if (outcome.Failure) onFailure();
        else LogInfo(Format("Finished sending request. url {0} | uploadProgress {1} | method {2}", address, 1, "Post"));
    });
    start(exchange);
    // The two seconds cover the whole exchange: if a login takes 1.5 of them, the repeated call
    // has 0.5 left.
    const auto secondsLeft = [began = Clock::now()] {
        return sendAndForgetTimeout - std::chrono::duration<double>(Clock::now() - began).count();
    };
    if (waiting == Waiting::No) return false;
    // One pass may not be enough, as advance may put a login or a repeated call into Awaited. A
    // refused call never sets it, skips the loop and returns false.
    while (exchange->Awaited) {
        LogInfo(Format("Awaiting operation | Progress {0}", exchange->Awaited->Progress));
        if (!_http.Wait(exchange->Awaited, secondsLeft())) break;
        advance(exchange);
    }
    return exchange->Result->IsDone && !exchange->Result->Failure;
}

void RequestHandler::start(const Underway& exchange) {
    Call& call = exchange->Asked;
    // The id stays in the exchange, so the repeat after a login carries the same one as the first
    // attempt.
    if (call.Type != RequestType::Get && call.Id.empty()) call.Id = RandomText(16);
    if (!IsInitialized()) {
        const auto hashOf = [](const auto& value) {
            return std::to_string(std::hash<std::decay_t<decltype(value)>>()(value));
        };
        return refuse(exchange->Result,
                      {.message = Format("getServiceUrl | url is not set! | Initialized {0} | Thread {1} | ID {2}",
                                         "False", hashOf(std::this_thread::get_id()), hashOf(this)),
                       .errorType = RequestError::InternalError});
    }
    // Noted before the login is decided on, so that a save still waiting for its login counts as
    // the newest, too.
    if (call.Body && !call.Document.empty()) _newestBodies[call.Document] = *call.Body;
    if (call.For == Access::Player && !_tokens.IsUserTokenAvailable()) logIn(exchange, noToken);
    else send(exchange, call);
}

void RequestHandler::send(const Underway& exchange, const Call& call) {
    logBody("Data JSON ", call);
    // Read anew for each send, so that the repeated call gets the token that repeat has just
    // stored.
    const std::string token = call.For == Access::Anybody ? "" : _tokens.GetUserToken();
    const auto whenDone = [self = Ref(this), exchange](const HttpAnswer&) {
        if (self) self->advance(exchange);  // a restart destroys this handler, but not the HTTP client
    };
    exchange->Awaited = _transport.Send(call, token, exchange->Seconds, whenDone);
}

void RequestHandler::logIn(const Underway& exchange, const std::string& problem) {
    LogInfo("Call failed, not authenticated. " + problem);
    exchange->Stage = Exchange::LoggingIn;
    Call login = LoginCall({_user.UserId(), _user.CurrentPin()});
    login.Document = exchange->Asked.Document;  // it takes its turn among the calls about that document
    send(exchange, login);
}

// Does nothing if the answer is handled already: SendAndForget may have waited for it.
void RequestHandler::advance(const Underway& exchange) {
    if (!exchange->Awaited || !exchange->Awaited->IsDone) return;
    // Emptied first, so that further down Awaited is set only if repeat has sent the call again.
    const PendingAnswer answer = std::exchange(exchange->Awaited, nullptr);
    const Call& call = exchange->Asked;
    if (exchange->Stage == Exchange::First && call.For == Access::Player && answer->Status == 401)
        return logIn(exchange, answer->Problem);

    Outcome& outcome = *exchange->Result;
    if (exchange->Stage == Exchange::LoggingIn) repeat(exchange, *answer);
    else Transport::Read(call, *answer, exchange->Read, outcome);
    if (exchange->Awaited) return;
    if (outcome.Failure) logFailure(*exchange);
    else LogInfo("Success : " + loggedPart(call, answer->Body));
    finish(outcome);
}

void RequestHandler::logFailure(const Exchange& exchange) {
    const Call& call = exchange.Asked;
    const RequestError& error = *exchange.Result->Failure;
    // After a failed login the body is the login's answer, but loggedPart would judge it by the
    // path of the original call. So it is left out.
    const bool hasLogin = exchange.Stage == Exchange::LoggingIn;
    LogWarning("Error : " + MethodAndPath(call) + ' ' + error.message +
               "\nbody:" + (hasLogin ? "" : loggedPart(call, error.body)));
}

void RequestHandler::repeat(const Underway& exchange, const HttpAnswer& answer) {
    OutcomeWith<LoginResponse> login;
    Transport::Read(LoginCall({}), answer, &readInto<LoginResponse>, login);
    // A login answered with success false becomes a 401 of type HTTPError, for which IsRefusal
    // returns true.
    if (!login.Failure && !login.Answer.success) login.Failure = {noToken, "", 401};
    if ((exchange->Result->Failure = login.Failure)) return;

    LogInfo("Authentication succeeded.");
    _tokens.SaveUserToken(login.Answer.token);
    Call& call = exchange->Asked;
    // A newer save may have been sent meanwhile, and must not be replaced by the older one.
    if (call.Body && !call.Document.empty()) call.Body = _newestBodies[call.Document];
    exchange->Stage = Exchange::Repeated;
    send(exchange, call);
}

void RequestHandler::refuse(std::shared_ptr<Outcome> outcome, RequestError error) {
    LogError(error.message);
    outcome->Failure = std::move(error);
    _refused.push_back(std::move(outcome));
}

void RequestHandler::EarlyTick(float) {
    // The list is emptied first, so a callback that makes another refused request adds to a new
    // list, which the next tick ends.
    for (const auto& outcome : std::exchange(_refused, {})) finish(*outcome);
}
