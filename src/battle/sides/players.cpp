/*
 * Builds the two sides of a fight from the player data, the configuration and the fight's
 * parameters, and applies blows to their buildings. The shared constructor wires the timers to the
 * mana pool and the card hand, so TickTimers is enough to drive unlocking, refilling and drawing.
 * The camp and the castle differ in how they take damage: the camp clamps its health to 0 and may
 * turn a fatal blow back, while the castle scales the damage and lets its health go below 0.
 */
#include "players.hpp"

#include "battle/number_text.hpp"
#include "engine/core/assign.hpp"
#include "foundation/config/clash_sections.hpp"
#include "foundation/config/section.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace SFL::Clashes {

// The defender's values both come from the fight, but the attacker's number of unlocked crystals
// comes from the configuration.
static ManaPoolViewModel::Settings startManaOf(UnitAllegiance side, const PlayerServices& services) {
    const Communication::GlobalFightParameters& fight = services.Parameters;
    if (side == UnitAllegiance::DEFENDER) return {fight.DefenderStartMana, fight.DefenderManaUnlocked};
    return {fight.AttackerStartMana, services.Config.ClashStartManacrystal()};
}

// Leaves out cards without a unit. They could not be played, and would fill a place of the hand for the whole fight.
static Cards withoutUnusableCards(Cards cards) {
    const auto isUnusable = [](const Card& card) { return !card || !card->UnitData; };
    // Logged once, however many cards are dropped. The list is a copy, so the player data keeps
    // them.
    if (std::erase_if(cards, isUnusable) > 0) engine::LogError("A card without unit data is left out of the deck.");
    return cards;
}

static std::unique_ptr<CardDeckModel> deckOf(UnitAllegiance side, const PlayerData& data,
                                             const PlayerServices& services) {
    const Communication::GlobalFightParameters& fight = services.Parameters;
    const bool defends = side == UnitAllegiance::DEFENDER;
    const Cards cards = withoutUnusableCards(defends ? data.DefendingDeck : data.AttackingDeck);
    // Each side has a draw type of its own. The restriction to predefined cards can apply only to
    // the defender.
    if ((defends ? fight.AiDrawType : fight.PlayerDrawType) == DrawType::RIGGED)
        return std::make_unique<RiggedCardDeck>(cards, defends && fight.DefenderMayOnlyDrawPredefinedCards);
    return std::make_unique<OrderedCardDeckModel>(cards, services.Random);
}

// Members are initialized in the order of their declaration. The timers must stay declared before
// ManaPool and CardHand, and these two before FastDraw, because each takes references to the
// earlier ones and the pool subscribes to its timers at once.
PlayerViewModel::PlayerViewModel(UnitAllegiance allegiance, const PlayerData& data, const PlayerServices& services)
    : Allegiance(allegiance),
      Name(data.Name),
      Level(data.Level),
      Portrait(data.Portrait),
      ManaPerDiscardedCard(Section<ClashManaConfigs>(services.Config)._amountOfManaForGraveyardDrop),
      CardDrawTimer(
          IntervalOfRate(services.Config.ClashCardDrawRate() * services.Parameters.CardDrawModifier, services.Config)),
      ManaUnlockTimer(IntervalOfRate(services.Config.ClashManaUnlockRate() * services.Parameters.ManaUnlockModifier,
                                     services.Config)),
      ManaRegenerationTimer(IntervalOfRate(
          services.Config.ClashManaRegenerationRate() * services.Parameters.ManaRegenModifier, services.Config)),
      ManaPool(services.Config.ClashMaxMana(), startManaOf(allegiance, services), ManaUnlockTimer,
               ManaRegenerationTimer),
      CardHand(deckOf(allegiance, data, services), CardDrawTimer, services.Log, services.Config, services.Random),
      FastDraw(ManaPool, CardHand, services.Config),
      _parameters(services.Parameters) {
    // A new countdown has 0 seconds left and would expire on its first tick after a Resume. Stop
    // gives it the full interval.
    CardDrawTimer.Stop();
    ManaUnlockTimer.Stop();
    ManaRegenerationTimer.Stop();
}

void PlayerViewModel::TickTimers(float seconds) {
    CardDrawTimer.Tick(seconds);
    ManaRegenerationTimer.Tick(seconds);  // before the unlock timer, because unlocking a crystal can start this one
    ManaUnlockTimer.Tick(seconds);
}

void PlayerViewModel::Discard(const Card& card) {
    // Mana that finds no unlocked crystal to fill is lost: at 2 mana per card with one such
    // crystal, only 1 is gained.
    for (int mana = 0; mana < ManaPerDiscardedCard; ++mana) ManaPool.AddOneMana();
    CardHand.RemoveCardFromHand(card);
}

void AttackerResourcesViewModel::set(float value) {
    if (_current == value) return;
    // With 30 health left, a blow of 50 asks for -20, stores 0 and raises the event below.
    _current.Change([&](float& own) { own = std::max(std::min(value, Max), 0.f); });
    if (_current <= 0) OnResourcesDepleted();
}

AttackerViewModel::AttackerViewModel(const PlayerData& data, const PlayerServices& services)
    : PlayerViewModel(UnitAllegiance::ATTACKER, data, services),
      Resources(Section<ClashConfigs>(services.Config)._siegeCampHealth),
      _field(services.Config.ClashAttackerSpawnOffset() - 1) {}

void AttackerViewModel::DepleteHealth(float damage, Unit* attacker) {
    constexpr float reflectedDamage = 2000;
    // A blow equal to the remaining health counts as fatal. The camp then loses nothing and
    // OnAttackerAttacked is not raised, even if there is no attacker to hit back.
    if (_parameters.DefendersUnitsDieOnFatalCampBlow && damage >= Resources.Current()) {
        if (attacker) attacker->DepleteHealth(reflectedDamage, nullptr);
        return;
    }
    Resources.Deplete(damage);
    OnAttackerAttacked();
}

DefenderViewModel::DefenderViewModel(const PlayerData& data, const PlayerServices& services)
    : PlayerViewModel(UnitAllegiance::DEFENDER, data, services),
      _maxHealth(_parameters.IsCastleHealthOverriden ? _parameters.CastleMaxHealthOverride
                                                     : data.MaxHealth * _parameters.CastleHealthModifier),
      _health(_maxHealth),
      _castlePosition(services.Config.ClashNumberOfFields() - 1) {
    engine::LogInfo("Setting Max Health: " + NumberText(_maxHealth));
}

void DefenderViewModel::DepleteHealth(float damage, Unit* attacker) {
    // At 400 health and a modifier of 0.5, a blow of 100 leaves 350, but OnDefenderAttacked still
    // reports 100.
    const float health = _health - _parameters.CastleDamageModifier * damage;
    if (engine::Assign(_health, health)) {
        OnDefenderHealthChanged(health);
        if (health <= 0) OnDefenderHealthDepleted();
    }
    OnDefenderAttacked({attacker, damage});
}

}
