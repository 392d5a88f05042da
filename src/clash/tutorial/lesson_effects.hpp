#pragma once
// What the fight lessons do to fights, chests and screens.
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

// Turns a requested fight into the first lesson that has begun and not ended, unless an enemy town has asked for it.
class TutorialFightsController : public engine::Component {
public:
    void Construct(SFL::Communication::GlobalFightParameters& parameters, ConditionsData& conditions,
                   SFL::Clashes::Matchmaking::IMatchHandler& matches);

private:
    struct TutorialFightEntry {
        RiggedFightType _type = RiggedFightType::Unset;
        engine::Ref<Condition> _startCondition;
        engine::Ref<Condition> _endCondition;
        DESCRIBE(TutorialFightEntry, (_type, _startCondition, _endCondition))
    };
    void chooseFight();
    RiggedFightType dueLesson() const;

    SFL::Communication::GlobalFightParameters* _parameters = nullptr;
    ConditionsData* _conditions = nullptr;
    std::vector<TutorialFightEntry> _entries;
    DESCRIBE(TutorialFightsController, (_entries))
};

// Pauses the fight a while after it has appeared.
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

// Lets the fight go on when it is destroyed.
class UnpauseFightOnDestroy : public engine::Component {
public:
    void Construct(SFL::Clashes::PauseFightSignal& signal) { _pauseFightSignal = &signal; }

private:
    void OnDestroyed() override { (*_pauseFightSignal)(false); }

    SFL::Clashes::PauseFightSignal* _pauseFightSignal = nullptr;
    DESCRIBE(UnpauseFightOnDestroy, ())
};

// Lights a lane for as long as it is there.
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

// Solves the step on whose view it sits after a while.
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

// Gives the chest in a slot fixed contents. Doing it again adds nothing.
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

// Gives as many items as the chest in a slot needs keys.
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

// Gives the experience that the player lacks for a unit's next level.
class TopUpExperience : public TutorialEffect {
public:
    void Construct(UpgradeManager& upgrades, IBattleExperienceService& experience);

private:
    engine::Callback<> deed() const override;

    const UpgradeManager* _upgrades = nullptr;
    IBattleExperienceService* _experience = nullptr;
    std::string _unitID;
    DESCRIBE(TopUpExperience, (_unitID), TutorialEffect)
};

// Scrolls the troop list to a unit each time it is switched on, for a step that outlasts the list.
class FocusUnitWhenEnabled : public engine::Component {
public:
    void Construct(ElementFocusRepository& elements) { _elements = &elements; }

private:
    void OnEnabled() override { _focusing = Start(focus()); }
    void OnDisabled() override { _focusing.Stop(); }
    engine::Routine focus();

    const ElementFocusRepository* _elements = nullptr;
    std::string _unitID;
    float _delay = 0.2f;
    engine::RoutineHandle _focusing;
    DESCRIBE(FocusUnitWhenEnabled, (_unitID, _delay))
};

// Closes the screens that were opened over its scene when that ends.
class CloseScreenViewsOnDestroy : public engine::Component {
public:
    void Construct(ViewService& views) { _viewService = &views; }

private:
    void OnDestroyed() override;

    ViewService* _viewService = nullptr;
    DESCRIBE(CloseScreenViewsOnDestroy, ())
};
