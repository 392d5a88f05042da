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
    virtual void DepleteHealth(float damage, Unit* attacker) = 0;        // the attacker may be none
    virtual float DamageOf(const Unit& attacker, int effect) const = 0;  // what that part of an attack deals to it
    virtual const Unit* AsUnit() const { return nullptr; }               // none for a building
};

// A unit on a lane. It stays in memory as long as its battle, also after it was killed, so others may point to it.
class Unit final : public IUnitAttackTarget {
public:
    Unit(Card card, UnitAllegiance allegiance, Lane& lane, int spawnID);

    const std::string& Id() const { return Template->UnitData->Id; }
    Lane& GetLane() const { return _lane; }
    bool IsAttacker() const { return Allegiance == UnitAllegiance::ATTACKER; }
    int Direction() const { return IsAttacker() ? 1 : -1; }  // in fields
    bool IsKilled() const { return _isKilled; }

    float Health() const override { return _health; }
    float MaxHealth() const override { return Values.MaxHitpoints; }
    int GetCurrentFieldPosition() const override { return CurrentField; }
    bool CanBeAttackedBy(const AttackTypes& attackTypes) const override;
    void DepleteHealth(float damage, Unit* attacker) override;  // without health it lies there until the next turn
    float DamageOf(const Unit& attacker, int effect) const override { return attacker.UnitDamage(effect); }
    const Unit* AsUnit() const override { return this; }

    // The damage of one of the effects of an attack: a whole number, and the last one takes the rest.
    int NumberOfAttackEffects() const;
    float UnitDamage(int effect) const { return partOf(Values.UnitDamage, effect); }
    float CastleDamage(int effect) const { return partOf(Values.CastleDamage, effect); }

    int GetTargetField() const;  // where a move would end: never nearer to the building than its reach needs
    void Kill();

    const Card Template;
    const UnitCreationData& Values;
    const UnitAllegiance Allegiance;
    const int SpawnID;  // counts the units of one side of one lane

    int CurrentField = -1;  // changes when a move ends
    int TargetField = -1;   // what its command asked for, before the moves were settled
    int CurrentCooldown = 0;
    int CurrentDrainCooldown = 0;
    int NumberOfDrainsPerformed = 0;
    int RoundsDefendingSinceLastDamage = 0;
    const UnitCommand* CurrentCommand = nullptr;
    const IUnitAttackTarget* LastTarget = nullptr;

    // What its look follows.
    glm::vec2 Position{};        // in the units of its lane's rectangle; changes with every step of a move
    Observable<bool> IsRunning;  // stays true from one move to the next
    mutable engine::Event<IUnitAttackTarget> AttackStarted;
    mutable engine::Event<float> HealthChanged;  // Kill raises it too, with 0, unless the health is 0 already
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
