#include "trial_units.hpp"

#include "engine/records/preferences.hpp"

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

void RareTurnRules::Construct(Clashes::Battle& battle, const Clashes::UnitSettings& kinds, const ConfigService& config,
                              const engine::Preferences& preferences) {
    _battle = &battle;
    _kinds = &kinds;
    _config = &config;
    _preferences = &preferences;
}

void RareTurnRules::OnStart() {
    if (_preferences->GetNumber(PreferenceKey) != 1) return;
    const auto add = [this]<class Rule>(std::type_identity<Rule>) {
        _battle->UnitManager.AddRule(std::make_unique<Rule>(_battle->State, *_config));
    };
    add(std::type_identity<Clashes::DefendUnitCommandRule>());
    add(std::type_identity<Clashes::DrainManaCommandRule>());
    add(std::type_identity<Clashes::DieAndDrainManaCommandRule>());
    add(std::type_identity<Clashes::DecrementDrainCooldownCommandRule>());
    Keep(_battle->ClashStarted.Subscribe([this] { Start(sendDrainers()); }));
}

engine::Routine RareTurnRules::sendDrainers() {
    constexpr int field = 1;
    constexpr double pause = 10;  // seconds
    auto card = std::make_shared<Clashes::UnitTemplate>(*Clashes::CreateCheckedCard(*_kinds, _drainer, 0, *_config));
    card->UnitCreationData.Reach = 0;
    Clashes::Lane& lane = _battle->State.Lanes.at(_drainersLane);
    while (_battle->IsRunning()) {
        Clashes::Unit& drainer = lane.SpawnUnit(card, Clashes::UnitAllegiance::DEFENDER);
        drainer.CurrentField = drainer.TargetField = field;
        drainer.Position = lane.Fields().at(field).Center();
        while (!drainer.IsKilled()) co_await engine::NextFrame();
        co_await engine::Seconds(pause);
    }
}

}
