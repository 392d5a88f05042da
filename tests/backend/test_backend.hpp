#pragma once
#include <deque>
#include "engine/platform/local_achievements.hpp"

#include "backend/accounts/backend_user.hpp"
#include "backend/save/remote_save_load_service.hpp"
#include "backend/setup.hpp"
#include "backend/time_sync_service.hpp"
#include "engine/core/application.hpp"
#include "engine/core/world.hpp"
#include "engine/design/design.hpp"
#include "engine/net/http.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/platform/local_game_services.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/quillop_config.hpp"
#include "foundation/restart.hpp"
#include "foundation/setup.hpp"
#include "scratch.hpp"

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

    std::string Asked() {  // requests since the last call: "GET /time, PUT /user/create?locale=de"
        std::string all;
        for (; _told < Sent.size(); ++_told) all += (all.empty() ? "" : ", ") + line(Sent[_told]);
        return all;
    }

    engine::PendingAnswer Send(engine::HttpRequest request,
                               engine::DeferredCallback<engine::HttpAnswer> whenDone) override {
        std::deque<Reply>& replies = Replies[line(request).substr(0, line(request).find('?'))];
        const Reply reply = replies.empty() ? Reply{"", 0} : replies.front();
        if (replies.size() > 1) replies.pop_front();
        const auto answer = std::make_shared<engine::HttpAnswer>();
        answer->Body = reply.Body;
        answer->Status = reply.Status;
        if (reply.Status == 0) answer->Result = engine::HttpAnswer::NetworkError;
        if (reply.Status >= 400) answer->Result = engine::HttpAnswer::HttpError;
        Sent.push_back(std::move(request));
        return _underway.emplace_back(answer, whenDone).first;
    }
    bool Wait(const engine::PendingAnswer& answer, double) override {
        return std::const_pointer_cast<engine::HttpAnswer>(answer)->IsDone = true;
    }

private:
    static std::string line(const engine::HttpRequest& request) {
        return request.Method + ' ' + request.Address.substr(request.Address.find('/', 8));
    }
    void EarlyTick(float) override {
        for (const auto& [answer, whenDone] : std::exchange(_underway, {})) {
            answer->IsDone = true;
            whenDone(*answer);
        }
    }

    std::vector<std::pair<std::shared_ptr<engine::HttpAnswer>, engine::Callback<engine::HttpAnswer>>> _underway;
    std::size_t _told = 0;
};

struct RestartsAskedFor : IRestartService {
    void RestartApp() override { OnRestart(); }
    engine::Event<> OnRestart;
};

// Binds all services up to the backend except for network and restart. Devices whose folders have the same parent share
// one cloud.
inline void BindUpToBackend(engine::Container& context, const std::filesystem::path& device) {
    context.Instance(engine::Files(device));
    context.Instance(engine::Secrets(device.parent_path() / "keys"));
    context.Instance(engine::CloudFolder{device.parent_path() / "cloud"});
    context.Instance(QuillopConfig());
    context.Single<engine::LocalAchievementList>();
    context.Single<engine::LocalGameServices, engine::GameServices>();
    context.Single<engine::Preferences>();
    context.Single<engine::DeviceInfo>();
    foundation::Bind(context);
    backend::Bind(context);
}

// A game with its services up to the backend, a scripted server, and whatever else a test binds.
class BareBackend {
public:
    explicit BareBackend(const engine::Bindings& more = {}, const std::filesystem::path& device = {})
        : World(Design, [&](engine::Container& context) {
              foundation::Register(Design);
              context.Single<ScriptedHttp, engine::HttpClient>();
              context.Single<RestartsAskedFor, IRestartService>();
              BindUpToBackend(context, device.empty() ? _folder / "device" : device);
              if (more) more(context);
          }) {
        Get<RequestHandler>().InitializeServer("http://127.0.0.1", 3000);
    }

    template <class T> T& Get() { return World.Root().Context().Get<T>(); }
    void Pass(double seconds) { World.Step(seconds); }  // one frame; the game clock moves, too
    // Enough frames for a few requests in a row; the clocks stand still.
    void Settle() {
        for (int frame = 0; frame < 12; ++frame) World.Step(0);
    }

private:
    Scratch _folder;

public:
    engine::Design Design;
    engine::World World;
    ScriptedHttp& Server = Get<ScriptedHttp>();
    TimeSyncService& Clock = Get<TimeSyncService>();
    RemoteSaveLoadService& Saves = Get<RemoteSaveLoadService>();
};

// A BareBackend that has started: "player" is logged in with an empty save game, and it is noon on 1 May 2030.
//     TestBackend game(economy::Bind);
//     game.Get<TownService>().Build(town);
//     game.Pass(3600);
//     game.Clock.SetServerTime(engine::DateTime(2030, 5, 2));
class TestBackend : public BareBackend {
public:
    explicit TestBackend(const engine::Bindings& more = {})
        : BareBackend([&](engine::Container& context) {
              context.Get<BackendUserService>().SaveUserCredentials({"player", "123456"}, "first-token");
              context.Get<RemoteSaveLoadService>().Initialize({});
              context.Get<TimeSyncService>().SetServerTime(engine::DateTime(2030, 5, 1, 12));
              if (more) more(context);
          }) {
        Server.Replies["POST /savegame"] = {{}};
    }

    void AnswerWithLastSave() {  // from now on, to whoever loads the save game
        const std::string& save = Server.Sent.back().Body.value();
        Server.Replies["GET /savegame"] = {{R"({"success":true,"id":"player",)" + save.substr(1)}};
    }
};
