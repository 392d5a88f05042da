#include "enemy_towns.hpp"

#include "battle/bridge/fight_observer.hpp"
#include "economy/town_building.hpp"
#include "foundation/async_processor.hpp"
#include "kingdom_map/map/town_spot.hpp"
#include "shell/conditions/condition.hpp"

using SFL::Communication::GlobalFightObserver;
using SFL::Communication::GlobalFightParameters;

EnemyTownDefeatedChecker::EnemyTownDefeatedChecker(GlobalFightParameters& parameters, GlobalFightObserver& observer,
                                                   KingdomData& kingdom, const RegionTownsService& towns,
                                                   AsyncProcessor& processor)
    : _kind(parameters.RiggedFightType), _kingdom(kingdom), _towns(towns), _processor(processor) {
    _wins = observer.OnFightWon.Subscribe({this, &EnemyTownDefeatedChecker::onFightWon});
    _losses = observer.OnFightLost.Subscribe({this, &EnemyTownDefeatedChecker::onFightDecided});
    _fights = observer.IsInFight.Subscribe(this, [this, &observer] {
        if (!observer.IsInFight) onFightLeft();
    });
}

bool EnemyTownDefeatedChecker::CanAttack(const TownData& town) const {
    if (!town.IsEnemyTown || town.EnemyDefeated || town.RiggedEnemyFightType == RiggedFightType::Unset) return false;
    return town.LocationID == town.DataParent->Template->FirstTownID || _towns.HasTownBuildingSpaceBuiltNeighbors(town);
}

std::vector<TownData*> EnemyTownDefeatedChecker::townsOfThisFight() const {
    std::vector<TownData*> towns;
    for (TownData* town : _kingdom.GetTownDatas())
        if (town->IsEnemyTown && _kind == town->RiggedEnemyFightType) towns.push_back(town);
    return towns;
}

void EnemyTownDefeatedChecker::onFightWon() {
    if (_kind == RiggedFightType::Unset) return;
    for (TownData* town : townsOfThisFight()) town->EnemyDefeated = true;
    onFightDecided();
}

void EnemyTownDefeatedChecker::onFightDecided() {
    if (_kind != RiggedFightType::Unset) _processor.Start(resetNextFrame());
}

// Waits a frame, because other listeners still need the kind of the fight.
engine::Routine EnemyTownDefeatedChecker::resetNextFrame() {
    co_await engine::NextFrame();
    _kind = RiggedFightType::Unset;
}

// If the player concedes, OnFightWon and OnFightLost are not raised. A lesson then keeps its kind, so that it is
// repeated.
void EnemyTownDefeatedChecker::onFightLeft() {
    if (!townsOfThisFight().empty()) _kind = RiggedFightType::Unset;
}

void EnemyTownFightStarter::Construct(GlobalFightParameters& parameters, const EnemyTownDefeatedChecker& enemies) {
    _parameters = &parameters;
    _enemies = &enemies;
}

bool EnemyTownFightStarter::CanAttack() const { return _enemies->CanAttack(_regionTownViewModel->TownData()); }

void EnemyTownFightStarter::OnPointerClick() {
    if (!CanAttack()) return;
    _parameters->RiggedFightType = _regionTownViewModel->TownData().RiggedEnemyFightType;
    LoadFight();
}

void EnemyTownToken::OnFrame(float) {
    if (!IsSelectable()) return;
    const bool canAttack = _starter->CanAttack();
    if (_inReach->IsSwitchedOn() == canAttack) return;
    _inReach->SetActive(canAttack);
    _outOfReach->SetActive(!canAttack);
}

void ReactivateEnemyTownUnlessCondition::Construct(KingdomData& kingdom, ConditionsData& conditions) {
    _kingdom = &kingdom;
    _conditions = &conditions;
}

void ReactivateEnemyTownUnlessCondition::OnEnabled() {
    for (const Entry& entry : _entries) {
        TownData* town = _kingdom->GetTownDataOfLocation(entry.TownID);
        if (!town) engine::LogError("There is no town " + entry.TownID + " whose enemy could return.");
        else if (!_conditions->At(entry.ReactivateUntilCondition).ConditionFulfilled()) town->EnemyDefeated = false;
    }
}
