#pragma once
#include "engine/core/container.hpp"
#include "engine/records/date_time.hpp"

namespace engine {
class Application;
}
class KingdomData;
class TimeSyncService;

// Counts how long the player has played. It updates the sum in every frame, so that the save at a pause is up to date.
class SessionTimeLogger : public engine::Hooks {
public:
    SessionTimeLogger(KingdomData& kingdom, const TimeSyncService& clock, engine::Application& application);

private:
    void Tick(float) override;

    engine::DateTime& _sessionStart;  // in UTC
    double& _playSeconds;
    const TimeSyncService& _clock;
    std::optional<double> _secondsBeforeSession;  // play time before the current session; empty between two sessions
    engine::Subscription _pauses;
};
