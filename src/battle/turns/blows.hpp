#pragma once
#include <list>

#include "battle/units/unit.hpp"

namespace SFL::Clashes {

// One effect of an attack, from its wind-up until it hits the target.
struct Blow {
    enum class Stages { WindUp, Delayed, Flying };

    float Damage() const { return Target->DamageOf(*Attacker, Effect); }
    float Progress() const;  // share of the flight that is over, 0 to 1; 1 if the flight time is 0

    int Number;  // unique within a battle
    Unit* Attacker;
    IUnitAttackTarget* Target;
    int Effect;  // index in the attacker's AttackEffects
    AttackEffectTiming Timing;
    Stages Stage = Stages::WindUp;
    float SecondsLeft = 0;  // until the current stage ends
    float FlightTime = 0;   // total seconds of the flight, by the distance to the target when it began
};

// Times all attacks of a battle, and deals their damage. An attacker that dies during the wind-up does not strike; if
// it dies later, its blow hits all the same. A target that dies before the blow arrives takes no damage.
class Blows {
public:
    void StartAttack(Unit& attacker, IUnitAttackTarget& target);
    void Tick(float seconds);  // blows that land in the same step do so in the order in which they were started
    const std::list<Blow>& UnderWay() const { return _blows; }

    // Every blow that raises Left later raises either Landed or Lost. Its address does not change in between.
    engine::Event<Blow> Left;
    engine::Event<Blow> Landed;  // raised just before the damage is dealt
    engine::Event<Blow> Lost;    // the target has died meanwhile

private:
    bool advance(Blow& blow, float seconds);  // returns false when the blow is over

    std::list<Blow> _blows;
    int _nextNumber = 0;
};

}
