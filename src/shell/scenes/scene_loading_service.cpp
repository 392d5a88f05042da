/*
 * Runs scene changes, overlays and back steps one after another. Requests become routines in
 * _tasks, and a single worker, started by the first of them, awaits each in turn and clears the
 * loading flags after it. A change waits until the cover has stopped moving, unloads LoadedScenes
 * and then loads; an overlay only loads, and leaves a NavigationStack entry that goBack later
 * unloads. Other code can follow this through the shared loading data and the broadcast messages.
 * After AppRestart the service takes no more requests.
 */
#include "scene_loading_service.hpp"

#include "engine/core/scenes.hpp"
#include "engine/core/verbose.hpp"
#include "engine/ui/show_hide.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/views/back_actions.hpp"

using namespace engine;

// If a listener fails, the loading must go on; otherwise the loading screen would stay for ever.
static void notify(const auto& news) { Guard(typeid(SceneLoadingService), news); }

// _loading and _loaded refer to what the repositories' Data() returns, so that data must outlive
// the service.
SceneLoadingService::SceneLoadingService(Scenes& scenes, AsyncProcessor& processor, MessagingService& messages,
                                         BackActionService& backActions, LoadingSceneDataRepository& loading,
                                         LoadedScenesDataRepository& loaded)
    : _scenes(scenes),
      _processor(processor),
      _messages(messages),
      _backActions(backActions),
      _loading(loading.Data()),
      _loaded(loaded.Data()),
      _restarts(messages.Subscribe(GeneralEvents::AppRestart, {this, &SceneLoadingService::giveUp})) {}

void SceneLoadingService::ChangeScenes(SceneLoadingOperations operations) { enqueue(change(std::move(operations))); }
void SceneLoadingService::LoadScenes(SceneLoadingOperations operations) { enqueue(overlay(std::move(operations))); }

SceneLoadingOperations SceneLoadingService::CreateLoadingOperations(const Names& scenes) {
    SceneLoadingOperations operations;
    for (const std::string& scene : scenes) operations.push_back({scene});
    return operations;
}

void SceneLoadingService::enqueue(Routine task) {
    if (_isRestarting) return;
    _tasks.push_back(std::move(task));
    // A task stays at the front until it has ended, so a size of 1 means that no worker was
    // running; with 2 or more, the present worker will reach the new task.
    if (_tasks.size() == 1) _working = _processor.Start(work());
}

Routine SceneLoadingService::work() {
    for (; !_tasks.empty(); _tasks.pop_front()) {
        co_await _tasks.front();
        // Clears both flags whatever the task was: change and overlay set one each and leave the
        // reset to the worker.
        notify([&] {
            _loading.AdditionalSceneLoading = false;
            _loading.ChangingScene = false;
        });
    }
}

Routine SceneLoadingService::change(SceneLoadingOperations operations) {
    notify([&] {
        _loading.LoadingProgress = 0;
        _loading.ChangingScene = true;
    });
    notify([&] { _messages.Broadcast(GeneralEvents::SceneLoadingStarted, operations); });
    while (_loading.Cover && _loading.Cover->IsMoving()) co_await NextFrame();
    _scenes.ReleaseUnused();
    // unload takes its list by value, because it erases names from LoadedScenes while it walks
    // through them.
    Routine unloading = unload(_loaded.LoadedScenes);
    co_await unloading;
    Routine loading = load(operations);
    co_await loading;
}

Routine SceneLoadingService::overlay(SceneLoadingOperations operations) {
    notify([&] { _loading.AdditionalSceneLoading = true; });
    notify([&] { _messages.Broadcast(GeneralEvents::SceneLoadingStarted, operations); });
    Routine loading = load(operations);
    co_await loading;
    // Scenes that failed to load are listed as well; unload passes over those that are not loaded.
    Names& scenes = _loaded.NavigationStack.emplace_back();
    for (const SceneLoadingOperation& operation : operations) scenes.push_back(operation.SceneName);
    _backActions.AddBackAction({this, &SceneLoadingService::goBack});
}

Routine SceneLoadingService::load(SceneLoadingOperations operations) {
    for (std::size_t done = 0; done < operations.size(); ++done) {
        const SceneLoadingOperation& operation = operations[done];
        const Pending loading = _scenes.Load(operation.SceneName, operation.ContextAction);
        while (!loading->IsDone) {
            co_await NextFrame();
            // With two scenes, the second at a Progress of 0.5 gives (1 + 0.5) / 2 = 0.75.
            notify([&] { _loading.LoadingProgress = (done + loading->Progress) / operations.size(); });
        }
        if (loading->Error) continue;  // the engine has logged the error
        LogStage("scene " + operation.SceneName);
        (operation.IsBaseScene ? _loaded.LoadedBaseScenes : _loaded.LoadedScenes).push_back(operation.SceneName);
        notify([&] { _messages.Broadcast(GeneralEvents::SceneLoaded, operation.SceneName); });
    }
}

Routine SceneLoadingService::unload(Names scenes) {
    for (const std::string& scene : scenes) {
        if (_scenes.IsLoaded(scene)) {  // a scene may have been destroyed together with the scene that contains it
            const Pending unloading = _scenes.Unload(scene);
            while (!unloading->IsDone) co_await NextFrame();
        }
        // A name that is no longer listed, say after a change of scenes, brings no second
        // SceneUnloaded.
        if (std::erase(_loaded.LoadedScenes, scene))
            notify([&] { _messages.Broadcast(GeneralEvents::SceneUnloaded, scene); });
    }
}

void SceneLoadingService::goBack() {
    if (_loaded.NavigationStack.empty()) return;
    // The names are copied into the routine here, before pop_back destroys the entry.
    Routine unloading = unload(_loaded.NavigationStack.back());
    _loaded.NavigationStack.pop_back();
    enqueue(std::move(unloading));
}

// Stops loading at a restart, so that no scene of this run appears in the next one.
void SceneLoadingService::giveUp() {
    _isRestarting = true;
    _working.Stop();
}
