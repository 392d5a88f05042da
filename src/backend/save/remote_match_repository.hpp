#pragma once
#include "backend/endpoints/save_game_service.hpp"

struct MatchDeviceProgressData {
    std::string MatchId, OpponentId;
    std::int64_t MatchstartTimestamp = -1;  // 100-nanosecond ticks in UTC
    DESCRIBE(MatchDeviceProgressData, (MatchId, OpponentId, MatchstartTimestamp))
};

struct MatchProgressData {
    static constexpr auto TypeName = "SFL.Data.MatchProgressData";
    static constexpr auto Version = "MatchProgressData_v1";

    std::map<std::string, MatchDeviceProgressData> RunningMatches;  // by the id of the device
    DESCRIBE(MatchProgressData, (RunningMatches))
};

// Stores on the server which fights are running, so that a player who leaves a fight loses it.
class RemoteMatchRepository : public engine::Object {
public:
    explicit RemoteMatchRepository(SaveGameService& server) : _server(server) {}

    using Stored = Request<GetSaveGameResponse<MatchProgressData>>;
    Stored LoadFromBackend();
    bool IsLoaded() const { return _isLoaded; }
    MatchProgressData& Data();
    void SaveToBackendSync(RequestHandler::Waiting waiting);  // saves nothing before the first successful load

private:
    void onLoaded(const GetSaveGameResponse<MatchProgressData>& answer);

    SaveGameService& _server;
    MatchProgressData _data;
    bool _isLoaded = false;
};
