#pragma once
#include "endpoints/time_backend.hpp"

namespace engine {
class DeviceInfo;
class World;
}
struct QuillopConfig;

struct ConnectivityChangedEventArgs {
    bool IsConnected, IsServerReachable;
};

// Watches whether the device has a network, and whether the game's server answers. While it does not, the player cannot
// go on. So it is then asked again soon, and after growing pauses, as all players wait for it at the same time.
class Connection : public engine::Object, public engine::Hooks {
public:
    static constexpr double CheckInterval = 1, CheckServerInterval = 60, FirstRetryPause = 5;  // seconds

    Connection(TimeBackend& time, const RequestHandler& requests, const QuillopConfig& publisher,
               const engine::DeviceInfo& device, engine::World& world);

    bool IsConnected() const;
    bool IsServerReachable() const { return _isServerReachable; }  // true until a probe fails
    engine::Event<ConnectivityChangedEventArgs> OnConnectivityChange;

    // Nothing is checked before these two methods are called. The first check always raises OnConnectivityChange.
    void StartInternetConnectionChecks() { _nextCheck = _time.Real + CheckInterval; }
    void StartServerReachableChecks() { _nextProbe = _time.Real + CheckServerInterval; }
    // Asks the server at once, but at most once per CheckServerInterval. A server that does not answer is asked again
    // after FirstRetryPause, and then after pauses that double up to that interval.
    void CheckReachability();

private:
    void Tick(float seconds) override;
    Request<GetTimeResponse> probe();
    void onAnswer();
    void onFailure() { _isServerReachable = false; }
    void checkForChange();

    TimeBackend& _timeBackend;
    const RequestHandler& _requests;
    const QuillopConfig& _publisher;
    const engine::DeviceInfo& _device;
    const engine::Time& _time;
    bool _isServerReachable = true;
    std::optional<std::pair<bool, bool>> _told;
    std::optional<double> _nextCheck, _nextProbe;  // seconds of real time; empty before the checks are started
    double _lastForcedProbe = -CheckServerInterval, _retryPause = 0;
};
