#pragma once
// What lessons about fights change in fights, chests and screens.
#include "battle/bridge/fight_parameters.hpp"
#include "battle/signals.hpp"
#include "shell/conditions/condition.hpp"
#include "town_view/tutorials/tutorial_effects.hpp"

class ElementFocusRepository;
class IBattleExperienceService;
class UpgradeManager;
class ViewService;

namespace SFL::Clashes::Matchmaking {
class IMatchHandler;
}
namespace SFL::Inventory {
class ClashInventoryData;
class IClashInventoryService;
}

// When the player requests a fight, it starts the current lesson instead: the first one that has begun and not ended.
// Fights for enemy towns are not replaced.
class TutorialFightsController : public engine::Component {
public:
    void Construct(ConditionsData& conditions, SFL::Clashes::Matchmaking::IMatchHandler& matches);

private:
    struct TutorialFightEntry {
        RiggedFightType _type = RiggedFightType::Unset;
        engine::Ref<Condition> _startCondition;
        engine::Ref<Condition> _endCondition;
        DESCRIBE(TutorialFightEntry, (_type, _startCondition, _endCondition))
    };
    RiggedFightType dueLesson() const;

    ConditionsData* _conditions = nullptr;
    std::vector<TutorialFightEntry> _entries;
    DESCRIBE(TutorialFightsController, (_entries))
};

// Pauses the fight some seconds after the start of this component.
class SendPauseSignalAfterSeconds : public engine::Component {
public:
    void Construct(SFL::Clashes::PauseFightSignal& signal) { _pauseFightSignal = &signal; }

private:
    void OnStart() override { Start(pause()); }
    engine::Routine pause();

    SFL::Clashes::PauseFightSignal* _pauseFightSignal = nullptr;
    float _signalFireOffsetInSeconds = 5;
    DESCRIBE(SendPauseSignalAfterSeconds, (_signalFireOffsetInSeconds))
};

// Ends the pause of the fight when this component is destroyed.
class UnpauseFightOnDestroy : public engine::Component {
public:
    void Construct(SFL::Clashes::PauseFightSignal& signal) { _pauseFightSignal = &signal; }

private:
    void OnDestroyed() override { (*_pauseFightSignal)(false); }

    SFL::Clashes::PauseFightSignal* _pauseFightSignal = nullptr;
    DESCRIBE(UnpauseFightOnDestroy, ())
};

// Highlights a lane as long as this component exists.
class HighlightLane : public engine::Component {
public:
    void Construct(SFL::Communication::GlobalFightParameters& parameters) { _parameters = &parameters; }

private:
    void OnStart() override { _parameters->HighlightedLane = _laneNumber; }
    void OnDestroyed() override { _parameters->HighlightedLane = -1; }

    SFL::Communication::GlobalFightParameters* _parameters = nullptr;
    int _laneNumber = 0;
    DESCRIBE(HighlightLane, (_laneNumber))
};

// Completes the tutorial step to whose view it belongs, after some seconds.
class SolveTutorialAfterSeconds : public engine::Component {
public:
    void Construct(TutorialService& tutorials, const TutorialViewModel::ConstructionData& step);

private:
    void OnStart() override { Start(solve()); }
    engine::Routine solve();

    TutorialService* _tutorialService = nullptr;
    TutorialData* _data = nullptr;
    float _scondsTillTutorialSolve = 3;
    DESCRIBE(SolveTutorialAfterSeconds, (_scondsTillTutorialSolve))
};

// Sets the contents of the chest in a slot. If that was done before, nothing changes.
class OverrideChestRewardOnStart : public engine::Component {
public:
    void Construct(SFL::Inventory::ClashInventoryData& data) { _data = &data; }

private:
    struct Reward {
        RewardType _type = RewardType::Unset;
        int _amount = 0;
        bool _exciting = false;
        DESCRIBE(Reward, (_type, _amount, _exciting))
    };
    void OnStart() override;

    SFL::Inventory::ClashInventoryData* _data = nullptr;
    std::vector<Reward> _rewards;
    int _chestIndex = 0;
    DESCRIBE(OverrideChestRewardOnStart, (_rewards, _chestIndex))
};

// Gives the player enough keys to open the chest in a slot.
class TutorialAddKeysForChestInSlot : public TutorialAddItem {
public:
    void Construct(SFL::Inventory::IClashInventoryService& chests) { _chests = &chests; }

private:
    int Amount() const override;

    SFL::Inventory::IClashInventoryService* _chests = nullptr;
    int _chestIndex = 0;
    int _minAmount = 3;
    DESCRIBE(TutorialAddKeysForChestInSlot, (_chestIndex, _minAmount), TutorialAddItem)
};

// Gives the player the experience that is missing for a unit's next level.
class TopUpExperience : public TutorialEffect {
public:
    void Construct(UpgradeManager& upgrades, IBattleExperienceService& experience);

private:
    engine::Callback<> action() const override;

    const UpgradeManager* _upgrades = nullptr;
    IBattleExperienceService* _experience = nullptr;
    std::string _unitID;
    DESCRIBE(TopUpExperience, (_unitID), TutorialEffect)
};

// When its scene ends, it closes the screens that were opened above it.
class CloseScreenViewsOnDestroy : public engine::Component {
public:
    void Construct(ViewService& views) { _viewService = &views; }

private:
    void OnDestroyed() override;

    ViewService* _viewService = nullptr;
    DESCRIBE(CloseScreenViewsOnDestroy, ())
};
