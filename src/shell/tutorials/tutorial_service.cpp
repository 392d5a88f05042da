/*
 * Decides which tutorial step is shown and when it is solved. When the game starts, initTutorials
 * creates the steps; from then on Tick moves them from Inactive through Listening to Due, and
 * shows one due step at a time. Conditions only set flags, which the next Tick evaluates. Solving
 * a step stores the progress, grants the reward and makes the step Inactive again, which lets its
 * successor start. The components at the end supply the place for the views and read or reset the
 * same progress.
 */
#include "tutorial_service.hpp"

#include "engine/ui/canvas.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/messaging_service.hpp"
#include "setup.hpp"
#include "shell/conditions/celebrations.hpp"
#include "shell/scenes/scene_data.hpp"
#include "tutorial_view.hpp"

// Only remembers that the condition was fulfilled, as this can happen in the middle of a rule. The next tick handles
// it.
static engine::Subscription note(Condition& condition, bool& hasHeld) {
    // The flag stays set even if the condition ceases to hold. It is captured by reference, so the
    // step must stay at its address while the subscription lasts.
    return condition.Watch([&] { hasHeld = hasHeld || condition.ConditionFulfilled(); });
}

static bool mayBeSeen(const TutorialTemplate& step) { return !step.While || step.While->ConditionFulfilled(); }

TutorialService::TutorialService(TutorialsDataRepository& repository, ConditionsData& conditions,
                                 MessagingService& messages, LoadingSceneDataRepository& loading,
                                 const ConfigService& config, const TutorialOptions& options,
                                 TutorialRewardSignal& reward, const Celebrations& celebrations)
    : _repository(repository),
      _conditions(conditions),
      _messages(messages),
      _loading(loading),
      _config(config),
      _options(options),
      _reward(reward),
      _celebrations(celebrations),
      _starting(messages.Subscribe(GeneralEvents::GameStarted, {this, &TutorialService::initTutorials})) {}

void TutorialService::SolveTutorial(TutorialData& data) {
    Step* step = stepOf(&data);
    // A step that is already solved must not grant its reward again.
    if (!step || data.Solved) return;
    // Set before Solved, so that whoever watches Solved already finds the right last step.
    _repository.Data().LastSolvedTutorial = step->Data;
    data.Solved = true;
    deactivate(*step);
    if (const RewardConfig* reward = _config.TutorialsReward(data.TemplateID)) _reward(*reward);
    _messages.Broadcast(TutorialEvents::TutorialStepFinished, data);
}

// Grants no rewards and broadcasts nothing, unlike SolveTutorial.
void TutorialService::SolveTutorials() {
    for (Step& step : _steps) {
        step.Data->Solved = true;
        deactivate(step);
    }
}

void TutorialService::RequestKeyTutorialDisplay() {
    Step* step = stepOf(_repository.Data().CurrentKeyTutorial->get());
    if (!step) throw std::logic_error("There is no current key tutorial");
    // The request is dropped while another step is shown. It bypasses the queue, so a step that
    // was closed before can be shown again.
    if (!_shown) show(*step, false);
}

void TutorialService::initTutorials() {
    // A second run would add all the steps again.
    _starting.End();
    for (const auto& tutorial : _conditions.At<TutorialTemplates>("TutorialTemplates").Tutorials) {
        // Starts anew with each tutorial, so the steps of different tutorials do not wait for each
        // other. The pointers into _steps must stay valid while steps are added.
        const Step* former = nullptr;
        for (const auto& [id, step] : tutorial->Steps)
            former = &_steps.emplace_back(_repository.Data().FindOrCreate(id), step, former);
    }
    // The stored task may come from an earlier version of the game.
    auto& task = _repository.Data().CurrentKeyTutorial;
    if (!stepOf(task->get())) task = nullptr;
    if (_options.AreSkipped) SolveTutorials();
}

void TutorialService::Tick(float seconds) {
    // While a scene is loading, nothing advances and no waiting time accumulates.
    if (_loading.Data().IsLoading()) return hide();
    for (Step& step : _steps) advance(step);

    if (_shown && (!_view || _view->IsClosed())) {
        // A step whose view has closed leaves the queue but keeps listening for Solve, so it can
        // still be solved later.
        std::erase(_due, _shown);
        std::exchange(_shown, nullptr)->Stage = Stage::Closed;
    }
    // Only hides the view. The step stays in the queue and returns when While holds again.
    if (_shown && !_isShownAnywhere && !mayBeSeen(_shown->Template)) hide();
    if (!_shown) showNext(seconds);
}

