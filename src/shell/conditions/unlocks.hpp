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

// What each feature of the game waits for. One without a condition is there from the start.
struct UnlockConditionTemplates : engine::Asset {
    std::map<UnlockConditionType, engine::Ref<Condition>> Conditions;
    DESCRIBE(UnlockConditionTemplates, (Conditions))
};

// Tells which features the player has reached.
class UnlockConditionsTemplateRepository {
public:
    explicit UnlockConditionsTemplateRepository(ConditionsData& conditions) : _conditions(conditions) {}

    Condition* GetUnlockConditionByUnlockConditionType(UnlockConditionType type);  // none if it waits for nothing
    bool IsUnlocked(UnlockConditionType type);
    engine::Subscription Watch(UnlockConditionType type, engine::Callback<> listener);  // now, and of every change

private:
    ConditionsData& _conditions;
};
