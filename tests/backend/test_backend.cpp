/*
 * Builds a client world whose HTTP client answers from a script, so backend code runs without a
 * network. Send picks the reply at once but keeps the callback for the next EarlyTick, as if the
 * answer had travelled. BareBackend binds the services; TestBackend adds a known player, an empty
 * save game and a fixed time.
 */
#include "test_backend.hpp"

#include "backend/accounts/backend_user.hpp"
#include "backend/request_handler.hpp"
#include "backend/setup.hpp"
#include "engine/core/application.hpp"
#include "engine/design/design.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/platform/local_achievements.hpp"
#include "engine/platform/local_game_services.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/quillop_config.hpp"
#include "foundation/setup.hpp"

namespace {

std::string lineOf(const engine::HttpRequest& request) {
    return request.Method + ' ' + request.Address.substr(request.Address.find('/', 8));
}

}

// Sent keeps everything; only _told moves on.
std::string ScriptedHttp::Asked() {
    std::string all;
    for (; _told < Sent.size(); ++_told) all += (all.empty() ? "" : ", ") + lineOf(Sent[_told]);
    return all;
}

// The last reply stays and repeats, and a request without a script is lost. The reply is copied
// because pop_front destroys the original.
engine::PendingAnswer ScriptedHttp::Send(engine::HttpRequest request,
                                         engine::DeferredCallback<engine::HttpAnswer> whenDone) {
    std::deque<Reply>& replies = Replies[lineOf(request).substr(0, lineOf(request).find('?'))];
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

// Ends the wait at once, whatever the time limit. The callback still follows in EarlyTick.
bool ScriptedHttp::Wait(const engine::PendingAnswer& answer, double) {
    return std::const_pointer_cast<engine::HttpAnswer>(answer)->IsDone = true;
}

void ScriptedHttp::EarlyTick(float) {
    // The list is emptied first, because a callback may send again. Such a request is answered one
    // tick later.
    for (const auto& [answer, whenDone] : std::exchange(_underway, {})) {
        answer->IsDone = true;
        whenDone(*answer);
    }
}

void BindUpToBackend(engine::Container& context, const std::filesystem::path& device) {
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

struct BareBackend::OwnDesign {
    engine::Design Data;
};

// World binds during its own construction, so _design must exist before it. The extra bindings
// come last and can use the services bound before.
BareBackend::BareBackend(const engine::Bindings& more, const std::filesystem::path& device)
    : _design(std::make_unique<OwnDesign>()), Design(_design->Data), World(Design, [&](engine::Container& context) {
          foundation::Register(Design);
          context.Single<ScriptedHttp, engine::HttpClient>();
          context.Single<RestartsAskedFor, IRestartService>();
          BindUpToBackend(context, device.empty() ? _folder / "device" : device);
          if (more) more(context);
      }) {
    Get<RequestHandler>().InitializeServer("http://127.0.0.1", 3000);
}

// Defined here, where OwnDesign is complete, as the unique_ptr needs.
BareBackend::~BareBackend() = default;

void BareBackend::AddDesign(const std::string& text, const std::string& file) { Design.Add(text, file); }

// Each request takes a frame, so twelve let a chain of them finish without time passing.
void BareBackend::Settle() {
    for (int frame = 0; frame < 12; ++frame) World.Step(0);
}

TestBackend::TestBackend(const engine::Bindings& more)
    : BareBackend([&](engine::Container& context) {
          // The id is the one that the scripted answers carry by default.
          context.Get<BackendUserService>().SaveUserCredentials({"player", "123456"}, "first-token");
          context.Get<RemoteSaveLoadService>().Initialize({});
          context.Get<TimeSyncService>().SetServerTime(engine::DateTime(2030, 5, 1, 12));
          if (more) more(context);
      }) {
    Server.Replies["POST /savegame"] = {{}};
}

void TestBackend::AnswerWithLastSave() {
    // The last request must be a save. Its opening brace is cut off and replaced by the head of an
    // answer, and the key and saveGame are reused.
    const std::string& save = Server.Sent.back().Body.value();
    Server.Replies["GET /savegame"] = {{R"({"success":true,"id":"player",)" + save.substr(1)}};
}
