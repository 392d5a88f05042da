#pragma once
#include "engine/core/container.hpp"
#include "engine/records/date_time.hpp"

namespace engine {
class Application;
}
class KingdomData;
class TimeSyncService;

// Adds up how long the player has played. It counts in every frame, so that the save at a pause has all of it.
class SessionTimeLogger : public engine::Hooks {
public:
    SessionTimeLogger(KingdomData& kingdom, const TimeSyncService& clock, engine::Application& application);

private:
    void Tick(float) override;

    engine::DateTime& _sessionStart;  // in UTC
    double& _playSeconds;
    const TimeSyncService& _clock;
    std::optional<double> _secondsBeforeSession;  // none between two sessions
    engine::Subscription _pauses;
};
