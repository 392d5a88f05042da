#pragma once
#include <condition_variable>
#include <mutex>
#include <thread>

#include "engine/core/container.hpp"
#include "engine/core/routine.hpp"

namespace engine {

class Application;

struct HttpRequest {
    std::string Address;  // https; on this machine also http
    std::string Method = "GET";
    std::optional<std::string> Body = {};
    std::vector<std::pair<std::string, std::string>> Headers = {};
    double Seconds = 20;  // time limit for the whole exchange
    std::size_t MaxBytes = 16 << 20;
    std::string Queue = {};  // requests of the same queue reach the server one after the other
};

// The result of a request. Progress is the share that was sent.
struct HttpAnswer : Operation {
    enum Results { Success, HttpError, NetworkError };

    Results Result = Success;
    long Status = 0;  // 400 and above is an HttpError; 0 if no answer came
    std::string Problem;
    std::string Body;
};
using PendingAnswer = std::shared_ptr<const HttpAnswer>;

// Sends requests while the game goes on. Each one ends in a later frame, with one call of its callback:
//     _http->Send({address}, {this, &News::onNews});
// or, in a routine,
//     auto news = _http->Send({address});
//     co_await news;
class HttpClient : public Hooks {
public:
    explicit HttpClient(const Application& application);
    ~HttpClient() override;

    virtual PendingAnswer Send(HttpRequest request, DeferredCallback<HttpAnswer> whenDone = {});
    void Abort(const PendingAnswer& answer);  // ends the request as a network error
    // Stops the game until the answer is there or the time is over. It also works while the game closes.
    virtual bool Wait(const PendingAnswer& answer, double seconds);
    bool IsBusy() const { return !_underway.empty(); }

private:
    struct Transfer;
    class Worker;
    using Transfers = std::vector<std::shared_ptr<Transfer>>;

    void EarlyTick(float seconds) override;
    // Ticks before everything else, so that no request is answered in the frame that sends it.
    int Order() const override { return -1'000'000; }

    const Application& _application;
    Transfers _underway;
    std::unique_ptr<Worker> _worker;
};

// Whether the device has a network that may lead to the address. Nothing is sent.
bool HasNetworkTo(const std::string& address);

}
