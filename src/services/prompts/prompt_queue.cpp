#include "prompt_queue.hpp"

#include "shell/conditions/celebrations.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/tutorials/setup.hpp"
#include "shell/tutorials/tutorial_service.hpp"

bool PromptQueue::IsSwitchedOff() const { return _options.AreSkipped; }

bool PromptQueue::IsPlayerNew() const { return !_conditions.At<Condition>("KnowsTheKingdom").ConditionFulfilled(); }

bool PromptQueue::isCalm() const {
    if (IsPlayerNew() || _tutorials.IsShowingStep() || _popups.IsBusy() || _loading.Data().IsLoading()) return false;
    return _celebrations.MayBegin() && _conditions.At<Condition>("MayBePrompted").ConditionFulfilled();
}

void PromptQueue::Tick(float seconds) {
    _calmFor = !_waiting.empty() && isCalm() ? _calmFor + seconds : 0;
    if (_calmFor < CalmSeconds) return;
    _calmFor = 0;
    if (_waiting.front()) _popups.RequestDisplayPopup(*_waiting.front());
    _waiting.pop_front();
}

void ShowConditionWatcher::Watch(ConditionsData& conditions, const std::vector<engine::Ref<Condition>>& designed,
                                 engine::Callback<Condition&> onFulfilled) {
    for (const engine::Ref<Condition>& asset : designed) {
        if (!asset) throw std::invalid_argument("a show condition is missing");
        Condition& condition = conditions.At(asset);
        if (condition.ConditionFulfilled()) continue;
        _checks[&condition] = condition.OnConditionFulfilledChange([this, &condition, onFulfilled] {
            if (condition.ConditionFulfilled() && _checks.erase(&condition)) onFulfilled(condition);
        });
    }
}
