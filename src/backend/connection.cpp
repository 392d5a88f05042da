#include "connection.hpp"

#include "engine/core/assign.hpp"
#include "engine/core/world.hpp"
#include "engine/platform/device_info.hpp"
#include "foundation/quillop_config.hpp"

using namespace engine;

Connection::Connection(TimeBackend& time, const RequestHandler& requests, const QuillopConfig& publisher,
                       const DeviceInfo& device, World& world)
    : _timeBackend(time), _requests(requests), _publisher(publisher), _device(device), _time(world.Clock()) {}

// The address of the game's server is in the configuration. Until that is loaded, the content service is checked.
bool Connection::IsConnected() const {
    return _device.HasNetworkTo(_requests.IsInitialized() ? _requests.Address() : _publisher.contentUrl);
}

void Connection::CheckReachability() {
    const double pause = _isServerReachable ? CheckServerInterval : _retryPause;
    if (_time.Real < _lastForcedProbe + pause) return checkForChange();
    _lastForcedProbe = _time.Real;
    if (!_isServerReachable) _retryPause = std::clamp(2 * _retryPause, FirstRetryPause, CheckServerInterval);
    probe()->OnDone.Add({this, &Connection::checkForChange});
}

void Connection::Tick(float) {
    if (_nextProbe && _time.Real >= *_nextProbe) {
        StartServerReachableChecks();
        probe();
    }
    if (_nextCheck && _time.Real >= *_nextCheck) {
        StartInternetConnectionChecks();
        // Also asked before its absence is told: the last answer may have failed because there was no network.
        if (IsConnected() && !_isServerReachable) CheckReachability();
        else checkForChange();
    }
}

Request<GetTimeResponse> Connection::probe() {
    return _timeBackend.GetTime().Then({this, &Connection::onAnswer}, {this, &Connection::onFailure});
}

void Connection::onAnswer() {
    _isServerReachable = true;
    _retryPause = 0;
}

void Connection::checkForChange() {
    const std::pair now(IsConnected(), _isServerReachable);
    if (engine::Assign(_told, now)) OnConnectivityChange({now.first, now.second});
}
