#include "http.hpp"

#include <curl/curl.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <poll.h>

#include <algorithm>
#include <atomic>

#include "address.hpp"
#include "engine/core/application.hpp"
#include "tcp.hpp"

namespace engine {

using Clock = std::chrono::steady_clock;
using Headers = std::unique_ptr<curl_slist, void (*)(curl_slist*)>;

// Time from the start of a request after which a network error is reported at the earliest. So a caller that retries at
// once does not keep the game busy.
static constexpr std::chrono::milliseconds shortestFailure(500);

struct HttpClient::Transfer {
    const HttpRequest Request;
    const Callback<HttpAnswer> WhenDone;
    const std::shared_ptr<HttpAnswer> Answer = std::make_shared<HttpAnswer>();  // used on the game's thread only
    std::atomic<float> Progress = 0;
    std::atomic<bool> IsAborted = false;
    std::atomic<bool> IsOver = false;

    // Used on the worker's thread only, until IsOver is set.
    HttpAnswer Received = {};
    CURL* Easy = nullptr;
    Headers SentHeaders{nullptr, &curl_slist_free_all};
    bool WasSent = false;
    char Problem[CURL_ERROR_SIZE] = "";
    Clock::time_point Began = Clock::now(), ReportedFrom = {};
};

bool HasNetworkTo(const std::string& address) {
    ifaddrs* first = nullptr;
    if (Address(address).IsOnThisMachine()) return true;
    if (getifaddrs(&first)) return false;
    const std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> held(first, &freeifaddrs);
    for (const ifaddrs* each = first; each; each = each->ifa_next) {
        const int family = each->ifa_addr ? each->ifa_addr->sa_family : AF_UNSPEC;
        const bool isUp = (each->ifa_flags & (IFF_UP | IFF_RUNNING | IFF_LOOPBACK)) == (IFF_UP | IFF_RUNNING);
        if (isUp && (family == AF_INET || family == AF_INET6)) return true;
    }
    return false;
}

// The thread that sends requests and receives answers.
class HttpClient::Worker {
public:
    Worker() : _thread([this] { run(); }) {}
    ~Worker() {
        _isEnding = true;
        curl_multi_wakeup(_multi);
        _thread.join();
        for (const auto& transfer : _travelling) drop(*transfer);
        curl_multi_cleanup(_multi);
    }

    void Add(std::shared_ptr<Transfer> transfer) {
        {
            const std::lock_guard lock(_mutex);
            _new.push_back(std::move(transfer));
        }
        curl_multi_wakeup(_multi);
    }

    void Abort(Transfer& transfer) {
        transfer.IsAborted = true;
        curl_multi_wakeup(_multi);
    }

    bool Wait(const Transfer& transfer, double seconds) {
        std::unique_lock lock(_mutex);
        return _change.wait_for(lock, std::chrono::duration<double>(seconds), [&] { return transfer.IsOver.load(); });
    }

    Transfers TakeOver() {  // the ended requests that may be reported now, in the order in which they ended
        const std::lock_guard lock(_mutex);
        const auto isDue = [now = Clock::now()](const auto& transfer) { return transfer->ReportedFrom <= now; };
        const auto others = std::ranges::stable_partition(_over, isDue);
        Transfers due(_over.begin(), others.begin());
        _over.erase(_over.begin(), others.begin());
        return due;
    }

private:
    void run() {
        while (!_isEnding) {
            {
                const std::lock_guard lock(_mutex);
                _travelling.insert(_travelling.end(), _new.begin(), _new.end());
                _new.clear();
            }
            for (const auto& transfer : Transfers(_travelling)) {
                if (transfer->IsAborted) end(transfer, CURLE_ABORTED_BY_CALLBACK);
                else if (!transfer->Easy && isFirstOfQueue(transfer)) start(transfer);
            }
            int count = 0;
            curl_multi_perform(_multi, &count);
            while (const CURLMsg* message = curl_multi_info_read(_multi, &count))
                if (message->msg == CURLMSG_DONE) end(find(message->easy_handle), message->data.result);
            curl_multi_poll(_multi, nullptr, 0, 1000, nullptr);
        }
    }

