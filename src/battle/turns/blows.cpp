#include "blows.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace SFL::Clashes {

float Blow::Progress() const {
    if (Stage != Stages::Flying) return 0;
    return FlightTime > 0 ? std::clamp(1 - SecondsLeft / FlightTime, 0.f, 1.f) : 1;
}

// The share of the full flight time that a blow needs for its distance. A blow from an air unit on a ground target
// always needs the full time.
static float distanceFactorOf(const Blow& blow) {
    const auto flies = [](const Unit* unit) { return unit && unit->Values.MovementType == MovementType::Air; };
    if (flies(blow.Attacker) && !flies(blow.Target->AsUnit())) return 1;
    const int distance = std::abs(blow.Attacker->CurrentField - blow.Target->GetCurrentFieldPosition());
    return std::min(float(distance) / float(std::max(blow.Attacker->Values.Reach, 1)), 1.f);
}

void Blows::StartAttack(Unit& attacker, IUnitAttackTarget& target) {
    const UnitData& kind = *attacker.Template->UnitData;
    for (int effect = 0; effect < attacker.NumberOfAttackEffects(); ++effect)
        _blows.push_back({.Number = _nextNumber++,
                          .Attacker = &attacker,
                          .Target = &target,
                          .Effect = effect,
                          .Timing = kind.AttackEffects.empty() ? AttackEffectTiming() : kind.AttackEffects[effect],
                          .SecondsLeft = kind.AttackTime});
    attacker.AttackStarted(target);
}

void Blows::Tick(float seconds) {
    for (auto blow = _blows.begin(); blow != _blows.end();)
        blow = advance(*blow, seconds) ? std::next(blow) : _blows.erase(blow);
}

bool Blows::advance(Blow& blow, float seconds) {
    using enum Blow::Stages;
    blow.SecondsLeft -= seconds;
    if (blow.Stage == WindUp) {
        if (blow.Attacker->IsKilled()) return false;
        if (blow.SecondsLeft > 0) return true;
        blow.Stage = Delayed;
        blow.SecondsLeft += blow.Timing.Delay;
    }
    if (blow.Stage == Delayed) {
        if (blow.SecondsLeft > 0) return true;
        blow.Stage = Flying;
        blow.FlightTime = blow.Timing.FlightTime * distanceFactorOf(blow);
        blow.SecondsLeft += blow.FlightTime;
        Left(blow);
    }
    const bool hasArrived = blow.SecondsLeft <= 0;
    const Unit* victim = blow.Target->AsUnit();
    if (victim && victim->IsKilled() && (hasArrived || blow.Timing.IsProjectile)) {
        Lost(blow);
        return false;
    }
    if (!hasArrived) return true;
    Landed(blow);
    blow.Target->DepleteHealth(blow.Damage(), blow.Attacker);
    return false;
}

}
