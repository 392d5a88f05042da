#pragma once
#include <deque>

#include "backend/save/remote_match_repository.hpp"
#include "engine/core/container.hpp"

class AsyncProcessor;
class DeviceIdHandler;
class TimeSyncService;

namespace SFL::Data {

// Stores on the server which match this device is playing. If the match is never finished, it counts as lost. All
// devices of the player share the record, so each operation reads it first. Operations run one after the other.
class MatchProgressHandler : public engine::Object, public engine::Hooks {
public:
    MatchProgressHandler(RemoteMatchRepository& repository, DeviceIdHandler& device, const TimeSyncService& clock,
                         AsyncProcessor& processor)
        : _repository(repository), _device(device), _clock(clock), _processor(processor) {}

    void StartMatch(const std::string& matchId, const std::string& opponentId);
    void FinishMatch(const std::string& matchId);  // does nothing if a later match has started

    // Raised at the start of the game, for a match that was not finished.
    engine::Event<MatchDeviceProgressData> OnAbandonedMatch;

private:
    using Operation = std::function<void(MatchProgressData&)>;
    void Initialize() override;
    void checkMatchProgress(const MatchProgressData& progress);
    void enqueue(Operation operation);
    engine::Routine work();

    RemoteMatchRepository& _repository;
    DeviceIdHandler& _device;
    const TimeSyncService& _clock;
    AsyncProcessor& _processor;
    std::deque<Operation> _operations;  // the first one is running
};

}
