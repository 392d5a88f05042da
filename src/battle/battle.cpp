/*
 * Puts a fight together from its setup and moves it on. The constructor connects the sides, the
 * state, the AI and the reporters; ClashStarted then leads to start, which restarts the timers,
 * and ClashFinished leads to pauseTimers. In between, a scene calls Step, and PlayCard checks
 * slot, lane and mana before the card leaves the hand. Whether the fight is running is worked out
 * from _hasStarted and the result in Game, so there is no third flag to keep in step.
 */
#include "battle.hpp"
#include "foundation/config/clash_ai_sections.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace SFL::Clashes {

std::vector<LaneLayout> BattleSetup::ThreeLanes() {
    constexpr float spacing = 3.75f;
    constexpr float halfWidth = 1.15f;
    std::vector<LaneLayout> lanes;
    for (int id = 0; id < 3; ++id) {
        // Lane 1 is centred on 0. For lane 0 the middle is -3.75, so the lane reaches from -4.9 to
        // -2.6.
        const float middle = spacing * float(id - 1);
        lanes.push_back({id, {.Left = middle - halfWidth, .Top = 11.6f, .Right = middle + halfWidth, .Bottom = -6.5f}});
    }
    return lanes;
}

Battle::Battle(const BattleSetup& setup)
    : _random(setup.Seed),
      _services{setup.Config, setup.Parameters, setup.Observer.ClashActions, _random},
      _observer(setup.Observer),
      RoundTimer(setup.Config.ClashTurnTime()),
      GameTimer(setup.Config),
      Attacker(setup.Attacker, _services),
      Defender(setup.Defender, _services),
      State(setup.Lanes, setup.Config, Attacker, Defender),
      UnitManager(State, Executor, RoundTimer, setup.Config),
      Malus(State, RoundTimer, Attacker.ManaRegenerationTimer, setup.Config),
      Game(State, ClashFinished, setup.Observer),
      AI(State, _services, setup.RiggedAI),
      _reporters(setup.Observer, State, GameTimer),
      _pauses(setup.PauseSignal.Subscribe({this, &Battle::SetPausing})) {
    // No subscription has to be kept for these two: the signals are members of this battle and end
    // with it.
    ClashStarted.Add({this, &Battle::start});
    ClashFinished.Add({this, &Battle::pauseTimers});
}

void Battle::Step(float seconds) {
    State.Blows.Tick(seconds);
    Executor.Tick(seconds);
    if (IsRunning() && !_isPaused) {  // a payment restarts the refill timer, which must not run on during a pause
        Attacker.TickTimers(seconds);
        Defender.TickTimers(seconds);
    }
    AI.Tick(seconds);
    RoundTimer.Tick(seconds);
    GameTimer.Tick(seconds);
    Executor.HaltFinishedUnits();
}

// An empty slot gives false. The lane is not part of the question, so PlayCard can still refuse a
// card that passes here.
bool Battle::CanPlayCard(int slot) const {
    const Card card = Attacker.CardHand.GetCard(slot);
    return card && PlayCardsService::CanPlayCard(Attacker.ManaPool, *card);
}

bool Battle::PlayCard(int slot, int laneId) {
    const Card card = Attacker.CardHand.GetCard(slot);
    Lane* lane = State.FindLane(laneId);
    if (!card) {
        engine::LogError("Couldn't play card " + IdOf(card) + " from cardHand");
        return false;
    }
    if (!lane) {
        engine::LogError("Couldn't spawn unit (" + IdOf(card) + ") with allegiance (ATTACKER) in lane (" +
                         std::to_string(laneId) + "): Didn't recognize spawner for lane.");
        return false;
    }
    // The card leaves the hand only after PlayACard has accepted it, so a refusal leaves the hand
    // as it was.
    if (!PlayCardsService::PlayACard(Attacker.ManaPool, card, *lane, Attacker.Allegiance)) return false;
    Attacker.CardHand.Play(card);
    return true;
}

bool Battle::DiscardCard(int slot) {
    const Card card = Attacker.CardHand.GetCard(slot);
    if (card) Attacker.Discard(card);
    else engine::LogError("Trying to remove a card from an empty slot (" + std::to_string(slot) + ")");
    return card != nullptr;
}

void Battle::SetPausing(bool pause) {
    // Without this check, a resume after the end of the fight would reach the timers that
    // pauseTimers has stopped.
    if (!IsRunning()) return;
    _isPaused = pause;
    for (Countdown* timer : AllTimers()) {
        if (pause) timer->Pause();
        else timer->Resume();
    }
}

std::array<Countdown*, 9> Battle::AllTimers() {
    // A timer that is left out here is neither restarted by start nor stopped by a pause or the
    // end of the fight.
    return {&Attacker.CardDrawTimer,
            &Attacker.ManaUnlockTimer,
            &Attacker.ManaRegenerationTimer,
            &Defender.CardDrawTimer,
            &Defender.ManaUnlockTimer,
            &Defender.ManaRegenerationTimer,
            &AI.Timer,
            &RoundTimer,
            &GameTimer};
}

void Battle::start() {
    if (_hasStarted || Game.Result()) return;
    // Set before the event, so that listeners of OnFightStarted already find the fight running. It
    // also keeps a second ClashStarted from restarting the timers in mid-fight.
    _hasStarted = true;
    for (Countdown* timer : AllTimers()) timer->Restart();
    _observer.InvokeOnFightStarted();
}

void Battle::pauseTimers() {
    // SetPausing can't be used here: the result is stored before ClashFinished is raised, so
    // IsRunning is already false and it would return early.
    for (Countdown* timer : AllTimers()) timer->Pause();
}

}
