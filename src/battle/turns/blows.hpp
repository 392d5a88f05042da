#pragma once
#include <list>

#include "battle/units/unit.hpp"

namespace SFL::Clashes {

// One effect of an attack on its way to the target.
struct Blow {
    enum class Stages { WindUp, Delayed, Flying };

    float Damage() const { return Target->DamageOf(*Attacker, Effect); }
    float Progress() const;  // of its flight, 0 to 1; a flight of no length is at its target

    int Number;  // never used twice in a battle
    Unit* Attacker;
    IUnitAttackTarget* Target;
    int Effect;  // its index among the attacker's AttackEffects
    AttackEffectTiming Timing;
    Stages Stage = Stages::WindUp;
    float SecondsLeft = 0;  // of its stage
    float FlightTime = 0;   // for the distance at which it left
};

// Times all attacks of a battle, and deals their damage. A unit that is killed while it still winds up strikes no more;
// what has left it lands all the same. A target that is killed meanwhile gets nothing.
class Blows {
public:
    void StartAttack(Unit& attacker, IUnitAttackTarget& target);
    void Tick(float seconds);  // blows that land in one step do so in the order of their attacks
    const std::list<Blow>& UnderWay() const { return _blows; }

    // A blow that has left raises one of the other two, and keeps its address until then.
    engine::Event<Blow> Left;
    engine::Event<Blow> Landed;  // just before its damage is dealt
    engine::Event<Blow> Lost;    // its target is gone

private:
    bool advance(Blow& blow, float seconds);  // false when it is over

    std::list<Blow> _blows;
    int _nextNumber = 0;
};

}
