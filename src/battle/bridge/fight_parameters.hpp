#pragma once
#include <vector>

#include "foundation/config/kinds.hpp"
#include "foundation/observable.hpp"

namespace SFL::Communication {

// The settings of the next fight. They are kept after a fight, and hold for the following ones as well.
struct GlobalFightParameters {
    Observable<float> CastleDamageModifier = 1;
    Observable<float> CastleHealthModifier = 1;
    Observable<DrawType> AiDrawType = DrawType::NORMAL;
    Observable<DrawType> PlayerDrawType = DrawType::NORMAL;
    Observable<::RiggedFightType> RiggedFightType = ::RiggedFightType::Unset;  // Unset: a fight against another player
    Observable<bool> CanDiscardChest = true;
    Observable<bool> CanConcedeFight = true;
    Observable<int> DefenderManaUnlocked = 2;
    Observable<int> DefenderStartMana = 1;
    Observable<bool> HighlightCastle = false;
    Observable<int> HighlightedLane = -1;  // -1: no lane

    bool IsCastleHealthOverriden = false;
    float CastleMaxHealthOverride = 2000;
    // This and the next two divide intervals of both sides: at 2, something happens twice as often.
    float ManaUnlockModifier = 1;
    float ManaRegenModifier = 1;
    float CardDrawModifier = 1;
    bool DefenderMayOnlyDrawPredefinedCards = false;  // if the deck is RIGGED, each of its cards is dealt only once
    bool DefendersUnitsDieOnFatalCampBlow = false;    // a unit of the castle that would destroy the camp dies instead
    bool UseAITurnSkip = false;
    bool UseAIRandomizers = false;
    int AttackerStartMana = 2;
};

}

namespace SFL::Clashes {

// Keeps the AI of a scripted fight out of some lanes. The settings are kept after a fight, and hold for the following
// ones as well.
struct RiggedAISettings {
    Observable<bool> IsAIRigged = false;
    Observable<std::vector<int>> BlockedLaneIds;
};

}
