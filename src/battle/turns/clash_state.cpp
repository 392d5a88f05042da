#include "clash_state.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace SFL::Clashes {

ClashState::ClashState(const std::vector<LaneLayout>& layouts, const ConfigService& config, AttackerViewModel& attacker,
                       DefenderViewModel& defender)
    : Attacker(attacker), Defender(defender) {
    const auto passOn = [this](const Unit& unit) { OnUnitSpawned(unit); };
    for (const LaneLayout& layout : layouts) Lanes.emplace_back(layout, config).OnUnitSpawned.Add(passOn);
}

std::vector<Unit*> ClashState::AllUnits() const {
    std::vector<Unit*> units;
    for (const Lane& lane : Lanes) {
        units.insert(units.end(), lane.AttackerUnits().begin(), lane.AttackerUnits().end());
        units.insert(units.end(), lane.DefenderUnits().begin(), lane.DefenderUnits().end());
    }
    return units;
}

Lane* ClashState::FindLane(int id) {
    const auto found = std::ranges::find(Lanes, id, &Lane::Id);
    return found == Lanes.end() ? nullptr : &*found;
}

bool PlayCardsService::CanPlayCard(const ManaPoolViewModel& pool, const UnitTemplate& card) {
    return pool.GetCurrentMana() >= card.UnitCreationData.Manacost;
}

Unit* PlayCardsService::PlayACard(ManaPoolViewModel& pool, const Card& card, Lane& lane, UnitAllegiance side) {
    const int cost = card->UnitCreationData.Manacost;
    if (pool.DepleteManaCrystals(cost)) return &lane.SpawnUnit(card, side);
    engine::LogError("Couldn't play card (" + IdOf(card) + " cost: " + std::to_string(cost) + ") with mana (" +
                     std::to_string(pool.GetCurrentMana()) + ")");
    return nullptr;
}

}
