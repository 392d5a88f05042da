#include "remote_match_repository.hpp"

#include "engine/records/record_members.hpp"

using namespace engine;

static constexpr auto key = "MatchProgress";

void RemoteMatchRepository::LoadFromBackend(Callback<> whenDone) {
    const auto take = [self = Ref(this), whenDone](const MatchProgressData& data) {
        if (!self) return;
        self->_data = data;
        self->_isLoaded = true;
        whenDone();
    };
    _server.LoadGame<MatchProgressData>(key).Then(
        [take](const auto& answer) { take(answer.saveGame.value_or(MatchProgressData())); },
        [take](const RequestError&) {
            LogError("Error getting match progress data. Resetting.");
            take({});
        });
}

MatchProgressData& RemoteMatchRepository::Data() {
    if (!_isLoaded) LogError("Requesting RemoteMatchData before it is loaded. Timing Issue?");
    return _data;
}

void RemoteMatchRepository::SaveToBackendSync(RequestHandler::Waiting waiting) {
    _server.SaveGameSync(key, _data, waiting);
}
