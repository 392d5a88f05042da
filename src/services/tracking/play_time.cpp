#include "play_time.hpp"

#include "backend/time_sync_service.hpp"
#include "economy/kingdom_data.hpp"
#include "engine/core/application.hpp"
#include "engine/records/record_members.hpp"

SessionTimeLogger::SessionTimeLogger(KingdomData& kingdom, const TimeSyncService& clock,
                                     engine::Application& application)
    : _sessionStart(kingdom.UserData.Member<engine::DateTime>("DateTimeOfSessionStart")),
      _playSeconds(kingdom.UserData.Member<double>("ActivePlayTimeInSeconds")),
      _clock(clock),
      _pauses(application.OnPaused.Subscribe([this](bool) { _secondsBeforeSession.reset(); })) {}

void SessionTimeLogger::Tick(float) {
    if (!_secondsBeforeSession) {
        // Waits until the clock is corrected, because the correction would count as play time.
        if (_clock.IsSyncing) return;
        _secondsBeforeSession = _playSeconds;
        _sessionStart = _clock.UtcNow();
    }
    _playSeconds = std::max(_playSeconds, *_secondsBeforeSession + (_clock.UtcNow() - _sessionStart).TotalSeconds());
}
