#include "arena.hpp"

#include "engine/core/verbose.hpp"
#include "engine/records/json.hpp"
#include "foundation/config/section.hpp"
#include "foundation/config/unit_sections.hpp"

BattleData::BattleData(Balance balance) : Config(balance) {
    const auto seconds = [](const engine::Json* number) { return number ? std::stof(number->Text) : 0; };
    const engine::Json file = engine::Json::Parse(SettingsText(balance, "units.json"));
    for (const auto& [index, unit] : file.Find("UnitSettings")->Find("Units")->Parts) {
        UnitData& kind = Units.Units.emplace_back();
        kind.Id = unit.Find("Id")->Text;
        kind.AttackTime = seconds(unit.Find("AttackTime"));
        kind.AttackEffects.clear();
        for (const auto& [number, effect] : unit.Find("AttackEffects")->Parts) {
            const engine::Json* isProjectile = effect.Find("IsProjectile");
            kind.AttackEffects.push_back({seconds(effect.Find("Delay")), seconds(effect.Find("FlightTime")),
                                          isProjectile && isProjectile->Text == "true"});
        }
    }
}

void BattleData::MakeBlowsInstant() {
    for (UnitData& kind : Units.Units) {
        kind.AttackTime = 0;
        kind.AttackEffects = {{}};
    }
}

Card BattleData::CardOf(const std::string& id, int level) const {
    const UnitData* kind = Units.Find(id);
    if (!kind) throw std::runtime_error("there is no unit " + id);
    return CreateCard(*kind, level, Config);
}

Cards BattleData::DeckOf(const std::vector<std::string>& ids, int level) const {
    Cards deck;
    for (const std::string& id : ids) deck.push_back(CardOf(id, level));
    return deck;
}

Cards BattleData::StartDeck(int level) const {
    return DeckOf(Section<UnitCollectionDataConfig>(Config)._attackerStartDeck, level);
}

Arena::Arena(const ConfigService& config) : Config(config) { engine::SetVerbose(false); }

Battle& Arena::Open(std::uint64_t seed) {
    Fight.reset();
    return Fight.emplace(BattleSetup{Config, Parameters, RiggedAI, Observer, Pause, Attacker, Defender, seed});
}

void Arena::PlayTurn() {
    Fight->RoundTimer.Restart();
    Fight->Step(Config.ClashTurnTime());
    Fight->RoundTimer.Pause();
    while (Fight->Executor.IsBusy() || !Fight->State.Blows.UnderWay().empty()) Fight->Step(StepSeconds);
}
