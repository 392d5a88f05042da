#pragma once
#include <deque>

#include "backend/save/remote_save_load_service.hpp"
#include "backend/time_sync_service.hpp"
#include "engine/core/world.hpp"
#include "engine/net/http.hpp"
#include "foundation/restart.hpp"
#include "scratch.hpp"

namespace engine {
class Design;
}

// Replaces network and server: answers in the next frame with the reply that the test has set.
class ScriptedHttp : public engine::HttpClient {
public:
    using HttpClient::HttpClient;
    struct Reply {
        std::string Body = R"({"success":true})";
        long Status = 200;  // 0: no answer arrives
    };

    // The replies to requests like "GET /time", which are named without their query. The last reply is repeated; a
    // request without a reply gets no answer.
    std::map<std::string, std::deque<Reply>> Replies;
    std::vector<engine::HttpRequest> Sent;

    std::string Asked();  // requests since the last call: "GET /time, PUT /user/create?locale=de"
    engine::PendingAnswer Send(engine::HttpRequest request,
                               engine::DeferredCallback<engine::HttpAnswer> whenDone) override;
    bool Wait(const engine::PendingAnswer& answer, double) override;

private:
    void EarlyTick(float) override;

    std::vector<std::pair<std::shared_ptr<engine::HttpAnswer>, engine::Callback<engine::HttpAnswer>>> _underway;
    std::size_t _told = 0;
};

struct RestartsAskedFor : IRestartService {
    void RestartApp() override { OnRestart(); }
    engine::Event<> OnRestart;
};

// Binds all services up to the backend except for network and restart. Devices whose folders have the same parent share
// one cloud.
void BindUpToBackend(engine::Container& context, const std::filesystem::path& device);

// A game with its services up to the backend, a scripted server, and whatever else a test binds.
class BareBackend {
public:
    explicit BareBackend(const engine::Bindings& more = {}, const std::filesystem::path& device = {});
    ~BareBackend();

    template <class T> T& Get() { return World.Root().Context().Get<T>(); }
    // Adds entries to the design data, in place of those that the file of this name had before.
    void AddDesign(const std::string& text, const std::string& file);
    void Pass(double seconds) { World.Step(seconds); }  // one frame; the game clock moves, too
    void Settle();  // enough frames for a few requests in a row; the clocks stand still

private:
    const Scratch _folder;
    struct OwnDesign;  // spares this header the large one of the design data
    const std::unique_ptr<OwnDesign> _design;

public:
    engine::Design& Design;
    engine::World World;
    ScriptedHttp& Server = Get<ScriptedHttp>();
    TimeSyncService& Clock = Get<TimeSyncService>();
    RemoteSaveLoadService& Saves = Get<RemoteSaveLoadService>();
};

// A BareBackend that has started: "player" is logged in with an empty save game, and it is noon on 1 May 2030.
//     TestBackend game(backend::save::Bind);
//     game.Pass(3600);
//     game.Clock.SetServerTime(engine::DateTime(2030, 5, 2));
class TestBackend : public BareBackend {
public:
    explicit TestBackend(const engine::Bindings& more = {});
    void AnswerWithLastSave();  // from now on, to whoever loads the save game
};
