/*
 * Carries the view of a tutorial step from its display to its destruction, and ties the side
 * effects of the step to it. Effects and blocks subscribe to the view's events while they are
 * constructed, so Display must come after that. A tap that counts goes through Solve to the
 * TutorialService, and OnClosing follows. Effects hand their actions to DelayedActions, which
 * holds them apart from the view and can run them after it is gone.
 */
#include "tutorial_view.hpp"

#include "backend/save/data_save_handler.hpp"
#include "engine/core/application.hpp"
#include "engine/motion/timeline.hpp"
#include "engine/ui/pointers.hpp"
#include "tutorial_service.hpp"

static TutorialViewModel& viewOf(const engine::Component& part) {
    return *engine::Ref(part.Owner().GetAbove<TutorialViewModel>());
}

void TutorialViewModel::Construct(const ConstructionData& construction, TutorialService& tutorials) {
    _construction = &construction;
    _tutorials = &tutorials;
    // The view is destroyed a little later, as its components still have to receive OnClosing.
    _motion->OnHidden.Add([this] { Owner().DestroyAfter(0); });
}

// InvokedBefore is set last, so a listener of OnDisplayStart can still tell the first display from
// a later one.
void TutorialViewModel::Display() {
    _motion->Show();
    OnDisplayStart();
    _construction->Data.InvokedBefore = true;
}

void TutorialViewModel::Solve() {
    constexpr float MaxPauseInRun = 1, LongestRun = 4;  // in seconds
    if (_isClosed) return;
    // A tap before _minSeconds was meant for something else, and so are further taps that follow it quickly. After
    // LongestRun a tap closes the text in any case.
    if (_age < _minSeconds) {
        // With _minSeconds = 2, a tap at 1.5 s moves the limit to 2.5 s, and one at 2.4 s moves it
        // to 3.4 s. A tap at 3.3 s would give 4.3, which is cut to 4. A limit that starts above 4
        // stays as it is, since the inner max keeps the upper bound from falling below the lower
        // one.
        _minSeconds = std::clamp(_age + MaxPauseInRun, _minSeconds, std::max(_minSeconds, LongestRun));
        return;
    }
    _tutorials->SolveTutorial(_construction->Data);
    OnClosing();
}

void TutorialViewModel::Close() {
    // OnFrame calls Close in each frame after _maxSeconds, so the flag keeps OnHideStart from
    // being raised again.
    if (std::exchange(_isClosed, true)) return;
    OnHideStart();
    _motion->Hide();
}

void TutorialViewModel::OnFrame(float seconds) {
    _age += seconds;
    if (_maxSeconds && _age >= *_maxSeconds) Close();
}

DelayedActions::DelayedActions(DataSaveHandler& saves, engine::Application& application)
    : _saving(saves.OnStamp.Subscribe([this](engine::DateTime) { callAll(); })),
      _focusing(application.OnFocused.Subscribe([this](bool isFocused) {
          if (!isFocused) callAll();
      })) {}

void DelayedActions::After(float seconds, engine::Callback<> action) {
    // The key is the due time on this object's own clock. Actions with equal due times run in the
    // order in which they were added.
    if (seconds > 0) _actions.emplace(_now + seconds, std::move(action));
    else engine::Guard(typeid(*this), action);
}

void DelayedActions::Tick(float seconds) {
    _now += seconds;
    // An action leaves the map before it is called, so it can add others without disturbing the
    // loop.
    while (!_actions.empty() && _actions.begin()->first <= _now)
        engine::Guard(typeid(*this), _actions.extract(_actions.begin()).mapped());
}

// Ignores the due times, even those of actions added by the ones it calls, as it goes on until the
// map is empty.
void DelayedActions::callAll() {
    while (!_actions.empty()) engine::Guard(typeid(*this), _actions.extract(_actions.begin()).mapped());
}

void TutorialEffect::Construct(DelayedActions& actions, const TutorialViewModel::ConstructionData& step) {
    _actions = &actions;
    if (!step.ApplyTutorialEffects || (_moment == TutorialMoment::FirstDisplay && step.Data.InvokedBefore)) return;
    const engine::Callback<> begin{this, &TutorialEffect::begin};
    if (_moment == TutorialMoment::Solved) Keep(step.Data.Solved.Subscribe(begin));
    else if (_moment == TutorialMoment::Closing) Keep(viewOf(*this).OnClosing.Subscribe(begin));
    else Keep(viewOf(*this).OnDisplayStart.Subscribe(begin));
}

void TutorialEffect::begin() {
    // A switched-off node disables its effect, unless it carries the view itself. The action is
    // fetched now, while the effect still exists.
    if (Owner().IsSwitchedOn() || Owner().Get<TutorialViewModel>()) _actions->After(_delay, action());
}

void ExclusiveBlockableActivator::Construct(BlockableService& blockables, ConditionsData& conditions) {
    _blockables = &blockables;
    _conditions = &conditions;
}

void ExclusiveBlockableActivator::Block() {
    using enum BlockableService::Defaults;
    const auto defaults = _useDefaultUnblockIDs ? Unblocked : BlockedToo;
    if (_until) _blockables->BlockAllButUntil(_conditions->At(_until), _blockablesToActivate, defaults);
    else _blockables->BlockAllBut(_blockablesToActivate, defaults);
}

void ExclusiveBlockableActivator::requireEnd() const {
    if (!_until) throw std::logic_error(Owner().Name + " would block everything for good: its _until is missing");
}

void ExclusiveBlockableTutorialActivator::Construct(const TutorialViewModel::ConstructionData& step) {
    // Checked before the early return, so a missing _until is also reported when the step is shown
    // without effects.
    if (!_unblockAllOnTutorialHide) requireEnd();
    if (!step.ApplyTutorialEffects) return;
    viewOf(*this).OnDisplayStart.Add({this, &ExclusiveBlockableActivator::Block});
    if (_unblockAllOnTutorialHide) viewOf(*this).OnHideStart.Add({this, &ExclusiveBlockableActivator::Unblock});
}

void CallOnAnyTap::Construct(engine::Pointers& pointers) {
    Keep(pointers.OnAnyPress.Subscribe([this](const engine::Ref<engine::Node>&) { _call->Play(); }));
}

void RemoveDefaultUnblockIDsDuringTutorial::Construct(BlockableService& blockables,
                                                      const TutorialViewModel::ConstructionData& step) {
    if (!step.ApplyTutorialEffects) return;
    blockables.RemoveDefaultUnblockID(_blockableIDs);
    if (!_resetDefaultIDsOnTutorialHide) return;
    Keep(viewOf(*this).OnHideStart.Subscribe([&] { blockables.AddDefaultUnblockID(_blockableIDs); }));
}
