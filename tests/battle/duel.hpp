#pragma once
#include "arena.hpp"

// How a scripted player chooses a lane. Except for DoNothing, it plays the dearest card that it can pay, once a second.
enum class Tactic { RandomLane, WeakestLane, DoNothing };

// Plays the attacker's side of a battle by a tactic.
class ScriptedAttacker {
public:
    ScriptedAttacker(Battle& battle, Tactic tactic, std::uint64_t seed)
        : _battle(battle), _tactic(tactic), _random(~seed) {}

    void Step() {
        if (++_steps % 60 == 0 && _tactic != Tactic::DoNothing) playDearestCard();
        _battle.Step(StepSeconds);
    }
    float Seconds() const { return float(_steps) * StepSeconds; }

private:
    void playDearestCard() {
        int dearest = -1;
        const auto costOf = [&](int slot) {
            return _battle.Attacker.CardHand.GetCard(slot)->UnitCreationData.Manacost;
        };
        for (int slot = 0; slot < _battle.Attacker.CardHand.MaxCardsNumber(); ++slot)
            if (_battle.CanPlayCard(slot) && (dearest < 0 || costOf(slot) > costOf(dearest))) dearest = slot;
        if (dearest >= 0) _battle.PlayCard(dearest, chooseLane().Id);
    }

    Lane& chooseLane() {
        if (_tactic == Tactic::RandomLane) return _random.Pick(_battle.State.Lanes);
        const auto lead = [&](Lane& lane) { return _battle.AI.Brain.Impact.Rate(lane).StrengthDifference; };
        return *std::ranges::min_element(_battle.State.Lanes, {}, lead);
    }

    Battle& _battle;
    Tactic _tactic;
    engine::RandomGenerator _random;
    int _steps = 0;
};

// Prepares a fight against another player.
inline void PrepareMatch(Arena& arena, Cards attack, Cards defence) {
    GlobalFightParameters& fight = arena.Parameters;
    fight.DefenderManaUnlocked = arena.Config.ClashStartManacrystal();
    fight.DefenderStartMana = arena.Config.ClashStartMana();
    fight.AttackerStartMana = arena.Config.ClashStartMana();
    fight.UseAITurnSkip = true;
    arena.Attacker.AttackingDeck = std::move(attack);
    arena.Defender.DefendingDeck = std::move(defence);
}

// Prepares a scripted fight, such as a lesson or an enemy town, as the configuration describes it. As the script says,
// the player gets the start deck or the script's own cards, at the given level.
inline void PrepareScriptedFight(Arena& arena, const BattleData& data, RiggedFightType kind, int playerLevel) {
    const ClashRiggedFightConfig& script = data.Config.GetRiggedFightConfig(kind);
    GlobalFightParameters& fight = arena.Parameters;
    fight.CastleHealthModifier = script.CastleHealthModifier;
    fight.CastleDamageModifier = script.CastleDamageModifier;
    fight.PlayerDrawType = script.AttackerDrawType;
    fight.AiDrawType = script.DefenderDrawType;
    fight.DefenderStartMana = script.DefenderStartMana;
    fight.DefenderManaUnlocked = script.DefenderManaUnlocked;
    fight.DefenderMayOnlyDrawPredefinedCards = script.DefenderMayOnlyDrawPredefinedCards;
    fight.DefendersUnitsDieOnFatalCampBlow = script.DefendersUnitsDieOnFatalCampBlow;
    fight.UseAITurnSkip = script.UseAITurnSkip;
    fight.AttackerStartMana = script.AttackerStartMana < 0 ? data.Config.ClashStartMana() : script.AttackerStartMana;
    if (script.BlockedDefenderLanes.size() <= 2) arena.RiggedAI.IsAIRigged = true;
    arena.RiggedAI.BlockedLaneIds = script.BlockedDefenderLanes;

    arena.Attacker.AttackingDeck =
        script.UsePlayerDeck ? data.StartDeck(playerLevel) : data.DeckOf(script.AttackerUnits, playerLevel);
    arena.Defender.DefendingDeck.clear();
    for (const std::string& id : script.DefenderUnits) {
        const int* level = script.UnitLevelDefender.Find(id);
        arena.Defender.DefendingDeck.push_back(data.CardOf(id, level ? *level : 0));
    }
}

struct Outcome {
    bool IsWon;
    bool IsOver;
    float Seconds;
    bool operator==(const Outcome&) const = default;
};

// Plays a fight to its end, or until `maxSeconds` have passed. The game itself has no such limit.
inline Outcome PlayFight(Arena& arena, Tactic tactic, std::uint64_t seed, float maxSeconds = 400) {
    Battle& battle = arena.Open(seed);
    ScriptedAttacker player(battle, tactic, seed);
    battle.Start();
    while (battle.IsRunning() && player.Seconds() < maxSeconds) player.Step();
    return {battle.Game.HasAttackerWon(), !battle.IsRunning(), player.Seconds()};
}