void TutorialService::advance(Step& step) {
    const TutorialTemplate& design = step.Template;
    // The stages are separate ifs, so a step without Invoke goes from Inactive to Due within one
    // tick.
    if (step.Stage == Stage::Inactive) {
        if (step.Data->Solved || (step.Former && !step.Former->Data->Solved)) return;
        step.Stage = Stage::Listening;
        step.IsInvoked = !design.Invoke;
        if (design.Invoke) step.Listening = note(*design.Invoke, step.IsInvoked);
    }
    if (step.Stage == Stage::Listening && step.IsInvoked) {
        step.Stage = Stage::Due;
        // Replaces the subscription to Invoke, which has done its work.
        step.Listening = design.Solve ? note(*design.Solve, step.IsDone) : engine::Subscription();
        _due.insert(design.Continues ? _due.begin() : _due.end(), &step);
    }
    // This does not ask whether the step was ever shown: a player who does the task early solves
    // it while it is still in the queue.
    if (step.IsDone) SolveTutorial(*step.Data);
}

void TutorialService::deactivate(Step& step) {
    if (&step == _shown) hide();
    std::erase(_due, &step);
    step.Listening.End();
    // From here the step can run again: once Solved is reset to false, advance starts it anew.
    step.Stage = Stage::Inactive;
    step.IsDone = false;
    auto& key = _repository.Data().CurrentKeyTutorial;
    if (key == step.Data) key = nullptr;
}

void TutorialService::showNext(float seconds) {
    // Counts uninterrupted time only. With a Delay of 2, a step whose While fails after 1.5
    // seconds starts again from 0.
    for (Step* step : _due) step->Waited = mayBeSeen(step->Template) ? step->Waited + seconds : 0;
    const auto next = std::ranges::find_if(_due, [](const Step* step) { return step->Waited > 0; });
    // Only the first visible step is considered. If it has a Delay of 3 and the next one a Delay
    // of 1, nothing appears after one second, as the order in the queue comes first.
    if (next == _due.end() || (*next)->Waited < (*next)->Template.Delay) return;
    // The time has been counted all the same, so the step appears as soon as the celebration ends.
    if (_celebrations.IsPlaying()) return;
    // Moves one step and keeps the order of the others: if C is next in A, B, C, the result is C,
    // A, B.
    std::rotate(_due.begin(), next, next + 1);  // if the step is interrupted, it is the first to be shown again
    show(*_due.front(), true);
}

void TutorialService::show(Step& step, bool withEffects) {
    // The remaining steps have to wait their full Delay again after this one.
    for (Step* each : _due) each->Waited = 0;
    _shown = &step;
    _view = nullptr;  // if the view cannot be created, the step counts as closed
    _view = &step.Template.View.Create(*_layer, TutorialViewModel::ConstructionData{*step.Data, withEffects});
    // A view that the player requested and that closes by itself is exempt from the While check in
    // Tick.
    _isShownAnywhere = !withEffects && _view->ClosesByItself();
    if (step.Template.IsKeyTutorial) _repository.Data().CurrentKeyTutorial = step.Data;
    _view->Display();
}

void TutorialService::hide() {
    // _shown is cleared before Close, so a nested call of hide does nothing.
    if (std::exchange(_shown, nullptr) && _view) _view->Close();
}

TutorialService::Step* TutorialService::stepOf(const TutorialData* data) {
    // Compares addresses and not IDs, so a copy of the data would not be found.
    const auto found = std::ranges::find(_steps, data, [](const Step& step) { return step.Data.get(); });
    return found == _steps.end() ? nullptr : &*found;
}

void TutorialLayer::Construct(TutorialService& tutorials, const Celebrations& celebrations) {
    // show creates the views in this object, so a layer must be constructed before the first step
    // appears.
    tutorials._layer = &Owner();
    _celebrations = &celebrations;
}

void TutorialLayer::OnFrame(float seconds) {
    constexpr float FadeSeconds = 0.2f;
    const bool isHidden = _celebrations->IsPlaying();
    engine::CanvasGroup& group = engine::CanvasGroup::In(Owner());
    // A full fade takes 0.2 seconds: a frame of 0.05 seconds changes Alpha by 0.25. The views stay
    // open meanwhile, and the pointer is released at once.
    group.Alpha = std::clamp(group.Alpha + (isHidden ? -seconds : seconds) / FadeSeconds, 0.f, 1.f);
    group.CatchesPointer = !isHidden;
}

void TutorialFinishedCondition::Activate() {
    // Creates missing data, so the condition can watch a step before initTutorials has run.
    const auto data = _repository->Data().FindOrCreate(_tutorialID.Name);
    keepWhileActive(data->Solved.Watch(this, [this, &solved = data->Solved] { setFulfilled(solved); }));
}

void ConditionalTutorialReactivator::Construct(TutorialsDataRepository& repository, ConditionsData& conditions) {
    _repository = &repository;
    _conditions = &conditions;
}

// Resets the steps each time this is enabled, except for entries whose stop condition holds. Only
// Solved changes here; the service notices it in its next Tick.
void ConditionalTutorialReactivator::OnEnabled() {
    for (const auto& [ids, stop] : _entries) {
        if (stop && _conditions->At(stop).ConditionFulfilled()) continue;
        for (const auto& id : ids)
            if (const auto data = _repository->Data().Find(id.Name)) data->Solved = false;
            else engine::LogWarning("There is no tutorial data for ID " + id.Name);
    }
}
