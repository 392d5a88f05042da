#pragma once
// The phases of a fight, from the loaded scene until the player leaves: opened, started, finished, closed.
#include "battle/battle.hpp"
#include "phase_views.hpp"

class AsyncProcessor;
class ISoundService;
class SoundDatabase;

namespace engine {
class DeviceInfo;
class Scenes;
}
namespace SFL::Inventory {
class IClashInventoryService;
}

namespace SFL::Clashes {

class IClashNavigationHandler;

// Owns the battle of the scene, and calls Step. While it exists, the device draws all frames, even if there is no
// input.
class BattleRunner : public engine::Hooks {
public:
    BattleRunner(const BattleSetup& setup, engine::DeviceInfo& device);
    ~BattleRunner() override;

    Clashes::Battle Battle;

private:
    void Tick(float seconds) override { Battle.Step(seconds); }

    engine::DeviceInfo& _device;
};

// Opens the fight some seconds after the scene was loaded, and leaves the scene when the fight is closed.
class GameSceneService : public engine::Component {
public:
    void Construct(Battle& battle, IClashNavigationHandler& navigation);
    void Hurry() { _isHurried = true; }  // opens the fight at once

private:
    void OnStart() override { Start(open()); }
    engine::Routine open();

    float _secondsUntilOpened = 4;
    bool _isHurried = false;
    Battle* _battle = nullptr;
    DESCRIBE(GameSceneService, (_secondsUntilOpened, Hurry))
};

// Plays the start animation when the fight is opened. Then it starts the battle.
class FightStartService : public engine::Hooks {
public:
    FightStartService(Battle& battle, GameStartView& view);

private:
    void playStartView();
    void startBattle();

    Battle& _battle;
    GameStartView& _view;
    engine::Subscription _opening, _animation;
};

// Shows the logo, the rewards and the result at the end of a fight, and adds the chest. After a developer's test fight
// it restarts the test scene instead.
class GameOverService : public engine::Object, public engine::Hooks {
public:
    static constexpr double MinWaitTime = 2.5;  // seconds from the logo to the result

    GameOverService(Battle& battle, GameOverView& view, IFightRewardService& rewards,
                    Inventory::IClashInventoryService& chests, const Communication::GlobalFightParameters& parameters,
                    Communication::GlobalFightObserver& observer, engine::Scenes& scenes, engine::World& world,
                    AsyncProcessor& processor);

    engine::Event<const PlayerViewModel*> OnGameOver;  // passes the winner

private:
    void onFinished(const ClashFinishedSignalArgs& result);
    engine::Routine finalize(bool conceded);
    void close(const GameOverViewEventArgs& choice);

    Battle& _battle;
    GameOverView& _view;
    IFightRewardService& _rewards;
    Inventory::IClashInventoryService& _chests;
    const Communication::GlobalFightParameters& _parameters;
    Communication::GlobalFightObserver& _observer;
    engine::Scenes& _scenes;
    const engine::Time& _time;
    AsyncProcessor& _processor;
    bool _won = false;
    engine::Subscription _finishing, _animation;
};

// Adds the result to the fight's log.
class ActionGameOverReporter : public engine::Hooks {
public:
    ActionGameOverReporter(const Battle& battle, GameOverService& gameOver,
                           Communication::GlobalFightObserver& observer);

private:
    engine::Subscription _gameOver;
};

// At the end of the fight, it replaces the music by a sound for victory or defeat. The one for victory waits until the
// castle has fallen. When the scene is left, the usual music starts again.
class FightSoundHandler : public engine::Component {
public:
    void Construct(ISoundService& sounds, const SoundDatabase& clips, GameOverService& gameOver, const Battle& battle);

private:
    void OnDestroyed() override;
    engine::Routine playEnding(bool won);

    float _secondsOfTheFall = 0;
    ISoundService* _sounds = nullptr;
    const SoundDatabase* _clips = nullptr;
    DESCRIBE(FightSoundHandler, (_secondsOfTheFall))
};

}
