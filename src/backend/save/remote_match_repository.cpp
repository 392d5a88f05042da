#include "remote_match_repository.hpp"

#include "engine/records/record_members.hpp"

using namespace engine;

static constexpr auto key = "MatchProgress";

RemoteMatchRepository::Stored RemoteMatchRepository::LoadFromBackend() {
    LogInfo("RemoteMatchRepository: LoadFromBackend - Start");
    _isLoaded = false;
    return _server.LoadGame<MatchProgressData>(key).Then(
        {this, &RemoteMatchRepository::onLoaded}, [](const RequestError& error) {
            LogInfo("RemoteMatchRepository: LoadFromBackend - Error");
            LogError("Error getting match progress data: " + error.message);
        });
}

void RemoteMatchRepository::onLoaded(const GetSaveGameResponse<MatchProgressData>& answer) {
    LogInfo("RemoteMatchRepository: LoadFromBackend - Success");
    _data = answer.saveGame.value_or(MatchProgressData());
    _isLoaded = true;
}

MatchProgressData& RemoteMatchRepository::Data() {
    if (!_isLoaded) LogError("Requesting RemoteMatchData before it is loaded. Timing Issue?");
    return _data;
}

void RemoteMatchRepository::SaveToBackendSync(RequestHandler::Waiting waiting) {
    LogInfo("RemoteMatchRepository: SaveToBackendSync");
    if (_isLoaded) _server.SaveGameSync(key, _data, waiting);
}
