#pragma once
#include "battle/bridge/fight_parameters.hpp"
#include "battle/units/unit.hpp"
#include "hand.hpp"
#include "mana.hpp"
#include "player_data.hpp"

namespace SFL::Clashes {

// What the objects of both sides need.
struct PlayerServices {
    const ConfigService& Config;
    const Communication::GlobalFightParameters& Parameters;
    Communication::ClashActionLog& Log;
    engine::RandomGenerator& Random;
};

// One side of a fight, with its timers, mana and cards. It is also the building that enemy units attack.
class PlayerViewModel : public IUnitAttackTarget {
public:
    void TickTimers(float seconds);
    void Discard(const Card& card);  // puts the card from the hand back into the deck, and adds mana
    float DamageOf(const Unit& attacker, int effect) const override { return attacker.CastleDamage(effect); }

    const UnitAllegiance Allegiance;
    const std::string Name;
    const int Level;
    const std::string Portrait;
    const int ManaPerDiscardedCard;

    Countdown CardDrawTimer;
    Countdown ManaUnlockTimer;
    Countdown ManaRegenerationTimer;
    ManaPoolViewModel ManaPool;
    CardHandViewModel CardHand;
    FastCardDraw FastDraw;

protected:
    PlayerViewModel(UnitAllegiance allegiance, const PlayerData& data, const PlayerServices& services);

    const Communication::GlobalFightParameters& _parameters;
};

// The health of the siege camp.
class AttackerResourcesViewModel {
public:
    explicit AttackerResourcesViewModel(float max) : Max(max), _current(max) {}

    const Observable<float>& Current() const { return _current; }
    float PercentileFinished() const { return _current / Max; }  // the share that is left, in spite of its name
    void Deplete(float damage) { set(_current - damage); }
    void Reset() { set(Max); }

    const float Max;
    engine::Event<> OnResourcesDepleted;  // raised again with every blow on an empty camp

private:
    void set(float value);

    Observable<float> _current;
};

// The player's side: the siege camp. Its health is kept in Resources; the health that it has as a target is always 1.
class AttackerViewModel : public PlayerViewModel {
public:
    AttackerViewModel(const PlayerData& data, const PlayerServices& services);

    float Health() const override { return 1; }
    float MaxHealth() const override { return 1; }
    int GetCurrentFieldPosition() const override { return _field; }
    bool CanBeAttackedBy(const AttackTypes&) const override { return true; }
    void DepleteHealth(float damage, Unit* attacker) override;

    AttackerResourcesViewModel Resources;
    engine::Event<> OnAttackerAttacked;

private:
    int _field;
};

struct DefenderAttackedEventArgs {
    const Unit* Attacker;  // null if no unit has attacked
    float Damage;          // before the fight's CastleDamageModifier is applied
};

// The AI's side: the castle. Its health can fall below 0.
class DefenderViewModel : public PlayerViewModel {
public:
    DefenderViewModel(const PlayerData& data, const PlayerServices& services);

    float Health() const override { return _health; }
    float MaxHealth() const override { return _maxHealth; }
    int GetCurrentFieldPosition() const override { return _castlePosition; }
    bool CanBeAttackedBy(const AttackTypes&) const override { return _health > 0; }
    void DepleteHealth(float damage, Unit* attacker) override;

    // A blow raises the following events in this order.
    engine::Event<float> OnDefenderHealthChanged;
    engine::Event<> OnDefenderHealthDepleted;  // raised again with every blow on a fallen castle
    engine::Event<DefenderAttackedEventArgs> OnDefenderAttacked;

private:
    float _maxHealth;
    float _health;
    int _castlePosition;
};

}
