/*
 * Turns a Call into an HTTP request and the HTTP answer into an Outcome. Send adds the address,
 * the token and the headers, and hands the request to the HTTP client. Read later sorts the answer
 * into a network or HTTP failure, an error reported by the server, an unusable answer or a result
 * filled in by the reader.
 */
#include "transport.hpp"

#include <charconv>

#include "engine/net/http.hpp"
#include "engine/records/encoding.hpp"
#include "metajson.hpp"

using namespace engine;

// Both tables are indexed by RequestType and must keep its order.
static constexpr const char* methods[] = {"GET", "POST", "DELETE", "PUT"};
static constexpr const char* typeNames[] = {"Get", "Post", "Delete", "Put"};

Parameter::Parameter(const char* name, const std::string& value) : Text(name + ('=' + EscapeForUrl(value))) {}

Parameter::Parameter(const char* name, double value) : Text(std::string(name) + '=') {
    // Without an exponent, a double can need more than 300 characters, for example 309 digits for
    // the largest one. The buffer holds the longest, so the result of to_chars needs no check.
    char digits[400];
    Text.append(digits, std::to_chars(std::begin(digits), std::end(digits), value, std::chars_format::fixed).ptr);
}

std::string Query(const std::string& path, std::initializer_list<Parameter> parameters) {
    std::string address = path;
    // The first parameter is recognised by its address: "/ranks" with from=0 and to=9 becomes
    // "/ranks?from=0&to=9".
    for (const Parameter& each : parameters) address += (&each == parameters.begin() ? '?' : '&') + each.Text;
    return address;
}

std::string MethodAndPath(const Call& call) { return methods[int(call.Type)] + (' ' + call.Path); }

PendingAnswer Transport::Send(const Call& call, const std::string& token, double timeoutSeconds,
                              DeferredCallback<HttpAnswer> whenDone) const {
    HttpRequest request{Address + call.Path, methods[int(call.Type)], call.Body};
    LogInfo("Send to: " + request.Address + '|' + typeNames[int(call.Type)]);
    request.Seconds = timeoutSeconds;
    request.Queue = call.Document;
    if (!call.Id.empty()) request.Headers.emplace_back("Idempotency-Key", call.Id);
    // A POST or PUT without a body sends its method's name as the body, without a JSON content
    // type.
    if (call.Body) request.Headers.emplace_back("Content-Type", "application/json");
    else if (call.Type == RequestType::Post || call.Type == RequestType::Put) request.Body = request.Method;
    if (!token.empty() && call.For == Access::LogIn) request.Headers.emplace_back("Cookie", "lastToken=" + token);
    else if (!token.empty()) request.Headers.emplace_back("Authorization", "Bearer " + token);
    return _http.Send(std::move(request), std::move(whenDone));
}

void Transport::Read(const Call& call, const HttpAnswer& answer, Reader reader, Outcome& outcome) {
    // Whatever is neither a success nor an HTTP error counts as a network error.
    if (answer.Result != HttpAnswer::Success) {
        const auto type = answer.Result == HttpAnswer::HttpError ? RequestError::HTTPError : RequestError::NetworkError;
        outcome.Failure = {answer.Problem, answer.Body, answer.Status, type};
        return;
    }
    try {
        const Json json = Json::Parse(MetajsonImplementation::FromWire(answer.Body));
        const Json *const success = json.Find("success"), *const error = json.Find("error");
        // Only a real JSON boolean is accepted; the string "false" is refused.
        if (!success || success->Kind != Json::Boolean) throw JsonError("it does not say whether it is a success");
        if (success->Text == "false" && error) outcome.Failure = {error->Text};
        else if (call.IsAnsweredBy && !call.IsAnsweredBy(json)) throw JsonError("it answers something else");
        else if (!reader(json, outcome)) throw JsonError("it lacks what was asked for");
    } catch (const JsonError& error) {
        // Catches the errors thrown above as well as those of the parser and the reader.
        outcome.Failure = {.message = std::string("The answer cannot be used: ") + error.what(),
                           .errorType = RequestError::InternalError};
    }
}
