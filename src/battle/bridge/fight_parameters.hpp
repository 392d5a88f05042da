#pragma once
#include <vector>

#include "foundation/config/kinds.hpp"
#include "foundation/observable.hpp"

namespace SFL::Communication {

// The settings of the next fight. They keep their values from one fight to the next.
struct GlobalFightParameters {
    Observable<float> CastleDamageModifier = 1;
    Observable<float> CastleHealthModifier = 1;
    Observable<DrawType> AiDrawType = DrawType::NORMAL;
    Observable<DrawType> PlayerDrawType = DrawType::NORMAL;
    Observable<::RiggedFightType> RiggedFightType = ::RiggedFightType::Unset;  // Unset: against another player
    Observable<bool> CanDiscardChest = true;
    Observable<bool> CanConcedeFight = true;
    Observable<int> DefenderManaUnlocked = 2;
    Observable<int> DefenderStartMana = 1;
    Observable<bool> HighlightCastle = false;
    Observable<int> HighlightedLane = -1;  // none

    bool IsCastleHealthOverriden = false;
    float CastleMaxHealthOverride = 2000;
    float ManaUnlockModifier = 1;  // these three divide the intervals of both sides
    float ManaRegenModifier = 1;
    float CardDrawModifier = 1;
    bool DefenderMayOnlyDrawPredefinedCards = false;  // a RIGGED deck deals each card once
    bool DefendersUnitsDieOnFatalCampBlow = false;    // the camp cannot fall
    bool UseAITurnSkip = false;
    bool UseAIRandomizers = false;
    int AttackerStartMana = 2;
};

}

namespace SFL::Clashes {

// Keeps the AI of a scripted fight out of some lanes. It keeps its values from one fight to the next.
struct RiggedAISettings {
    Observable<bool> IsAIRigged = false;
    Observable<std::vector<int>> BlockedLaneIds;
};

}
