#include "lesson_effects.hpp"

#include "clash/matchmaking/match_data.hpp"
#include "foundation/text_tools.hpp"
#include "military/chests/chest_data.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/services/battle_experience.hpp"
#include "military/services/upgrade_manager.hpp"
#include "shell/tutorials/tutorial_service.hpp"
#include "shell/views/views.hpp"

void TutorialFightsController::Construct(ConditionsData& conditions,
                                         SFL::Clashes::Matchmaking::IMatchHandler& matches) {
    _conditions = &conditions;
    Keep(matches.OnFightRequested.Subscribe([this](RiggedFightType& kind) {
        if (kind == RiggedFightType::Unset) kind = dueLesson();
    }));
}

RiggedFightType TutorialFightsController::dueLesson() const {
    for (const TutorialFightEntry& entry : _entries) {
        const bool hasBegun = _conditions->At(entry._startCondition).ConditionFulfilled();
        if (hasBegun && !_conditions->At(entry._endCondition).ConditionFulfilled()) return entry._type;
    }
    return RiggedFightType::Unset;
}

engine::Routine SendPauseSignalAfterSeconds::pause() {
    co_await engine::Seconds(_signalFireOffsetInSeconds);
    (*_pauseFightSignal)(true);
}

void SolveTutorialAfterSeconds::Construct(TutorialService& tutorials, const TutorialViewModel::ConstructionData& step) {
    _tutorialService = &tutorials;
    _data = &step.Data;
}

engine::Routine SolveTutorialAfterSeconds::solve() {
    co_await engine::Seconds(_scondsTillTutorialSolve);
    _tutorialService->SolveTutorial(*_data);
}

void OverrideChestRewardOnStart::OnStart() {
    const SFL::Inventory::Chest chest = _data->ChestInSlot(_chestIndex);
    if (!chest) throw std::out_of_range(Format("There is no chest in the target slot with index {0}", _chestIndex));
    std::vector<ClashChestRewardConfig>& contents = chest->OverrideRewards();
    for (const Reward& reward : _rewards) {
        if (contents.size() >= _rewards.size()) return;
        ClashChestRewardConfig fixed;
        fixed.reward.rewards = {{reward._type, double(reward._amount)}};
        fixed.isExciting = reward._exciting;
        contents.push_back(fixed);
    }
}

int TutorialAddKeysForChestInSlot::Amount() const {
    const SFL::Inventory::Chest chest = _chests->Data().ChestInSlot(_chestIndex);
    if (!chest) throw std::out_of_range(Format("There is no chest at slot index {0}", _chestIndex));
    return std::max(_minAmount, int(_chests->KeysToUnlockChest(*chest)));
}

void TopUpExperience::Construct(UpgradeManager& upgrades, IBattleExperienceService& experience) {
    _upgrades = &upgrades;
    _experience = &experience;
}

engine::Callback<> TopUpExperience::action() const {
    return [experience = _experience, price = _upgrades->GetLevelUpExpCost(_unitID)] {
        const double lack = price - experience->GetBattleExperience();
        if (lack > 0) experience->AddBattleExperience(std::ceil(lack));
    };
}

void CloseScreenViewsOnDestroy::OnDestroyed() {
    constexpr auto screens = ViewStackType::ScreenStack;
    if (_viewService->IsStackRegistered(screens)) _viewService->GetStack(screens).Clear();
}
