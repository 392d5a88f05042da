#pragma once
#include <deque>

#include "engine/ui/pointers.hpp"
#include "shell/conditions/condition.hpp"
#include "shell/views/popups.hpp"

class Celebrations;
class TutorialService;
struct LoadingSceneDataRepository;
struct TutorialOptions;

// Delays popups with news, ratings and promotions. They wait until the player has done the first tutorials, and for a
// moment neither taps anything nor sees anything else happen. The conditions "KnowsTheKingdom" and "MayBePrompted"
// decide this.
class PromptQueue : public engine::Hooks {
public:
    static constexpr float CalmSeconds = 4;  // longer than the pauses between a player's taps on "Upgrade"

    PromptQueue(PopupHandler& popups, ConditionsData& conditions, const TutorialOptions& options,
                const TutorialService& tutorials, const Celebrations& celebrations, LoadingSceneDataRepository& loading,
                engine::Pointers& pointers)
        : _popups(popups),
          _conditions(conditions),
          _options(options),
          _tutorials(tutorials),
          _celebrations(celebrations),
          _loading(loading),
          _press(pointers.OnAnyPress.Subscribe([this](const engine::Ref<engine::Node>&) { _calmFor = 0; })) {}

    bool IsSwitchedOff() const;  // true if no prompts are shown until the game is closed
    bool IsPlayerNew() const;

    template <class T, class... Arguments> T& Show(const engine::Template<T>& kind, Arguments&&... arguments) {
        T& popup = _popups.Create(kind, std::forward<Arguments>(arguments)...);
        popup.Owner().SetActive(false);
        _waiting.push_back(&popup);
        return popup;
    }

private:
    void Tick(float seconds) override;
    bool isCalm() const;

    PopupHandler& _popups;
    ConditionsData& _conditions;
    const TutorialOptions& _options;
    const TutorialService& _tutorials;
    const Celebrations& _celebrations;
    LoadingSceneDataRepository& _loading;
    std::deque<engine::Ref<PopupViewModel>> _waiting;
    float _calmFor = 0;
    engine::Subscription _press;
};

// Calls back once for each condition that becomes true. Conditions that are true at the start are ignored.
class ShowConditionWatcher {
public:
    void Watch(ConditionsData& conditions, const std::vector<engine::Ref<Condition>>& designed,
               engine::Callback<Condition&> onFulfilled);

private:
    std::map<const Condition*, engine::Subscription> _checks;
};
