#pragma once
#include "ai/defender_agent.hpp"
#include "bridge/fight_observer.hpp"
#include "bridge/reporters.hpp"
#include "engine/core/random.hpp"
#include "game_service.hpp"
#include "turns/malus.hpp"
#include "turns/unit_manager.hpp"

namespace SFL::Clashes {

// What a battle is made of. All but the two players' data must outlive it.
struct BattleSetup {
    static std::vector<LaneLayout> ThreeLanes();  // 0, 1 and 2 from the left, in metres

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

// One fight with all its rules. The same seed, inputs and steps give the same fight. A scene only steps it, hands the
// player's input in between the steps, and listens.
class Battle {
public:
    explicit Battle(const BattleSetup& setup);  // the start cards are drawn, and the observer is in a fight
    Battle(const Battle&) = delete;

    void Start() { ClashStarted(); }

    // Blows land, units walk, both sides' timers run, the AI decides, a turn begins, the clock runs. A pause and the
    // end of the fight stop only the timers: the turn that has begun is played out.
    void Step(float seconds);

    // The player's input, with Attacker.FastDraw and Game.LooseGame. A refusal is logged and changes nothing.
    bool CanPlayCard(int slot) const;
    bool PlayCard(int slot, int laneId);
    bool DiscardCard(int slot);

    bool HasStarted() const { return _hasStarted; }
    bool IsRunning() const { return _hasStarted && !Game.Result(); }  // also while it is paused
    bool IsPaused() const { return _isPaused; }
    void SetPausing(bool pause);  // as the pause signal does: only while the fight is running
    std::array<Countdown*, 9> AllTimers();

private:
    void start();
    void pauseTimers();

    engine::RandomGenerator _random;
    PlayerServices _services;
    Communication::GlobalFightObserver& _observer;
    bool _hasStarted = false;
    bool _isPaused = false;

public:  // in the order in which they need each other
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
    ManaRegenerationMalusManager Malus;  // on the player's mana
    GameService Game;
    DefenderAgent AI;

private:
    FightReporters _reporters;
    engine::Subscription _pauses;
};

}
