#include "trial_units.hpp"

namespace SFL::DebugOnly {

void TrialDecks::Construct(Clashes::AttackerDataHandler& attacker, Clashes::DefenderDataHandler& defender,
                           const Clashes::UnitSettings& kinds, const ConfigService& config) {
    const auto deckOf = [&](const std::vector<std::string>& ids) {
        Clashes::Cards deck;
        for (const std::string& id : ids) deck.push_back(Clashes::CreateCheckedCard(kinds, id, 0, config));
        std::erase(deck, nullptr);
        return deck;
    };
    attacker.Data.Name = "ME";
    attacker.Data.AttackingDeck = deckOf(_attacker);
    defender.Data.Name = "Opponent";
    defender.Data.DefendingDeck = deckOf(_defender);
}

void TrialUnits::Construct(Clashes::Battle& battle, const Clashes::UnitSettings& kinds, const ConfigService& config) {
    Keep(battle.ClashStarted.Subscribe([&] {
        for (const Squad& squad : _squads)
            for (const std::string& id : squad.Units)
                if (const Clashes::Card card = Clashes::CreateCheckedCard(kinds, id, 0, config))
                    battle.State.Lanes.at(squad.Lane).SpawnUnit(card, squad.Side);
    }));
}

}
