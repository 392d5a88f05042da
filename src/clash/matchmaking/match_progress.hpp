#pragma once
#include <deque>

#include "backend/save/remote_match_repository.hpp"
#include "engine/core/container.hpp"

class AsyncProcessor;
class DeviceIdHandler;
class TimeSyncService;

namespace SFL::Data {

// Notes on the server which match this device is playing, so that a fight that is never finished counts as lost. The
// player's devices share the record: each operation reads it first, and waits for the one before it.
class MatchProgressHandler : public engine::Object, public engine::Hooks {
public:
    MatchProgressHandler(RemoteMatchRepository& repository, DeviceIdHandler& device, const TimeSyncService& clock,
                         AsyncProcessor& processor)
        : _repository(repository), _device(device), _clock(clock), _processor(processor) {}

    void StartMatch(const std::string& matchId, const std::string& opponentId);
    void FinishMatch(const std::string& matchId);  // leaves the entry of a later match alone

    engine::Event<MatchDeviceProgressData> OnAbandonedMatch;  // found at the start of the game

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
    std::deque<Operation> _operations;  // the first one is under way
};

}