    std::shared_ptr<Transfer> find(CURL* easy) {
        return *std::ranges::find(_travelling, easy, [](const auto& transfer) { return transfer->Easy; });
    }

    bool isFirstOfQueue(const std::shared_ptr<Transfer>& transfer) const {
        const std::string& queue = transfer->Request.Queue;
        const auto isOfQueue = [&](const auto& other) { return other->Request.Queue == queue; };
        return queue.empty() || *std::ranges::find_if(_travelling, isOfQueue) == transfer;
    }

    void start(const std::shared_ptr<Transfer>& transfer) {
        const HttpRequest& request = transfer->Request;
        const bool isLocal = Address(request.Address).IsOnThisMachine();
        CURL* const easy = transfer->Easy = curl_easy_init();
        const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(easy, option, value); };

        set(CURLOPT_URL, request.Address.c_str());
        set(CURLOPT_PROTOCOLS_STR, isLocal ? "http,https" : "https");
        if (isLocal) set(CURLOPT_NOPROXY, "*");
        set(CURLOPT_REDIR_PROTOCOLS_STR, "https");
        set(CURLOPT_FOLLOWLOCATION, long(request.Method == "GET"));
        set(CURLOPT_MAXREDIRS, 5L);
        set(CURLOPT_TIMEOUT_MS, long(request.Seconds * 1000));
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_QUICK_EXIT, 1L);  // or the closed game waits until the look-up of a name ends
        set(CURLOPT_SOCKOPTFUNCTION, &onConnecting);
        set(CURLOPT_ACCEPT_ENCODING, "");
        set(CURLOPT_ERRORBUFFER, transfer->Problem);
        set(CURLOPT_NOPROGRESS, 0L);
        set(CURLOPT_XFERINFOFUNCTION, &onProgress);
        set(CURLOPT_XFERINFODATA, transfer.get());
        set(CURLOPT_PREREQFUNCTION, &onSending);
        set(CURLOPT_PREREQDATA, transfer.get());
        set(CURLOPT_WRITEFUNCTION, &onBytes);
        set(CURLOPT_WRITEDATA, transfer.get());

