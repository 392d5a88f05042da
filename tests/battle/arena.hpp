#pragma once
#include "balance.hpp"
#include "battle/battle.hpp"
#include "engine/core/verbose.hpp"
#include "engine/records/json.hpp"

using namespace SFL::Clashes;
using namespace SFL::Communication;

constexpr float StepSeconds = 1 / 60.f;

// The configuration and the units' attack times, without what the units look like. A test may change both.
struct BattleData {
    explicit BattleData(Balance balance = Balance::Frozen) : Config(balance) {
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

    // Gives every unit a single effect, which hits in the step after its attack begins.
    void MakeBlowsInstant() {
        for (UnitData& kind : Units.Units) {
            kind.AttackTime = 0;
            kind.AttackEffects = {{}};
        }
    }

    Card CardOf(const std::string& id, int level = 0) const {
        const UnitData* kind = Units.Find(id);
        if (!kind) throw std::runtime_error("there is no unit " + id);
        return CreateCard(*kind, level, Config);
    }

    Cards DeckOf(const std::vector<std::string>& ids, int level = 0) const {
        Cards deck;
        for (const std::string& id : ids) deck.push_back(CardOf(id, level));
        return deck;
    }

    Cards StartDeck(int level = 0) const {
        return DeckOf(Config.Numbers.unitCollectionDataConfig._attackerStartDeck, level);
    }

    TestConfig Config;
    UnitSettings Units;
};

// Everything that a battle needs. Change its members first, then call Open.
struct Arena {
    explicit Arena(const ConfigService& config) : Config(config) { engine::SetVerbose(false); }

    Battle& Open(std::uint64_t seed = 1) {
        Fight.reset();
        return Fight.emplace(BattleSetup{Config, Parameters, RiggedAI, Observer, Pause, Attacker, Defender, seed});
    }

    // Starts the next turn, and plays it to its end. Only the round timer runs meanwhile.
    void PlayTurn() {
        Fight->RoundTimer.Restart();
        Fight->Step(Config.ClashTurnTime());
        Fight->RoundTimer.Pause();
        while (Fight->Executor.IsBusy() || !Fight->State.Blows.UnderWay().empty()) Fight->Step(StepSeconds);
    }

    const ConfigService& Config;
    GlobalFightParameters Parameters;
    RiggedAISettings RiggedAI;
    GlobalFightObserver Observer;
    PauseFightSignal Pause;
    PlayerData Attacker{.MaxHealth = Config.CastleHealth()};
    PlayerData Defender{.MaxHealth = Config.CastleHealth()};
    std::optional<Battle> Fight;
};
