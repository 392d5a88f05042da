#pragma once
#include <deque>

#include "shell/conditions/condition.hpp"
#include "shell/views/popups.hpp"

class Celebrations;
class TutorialService;
struct LoadingSceneDataRepository;
struct TutorialOptions;

// Holds back news, rating and promotion until the first tutorials are done and the player has been left in peace for a
// moment. The conditions "KnowsTheKingdom" and "MayBePrompted" say when that is.
class PromptQueue : public engine::Hooks {
public:
    static constexpr float CalmSeconds = 2;

    PromptQueue(PopupHandler& popups, ConditionsData& conditions, const TutorialOptions& options,
                const TutorialService& tutorials, const Celebrations& celebrations, LoadingSceneDataRepository& loading)
        : _popups(popups),
          _conditions(conditions),
          _options(options),
          _tutorials(tutorials),
          _celebrations(celebrations),
          _loading(loading) {}

    bool IsSwitchedOff() const;  // for this whole run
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
};

// Calls back once for each condition that comes to hold. One that holds at the start is passed over.
class ShowConditionWatcher {
public:
    void Watch(ConditionsData& conditions, const std::vector<engine::Ref<Condition>>& designed,
               engine::Callback<Condition&> onFulfilled);

private:
    std::map<const Condition*, engine::Subscription> _checks;
};
