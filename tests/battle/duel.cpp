/*
 * Lets a scripted attacker fight the castle's AI, and reports how it went. A Prepare function
 * first fills the arena's parameters and decks; PlayFight then opens a battle from them, starts
 * it, and steps it until it is decided or the time is up. The player measures time by counting its
 * own steps.
 */
#include "duel.hpp"

#include "foundation/config/clash_sections.hpp"

namespace {

// Plays the attacker's side of a battle, at the pace of a hand with a mouse.
class ScriptedAttacker {
public:
    // The battle is opened with the same seed. The complement gives the player a different one, so
    // that its lane choices do not follow the battle's own draws.
    ScriptedAttacker(Battle& battle, Tactic tactic, std::uint64_t seed)
        : _battle(battle), _tactic(tactic), _random(~seed) {}

    // The player acts before the battle moves on, at step 80, 160 and so on. A step counts as one
    // without cards if the hand is empty after that play.
    void Step() {
        constexpr int stepsForACard = 80;
        if (++_steps % stepsForACard == 0 && !isWaiting()) playCard();
        _stepsWithoutCards += _battle.Attacker.CardHand.Empty();
        _battle.Step(StepSeconds);
    }
    float Seconds() const { return float(_steps) * StepSeconds; }
    float SecondsWithoutCards() const { return float(_stepsWithoutCards) * StepSeconds; }

private:
    bool isWaiting() const {
        constexpr int wealth = 4;  // with so much mana, the patient player begins
        return _tactic == Tactic::DoNothing || (_tactic == Tactic::Patient && _battle.State.AllUnits().empty() &&
                                                _battle.Attacker.ManaPool.GetCurrentMana() < wealth);
    }

    void playCard() {
        constexpr int maxCostAtStart = 3;  // of the cards that a player has from the start
        const bool isSaving = _tactic == Tactic::Patient && std::ranges::none_of(_battle.State.Lanes, isOutnumbered);
        std::optional<int> chosen;
        for (int slot = 0; slot < _battle.Attacker.CardHand.CurrentCardsNumber(); ++slot) {
            // While the player saves, a card that is too dear for now stays a candidate. With 3
            // mana and cards for 2 and 5, the 5 is chosen, the check after the loop fails, and the
            // mana is kept. Once a lane is outnumbered, the same hand plays the 2.
            if (!_battle.CanPlayCard(slot) && !(isSaving && costOf(slot) > maxCostAtStart)) continue;
            if (!chosen || (_tactic == Tactic::Patient && costOf(slot) > costOf(*chosen))) chosen = slot;
        }
        if (chosen && _battle.CanPlayCard(*chosen)) _battle.PlayCard(*chosen, chooseLane().Id);
    }
    static bool isOutnumbered(const Lane& lane) { return lane.DefenderUnits().size() > lane.AttackerUnits().size(); }
    int costOf(int slot) const { return _battle.Attacker.CardHand.GetCard(slot)->UnitCreationData.Manacost; }

    Lane& chooseLane() {
        if (_tactic == Tactic::RandomLane) return _random.Pick(_battle.State.Lanes);
        const auto enemies = [](const Lane& lane) { return lane.DefenderUnits().size(); };
        // On a tie, as on an empty field, the first lane wins. There must be at least one lane.
        return *std::ranges::max_element(_battle.State.Lanes, {}, enemies);
    }

    Battle& _battle;
    Tactic _tactic;
    engine::RandomGenerator _random;
    int _steps = 0;
    int _stepsWithoutCards = 0;
};

}

// Sets nothing but these values. What a scripted fight left in the arena, such as castle
// modifiers, stays in force, so a match after one needs a fresh arena.
void PrepareMatch(Arena& arena, Cards attack, Cards defence) {
    GlobalFightParameters& fight = arena.Parameters;
    fight.DefenderManaUnlocked = arena.Config.ClashStartManacrystal();
    fight.DefenderStartMana = arena.Config.ClashStartMana();
    fight.AttackerStartMana = arena.Config.ClashStartMana();
    fight.UseAITurnSkip = true;
    arena.Attacker.AttackingDeck = std::move(attack);
    arena.Defender.DefendingDeck = std::move(defence);
}

void PrepareScriptedFight(Arena& arena, const BattleData& data, RiggedFightType kind, int playerLevel) {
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
    // A negative start mana in the script stands for the configuration's usual one, while 0 really
    // means no mana.
    fight.AttackerStartMana = script.AttackerStartMana < 0 ? data.Config.ClashStartMana() : script.AttackerStartMana;
    if (script.BlockedDefenderLanes.size() <= 2) arena.RiggedAI.IsAIRigged = true;
    arena.RiggedAI.BlockedLaneIds = script.BlockedDefenderLanes;

    arena.Attacker.AttackingDeck =
        script.UsePlayerDeck ? data.StartDeck(playerLevel) : data.DeckOf(script.AttackerUnits, playerLevel);
    arena.Defender.DefendingDeck.clear();
    for (const std::string& id : script.DefenderUnits) {
        // A unit without an entry of its own gets level 0.
        const int* level = script.UnitLevelDefender.Find(id);
        arena.Defender.DefendingDeck.push_back(data.CardOf(id, level ? *level : 0));
    }
}

FightOutcome PlayFight(Arena& arena, Tactic tactic, std::uint64_t seed, float maxSeconds) {
    Battle& battle = arena.Open(seed);
    ScriptedAttacker player(battle, tactic, seed);
    battle.Start();
    while (battle.IsRunning() && player.Seconds() < maxSeconds) player.Step();
    return {battle.Game.HasAttackerWon(), !battle.IsRunning(), player.Seconds(), player.SecondsWithoutCards()};
}
