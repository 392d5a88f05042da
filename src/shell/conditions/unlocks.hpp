#pragma once
#include "condition.hpp"

enum class UnlockConditionType {
    LevelUpBoniCondition = 2,
    TownZoom = 9,
    TownScrolling = 10,
    ProducerFocusOnSelection = 12,
    KingdomMenuButton = 14,
    RealyWantToBuildTownPopup = 17,
    BuildTownInstantlyButton = 18,
    VideoAdProductionBonusNotification = 19,
    Military = 24,
    Wonder = 25,
    TownFightButton = 26,
    MatchmakingUnlocked = 27,
    MilitaryReports = 28
};
BOOST_DESCRIBE_ENUM(UnlockConditionType, LevelUpBoniCondition, TownZoom, TownScrolling, ProducerFocusOnSelection,
                    KingdomMenuButton, RealyWantToBuildTownPopup, BuildTownInstantlyButton,
                    VideoAdProductionBonusNotification, Military, Wonder, TownFightButton, MatchmakingUnlocked,
                    MilitaryReports)

// The condition that unlocks each feature of the game. A feature without a condition is unlocked from the start.
struct UnlockConditionTemplates : engine::Asset {
    std::map<UnlockConditionType, engine::Ref<Condition>> Conditions;
    DESCRIBE(UnlockConditionTemplates, (Conditions))
};

// Knows which features the player has unlocked.
class UnlockConditionsTemplateRepository {
public:
    explicit UnlockConditionsTemplateRepository(ConditionsData& conditions) : _conditions(conditions) {}

    // Null if the feature is unlocked from the start.
    Condition* GetUnlockConditionByUnlockConditionType(UnlockConditionType type);
    bool IsUnlocked(UnlockConditionType type);
    // Calls the listener at once, and after every change.
    engine::Subscription Watch(UnlockConditionType type, engine::Callback<> listener);

private:
    ConditionsData& _conditions;
};
