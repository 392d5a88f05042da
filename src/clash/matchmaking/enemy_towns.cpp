#include "enemy_towns.hpp"

#include "battle/bridge/fight_observer.hpp"
#include "economy/town_building.hpp"
#include "engine/ui/label.hpp"
#include "kingdom_map/map/town_spot.hpp"
#include "rigged_fights.hpp"
#include "shell/conditions/condition.hpp"
#include "shell/views/common_popups.hpp"

using SFL::Communication::GlobalFightObserver;
using SFL::Communication::GlobalFightParameters;

EnemyTownDefeatedChecker::EnemyTownDefeatedChecker(const GlobalFightParameters& parameters,
                                                   GlobalFightObserver& observer, KingdomData& kingdom,
                                                   const RegionTownsService& towns, FallenLords& fallen)
    : _kind(parameters.RiggedFightType),
      _kingdom(kingdom),
      _towns(towns),
      _fallen(fallen),
      _wins(observer.OnFightWon.Subscribe({this, &EnemyTownDefeatedChecker::onFightWon})) {}

bool EnemyTownDefeatedChecker::CanAttack(const TownData& town) const {
    if (!town.IsEnemyTown || town.EnemyDefeated || town.RiggedEnemyFightType == RiggedFightType::Unset) return false;
    return town.LocationID == town.DataParent->Template->FirstTownID || _towns.HasTownBuildingSpaceBuiltNeighbors(town);
}

void EnemyTownDefeatedChecker::onFightWon() {
    if (_kind == RiggedFightType::Unset) return;
    for (TownData* town : _kingdom.GetTownDatas()) {
        if (!town->IsEnemyTown || _kind != town->RiggedEnemyFightType) continue;
        town->EnemyDefeated = true;
        _fallen.LocationIDs.insert(town->LocationID);
    }
}

bool EnemyTownFightStarter::CanAttack() const { return _enemies->CanAttack(_regionTownViewModel->TownData()); }

void EnemyTownFightStarter::OnPointerClick() {
    if (CanAttack()) _matchHandler->SearchForMatch(_regionTownViewModel->TownData().RiggedEnemyFightType);
}

void EnemyTownToken::SetTownData(TownData& town) {
    TownTokenViewModel::SetTownData(town);
    const RiggedFightType fight = town.RiggedEnemyFightType;
    if (fight != RiggedFightType::Unset)
        _enemyLevel->SetText(std::to_string(_fights->GetEnemyTemplateOfFightType(fight).Level));
    Keep(town.EnemyDefeated.Watch([this, &town] { _flag->SetActive(!town.EnemyDefeated); }));
}

void EnemyTownToken::OnFrame(float) {
    if (!IsSelectable()) return;
    const bool canAttack = _starter->CanAttack();
    if (_inReach->IsSwitchedOn() == canAttack) return;
    _inReach->SetActive(canAttack);
    _outOfReach->SetActive(!canAttack);
}

void EnemyTownToken::onTap() {
    if (_townData->EnemyDefeated) return;
    if (_starter->CanAttack()) return _starter->OnPointerClick();
    _currentPopup = &_popups->ShowBuildTownsFirst(_towns->CreateListOfUnbuiltBuildingSpaceNeighbors(*_townData));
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