        const bool needsBody = request.Method == "POST" || request.Method == "PUT";
        if (request.Body || needsBody) {
            set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.Body ? request.Body->size() : 0));
            set(CURLOPT_POSTFIELDS, request.Body ? request.Body->c_str() : "");
        }
        set(CURLOPT_CUSTOMREQUEST, request.Method.c_str());
        const auto add = [&](const std::string& header) {
            transfer->SentHeaders.reset(curl_slist_append(transfer->SentHeaders.release(), header.c_str()));
            return std::ranges::none_of(header, [](unsigned char letter) { return letter < ' '; });
        };
        bool isSound = add("Expect:");  // sends the body at once, without asking the server whether it may come
        for (const auto& [name, value] : request.Headers) isSound &= add(name + ": " + value);
        set(CURLOPT_HTTPHEADER, transfer->SentHeaders.get());

        curl_multi_add_handle(_multi, easy);
        if (!isSound) end(transfer, CURLE_BAD_FUNCTION_ARGUMENT);
    }

    void drop(Transfer& transfer) {
        if (!transfer.Easy) return;
        curl_multi_remove_handle(_multi, transfer.Easy);
        curl_easy_cleanup(std::exchange(transfer.Easy, nullptr));
    }

    void end(const std::shared_ptr<Transfer>& transfer, CURLcode code) {
        HttpAnswer& answer = transfer->Received;
        if (code != CURLE_OK) {
            answer = {};
            answer.Result = HttpAnswer::NetworkError;
            answer.Problem = *transfer->Problem ? transfer->Problem : curl_easy_strerror(code);
            if (!transfer->IsAborted) transfer->ReportedFrom = transfer->Began + shortestFailure;
        } else {
            curl_easy_getinfo(transfer->Easy, CURLINFO_RESPONSE_CODE, &answer.Status);
            if (answer.Status >= 400) answer.Result = HttpAnswer::HttpError;
            if (answer.Status >= 400) answer.Problem = "HTTP status " + std::to_string(answer.Status);
        }
        drop(*transfer);
        std::erase(_travelling, transfer);
        curl_multi_wakeup(_multi);  // the next request of the same queue may start

        const std::lock_guard lock(_mutex);
        transfer->IsOver = true;
        _over.push_back(transfer);
        _change.notify_all();
    }

    // Over HTTP/2, a request that takes too long does not end the connection, and the next one gets it again.
    static int onConnecting(void*, curl_socket_t socket, curlsocktype) {
        LimitSilence(socket);
        return CURL_SOCKOPT_OK;
    }
    // If a connection breaks that was used before, curl sends the request again by itself. This may only happen to a
    // GET, as the server may have carried out the request the first time. It cannot if it had closed the connection
    // before. Older versions of curl notice that by themselves, newer ones not within a second after the last request.
    static int onSending(void* data, char*, char*, int, int) {
        Transfer& transfer = *static_cast<Transfer*>(data);
        if (transfer.WasSent && transfer.Request.Method != "GET") return CURL_PREREQFUNC_ABORT;
        transfer.WasSent = !isClosedByServer(transfer.Easy);
        return CURL_PREREQFUNC_OK;
    }
    static bool isClosedByServer(CURL* easy) {
        pollfd connection{CURL_SOCKET_BAD, POLLRDHUP, 0};  // without a socket, poll finds nothing
        curl_easy_getinfo(easy, CURLINFO_ACTIVESOCKET, &connection.fd);
        return poll(&connection, 1, 0) > 0;
    }
    static int onProgress(void* data, curl_off_t, curl_off_t, curl_off_t whole, curl_off_t sent) {
        if (whole) static_cast<Transfer*>(data)->Progress = float(sent) / float(whole);
        return 0;
    }
    static std::size_t onBytes(const char* bytes, std::size_t, std::size_t count, void* data) {
        Transfer& transfer = *static_cast<Transfer*>(data);
        std::string& body = transfer.Received.Body;
        if (body.size() + count > transfer.Request.MaxBytes) return 0;  // curl then ends the request with an error
        body.append(bytes, count);
        return count;
    }

    static CURLM* openCurl() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        return curl_multi_init();
    }

    CURLM* const _multi = openCurl();
    std::atomic<bool> _isEnding = false;
    Transfers _travelling;  // used on this thread only, in the order of Send

    std::mutex _mutex;
    std::condition_variable _change;
    Transfers _new, _over;
    std::thread _thread;
};

HttpClient::HttpClient(const Application& application) : _application(application) {}
HttpClient::~HttpClient() = default;

PendingAnswer HttpClient::Send(HttpRequest request, DeferredCallback<HttpAnswer> whenDone) {
    const auto transfer = std::make_shared<Transfer>(std::move(request), std::move(whenDone));
    if (!_worker) _worker = std::make_unique<Worker>();
    _underway.push_back(transfer);
    _worker->Add(transfer);
    return transfer->Answer;
}

void HttpClient::Abort(const PendingAnswer& answer) {
    for (const auto& transfer : _underway)
        if (transfer->Answer == answer) _worker->Abort(*transfer);
}

// Copies the request's progress, or its result at the end, into the answer that the game sees.
static void update(auto& transfer, bool isOver) {
    HttpAnswer& answer = *transfer.Answer;
    if (answer.IsDone) return;
    if (isOver) answer = std::move(transfer.Received);
    answer.Progress = transfer.Progress;
    answer.IsDone = isOver;
}

bool HttpClient::Wait(const PendingAnswer& answer, double seconds) {
    for (const auto& transfer : _underway)
        if (transfer->Answer == answer)
            update(*transfer, _worker->Wait(*transfer, std::min(seconds, _application.SecondsLeftToQuit())));
    return answer->IsDone;
}

void HttpClient::EarlyTick(float) {
    if (!IsBusy()) return;
    for (const auto& transfer : _underway) update(*transfer, false);
    for (const auto& transfer : _worker->TakeOver()) {
        update(*transfer, true);
        std::erase(_underway, transfer);
        Guard(typeid(*this), [&] { transfer->WhenDone(*transfer->Answer); });
    }
}

}
