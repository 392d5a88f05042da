#pragma once
#include "ai/defender_agent.hpp"
#include "bridge/fight_observer.hpp"
#include "bridge/reporters.hpp"
#include "engine/core/random.hpp"
#include "game_service.hpp"
#include "turns/malus.hpp"
#include "turns/unit_manager.hpp"

namespace SFL::Clashes {

// What a battle is created from. Everything but the two players' data must outlive the battle.
struct BattleSetup {
    static std::vector<LaneLayout> ThreeLanes();  // lanes 0, 1 and 2 from left to right, with their places in metres

    const ConfigService& Config;
    const Communication::GlobalFightParameters& Parameters;
    const RiggedAISettings& RiggedAI;
    Communication::GlobalFightObserver& Observer;
    PauseFightSignal& PauseSignal;
    const PlayerData& Attacker;
    const PlayerData& Defender;
    std::uint64_t Seed = 0;
    std::vector<LaneLayout> Lanes = ThreeLanes();
};

// One fight with all its rules. The same seed, the same input and the same steps always give the same fight. A scene
// calls Step, passes on the player's input between the steps, and listens to the events.
class Battle {
public:
    explicit Battle(const BattleSetup& setup);  // draws the start cards, and reports a running fight to the observer
    Battle(const Battle&) = delete;

    void Start() { ClashStarted(); }

    // Advances everything in this order: blows, units, the timers of both sides, the AI, the turn, the clock. After a
    // pause or the end of the fight only the timers stand still: the current turn is played to its end.
    void Step(float seconds);

    // The player's input. Attacker.FastDraw and Game.LooseGame belong to it, too. If an action is not possible, it is
    // logged and changes nothing.
    bool CanPlayCard(int slot) const;
    bool PlayCard(int slot, int laneId);
    bool DiscardCard(int slot);

    bool HasStarted() const { return _hasStarted; }
    bool IsRunning() const { return _hasStarted && !Game.Result(); }  // stays true during a pause
    bool IsPaused() const { return _isPaused; }
    void SetPausing(bool pause);  // does nothing unless the fight is running
    std::array<Countdown*, 9> AllTimers();

private:
    void start();
    void pauseTimers();

    engine::RandomGenerator _random;
    PlayerServices _services;
    Communication::GlobalFightObserver& _observer;
    bool _hasStarted = false;
    bool _isPaused = false;

public:  // Each member needs some of those before it.
    ClashOpenedSignal ClashOpened;
    ClashStartedSignal ClashStarted;
    ClashFinishedSignal ClashFinished;
    ClashClosedSignal ClashClosed;

    Countdown RoundTimer;
    Clashes::GameTimer GameTimer;
    AttackerViewModel Attacker;
    DefenderViewModel Defender;
    ClashState State;
    ClashCommandExecutor Executor;
    ClashUnitManager UnitManager;
    ManaRegenerationMalusManager Malus;  // slows the refill of the player's mana
    GameService Game;
    DefenderAgent AI;

private:
    FightReporters _reporters;
    engine::Subscription _pauses;
};

}
