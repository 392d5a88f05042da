#pragma once
// Starting fights, and the enemy towns that the player can conquer in them.

#include "battle/bridge/fight_parameters.hpp"
#include "engine/core/container.hpp"
#include "kingdom_map/map/town_token.hpp"
#include "match_data.hpp"

class CommonPopups;
class Condition;
class ConditionsData;
class KingdomData;
class RegionTownsService;
class RegionTownViewModel;
struct FallenLords;
namespace engine {
class Label;
}
namespace SFL {
class RiggedFightService;
}
namespace SFL::Communication {
class GlobalFightObserver;
}

// Lets a button start the next fight:  "ClashStarter": {}, "click": { "#Fight": "LoadFight" }
class ClashStarter : public engine::Component {
public:
    void Construct(SFL::Clashes::Matchmaking::IMatchHandler& matches) { _matchHandler = &matches; }
    virtual void LoadFight() { _matchHandler->SearchForMatch(RiggedFightType::Unset); }

protected:
    SFL::Clashes::Matchmaking::IMatchHandler* _matchHandler = nullptr;

private:
    DESCRIBE(ClashStarter, (LoadFight))
};

// Decides which enemy towns can be attacked, and marks them as defeated after a win.
class EnemyTownDefeatedChecker : public engine::Hooks {
public:
    EnemyTownDefeatedChecker(const SFL::Communication::GlobalFightParameters& parameters,
                             SFL::Communication::GlobalFightObserver& observer, KingdomData& kingdom,
                             const RegionTownsService& towns, FallenLords& fallen);

    bool CanAttack(const TownData& town) const;

private:
    void onFightWon();

    const Observable<RiggedFightType>& _kind;
    KingdomData& _kingdom;
    const RegionTownsService& _towns;
    FallenLords& _fallen;
    engine::Subscription _wins;
};

// Starts the fight for the enemy town on whose map spot it is, if the town can be attacked.
class EnemyTownFightStarter : public ClashStarter {
public:
    void Construct(const EnemyTownDefeatedChecker& enemies) { _enemies = &enemies; }
    bool CanAttack() const;
    void OnPointerClick();

private:
    engine::Ref<RegionTownViewModel> _regionTownViewModel;
    const EnemyTownDefeatedChecker* _enemies = nullptr;
    DESCRIBE(EnemyTownFightStarter, (_regionTownViewModel), ClashStarter)
};

// The map token of an enemy town. Its flag shows whether the player can attack, and the enemy's level. If the player
// cannot, a tap lists the towns that must be built first. A defeated enemy, who is seen once more before he leaves, has
// no flag.
class EnemyTownToken : public TownTokenViewModel {
public:
    void Construct(CommonPopups& popups, const RegionTownsService& towns, const SFL::RiggedFightService& fights) {
        _popups = &popups;
        _towns = &towns;
        _fights = &fights;
    }
    void SetTownData(TownData& town) override;

private:
    void OnFrame(float) override;
    void onTap() override;

    CommonPopups* _popups = nullptr;
    const RegionTownsService* _towns = nullptr;
    const SFL::RiggedFightService* _fights = nullptr;
    engine::Ref<EnemyTownFightStarter> _starter;
    engine::Ref<engine::Node> _inReach, _outOfReach;
    engine::Ref<engine::Label> _enemyLevel;
    DESCRIBE(EnemyTownToken, (_starter, _inReach, _outOfReach, _enemyLevel), TownTokenViewModel)
};

// When it is enabled, it marks the enemies of some towns as undefeated again, except for towns whose condition is
// fulfilled.
class ReactivateEnemyTownUnlessCondition : public engine::Component {
public:
    void Construct(KingdomData& kingdom, ConditionsData& conditions);

private:
    struct Entry {
        std::string TownID;
        engine::Ref<Condition> ReactivateUntilCondition;
        DESCRIBE(Entry, (TownID, ReactivateUntilCondition))
    };
    void OnEnabled() override;

    std::vector<Entry> _entries;
    KingdomData* _kingdom = nullptr;
    ConditionsData* _conditions = nullptr;
    DESCRIBE(ReactivateEnemyTownUnlessCondition, (_entries))
};
