#pragma once
#include <glm/vec2.hpp>

#include "foundation/config/unit_creation_data.hpp"
#include "foundation/observable.hpp"
#include "unit_data.hpp"

namespace SFL::Clashes {

class Lane;
class Unit;
class UnitCommand;

using AttackTypes = std::vector<MovementType>;

// What a unit can attack: another unit, the castle or the siege camp.
class IUnitAttackTarget {
public:
    IUnitAttackTarget() = default;
    IUnitAttackTarget(const IUnitAttackTarget&) = delete;
    virtual ~IUnitAttackTarget() = default;

    virtual float Health() const = 0;
    virtual float MaxHealth() const = 0;
    virtual int GetCurrentFieldPosition() const = 0;
    virtual bool CanBeAttackedBy(const AttackTypes& attackTypes) const = 0;
    virtual void DepleteHealth(float damage, Unit* attacker) = 0;  // the attacker can be null
    // The damage that one effect of the attacker's attack deals to this target.
    virtual float DamageOf(const Unit& attacker, int effect) const = 0;
    virtual const Unit* AsUnit() const { return nullptr; }  // null for a building
};

// A unit on a lane. It is kept in memory until the battle is destroyed, even after its death, so pointers to it stay
// valid.
class Unit final : public IUnitAttackTarget {
public:
    Unit(Card card, UnitAllegiance allegiance, Lane& lane, int spawnID);

    const std::string& Id() const { return Template->UnitData->Id; }
    Lane& GetLane() const { return _lane; }
    bool IsAttacker() const { return Allegiance == UnitAllegiance::ATTACKER; }
    int Direction() const { return IsAttacker() ? 1 : -1; }  // 1 if it walks towards higher fields, -1 otherwise
    bool IsKilled() const { return _isKilled; }

    float Health() const override { return _health; }
    float MaxHealth() const override { return Values.MaxHitpoints; }
    int GetCurrentFieldPosition() const override { return CurrentField; }
    bool CanBeAttackedBy(const AttackTypes& attackTypes) const override;
    // A unit whose health is used up stays on the lane until the next turn.
    void DepleteHealth(float damage, Unit* attacker) override;
    float DamageOf(const Unit& attacker, int effect) const override { return attacker.UnitDamage(effect); }
    const Unit* AsUnit() const override { return this; }

    // An attack deals its damage in one part for each effect. The parts are whole numbers; the last one includes the
    // remainder.
    int NumberOfAttackEffects() const;
    float UnitDamage(int effect) const { return partOf(Values.UnitDamage, effect); }
    float CastleDamage(int effect) const { return partOf(Values.CastleDamage, effect); }

    // The field where a move would end; it stops where the enemy's building is within reach.
    int GetTargetField() const;
    void Kill();

    const Card Template;
    const UnitCreationData& Values;
    const UnitAllegiance Allegiance;
    const int SpawnID;  // unique among the units of its side and lane; counts up

    int CurrentField = -1;  // changes when a move is over
    int TargetField = -1;   // the field that its command asked for; the unit may stop earlier because of others
    int CurrentCooldown = 0;
    int CurrentDrainCooldown = 0;
    int NumberOfDrainsPerformed = 0;
    int RoundsDefendingSinceLastDamage = 0;
    const UnitCommand* CurrentCommand = nullptr;
    const IUnitAttackTarget* LastTarget = nullptr;

    // What the views of the unit read.
    glm::vec2 Position{};        // position on the ground, in metres; changes with every step of a move
    Observable<bool> IsRunning;  // stays true between two moves
    mutable engine::Event<IUnitAttackTarget> AttackStarted;
    mutable engine::Event<float> HealthChanged;  // Kill raises it too, with 0, unless the health is already 0
    mutable engine::Event<> ManaDrained;
    mutable engine::Event<Unit> UnitDestroyed;

private:
    void setHealth(float health);
    float partOf(float damage, int effect) const;

    Lane& _lane;
    float _health;
    bool _isKilled = false;
};

}
