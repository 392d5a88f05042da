#pragma once
#include "economy/town_building.hpp"
#include "shell/start/entry.hpp"

// Builds the town that the option --scene names, so that a developer can enter every town of a new kingdom.
class StartTownBuilder : public engine::Hooks {
public:
    StartTownBuilder(const StartScene& start, const KingdomData& kingdom, RegionTownsService& building)
        : _start(start), _kingdom(kingdom), _building(building) {}

private:
    void Initialize() override {
        if (_start.InKingdom.empty()) return;
        TownData* town = _kingdom.GetTownDataShownIn(_start.InKingdom.back());
        if (!town) return;
        town->EnemyDefeated = town->IsEnemyTown;
        _building.FinishBuildingTownWithDiamonds(*town);
    }

    const StartScene& _start;
    const KingdomData& _kingdom;
    RegionTownsService& _building;
};
