#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/event.hpp"
#include "engine/core/routine.hpp"

// Why a request has no usable answer.
struct RequestError {
    enum ErrorType { HTTPError, NetworkError, InternalError };

    std::string message;
    std::string body = "";
    long responsCode = 0;  // the HTTP status; 0 without one
    ErrorType errorType = HTTPError;

    // Whether the server has understood the request and refuses it. After any other failure a new attempt may succeed.
    bool IsRefusal() const { return errorType == HTTPError && (responsCode == 401 || responsCode == 0); }
};

// The base of all answers of the server. An answer that is useless without certain members checks them in IsUsable.
struct BaseResponse {
    bool success = false;

    bool IsUsable() const { return true; }
    DESCRIBE(BaseResponse, (success))
};

// The result of a request, once it is done.
struct Outcome : engine::Operation {
    std::optional<RequestError> Failure;
    mutable engine::Event<> OnDone;
};
template <class T> struct OutcomeWith : Outcome {
    T Answer;
};

// A request to the server. It ends exactly once and in a later frame, whether somebody waits for it or not:
//     _matches->FindMatch().Then({this, &Search::onFound}, {this, &Search::onFailed});
// or, in a routine,
//     const auto match = _matches->FindMatch();
//     co_await match;
//     if (!match->Failure) show(match->Answer.opponent);
// A receiver that can be destroyed before the answer arrives must derive from engine::Object.
template <class T> class Request : public std::shared_ptr<const OutcomeWith<T>> {
public:
    using std::shared_ptr<const OutcomeWith<T>>::shared_ptr;

    Request Then(engine::DeferredCallback<T> onAnswer, engine::DeferredCallback<RequestError> onError = {}) const {
        const auto finish = [&outcome = **this, onAnswer, onError] {
            if (outcome.Failure) onError(*outcome.Failure);
            else onAnswer(outcome.Answer);
        };
        if ((*this)->IsDone) finish();
        else (*this)->OnDone.Add(finish);
        return *this;
    }
};
