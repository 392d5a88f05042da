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

// Stands in for network and server: answers in the next frame what the test has told it to.
class ScriptedHttp : public engine::HttpClient {
public:
    using HttpClient::HttpClient;
    struct Reply {
        std::string Body = R"({"success":true})";
        long Status = 200;  // 0: no answer comes
    };

    // For requests like "GET /time", whatever their query. The last reply is repeated; without any, no answer comes.
    std::map<std::string, std::deque<Reply>> Replies;
    std::vector<engine::HttpRequest> Sent;

    std::string Asked() {  // since the last call: "GET /time, PUT /user/create?locale=de"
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

// All but network and restart. Devices whose folders lie side by side share one cloud.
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

// A game up to its backend, on the way to a scripted server, with whatever else a test binds.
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
    void Pass(double seconds) { World.Step(seconds); }  // in one frame, also on the game clock
    void Settle() {                                     // enough frames for a few requests in a row, and no time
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

// The same once it has started: "player" is logged in, his save game is loaded and empty, it is noon on 1 May 2030.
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
