#include "flow.hpp"

#include "engine/core/scenes.hpp"
#include "engine/platform/device_info.hpp"
#include "foundation/async_processor.hpp"
#include "military/chests/chest_data.hpp"
#include "military/chests/chest_inventory.hpp"
#include "navigation.hpp"
#include "shell/sound_service.hpp"

namespace SFL::Clashes {

BattleRunner::BattleRunner(const BattleSetup& setup, engine::DeviceInfo& device) : Battle(setup), _device(device) {
    _device.SlowsDownWhenIdle = false;
}

BattleRunner::~BattleRunner() { _device.SlowsDownWhenIdle = true; }

void GameSceneService::Construct(Battle& battle, IClashNavigationHandler& navigation) {
    _battle = &battle;
    Keep(battle.ClashClosed.Subscribe({&navigation, &IClashNavigationHandler::NavigateBack}));
}

engine::Routine GameSceneService::open() {
    const engine::Time& clock = Owner().GetWorld().Clock();
    const double end = clock.Now + _secondsUntilOpened;
    while (clock.Now < end && !_isHurried) co_await engine::NextFrame();
    _battle->ClashOpened();
}

FightStartService::FightStartService(Battle& battle, GameStartView& view)
    : _battle(battle), _view(view), _opening(battle.ClashOpened.Subscribe({this, &FightStartService::playStartView})) {}

void FightStartService::playStartView() {
    if (_battle.Game.Result()) return;  // the player has already conceded
    _animation = _view.AnimationFinished.Subscribe({this, &FightStartService::startBattle});
    _view.Play();
}

void FightStartService::startBattle() {
    _animation.End();
    _battle.Start();
}

GameOverService::GameOverService(Battle& battle, GameOverView& view, IFightRewardService& rewards,
                                 Inventory::IClashInventoryService& chests,
                                 const Communication::GlobalFightParameters& parameters,
                                 Communication::GlobalFightObserver& observer, engine::Scenes& scenes,
                                 engine::World& world, AsyncProcessor& processor)
    : _battle(battle),
      _view(view),
      _rewards(rewards),
      _chests(chests),
      _parameters(parameters),
      _observer(observer),
      _scenes(scenes),
      _time(world.Clock()),
      _processor(processor),
      _finishing(battle.ClashFinished.Subscribe({this, &GameOverService::onFinished})) {}

void GameOverService::onFinished(const ClashFinishedSignalArgs& result) {
    _finishing.End();
    _won = result.Winner == &_battle.Attacker;
    OnGameOver(result.Winner);
    if (_parameters.RiggedFightType == RiggedFightType::Test) _scenes.LoadAlone("FightTestInit");
    else _processor.Start(finalize(result.Conceded));
}

// Errors are only logged, so that the player always gets to the result and can leave it.
engine::Routine GameOverService::finalize(bool conceded) {
    engine::Guard(typeid(GameOverView), [&] { _view.Logo(_won); });
    const double resultDue = _time.Now + MinWaitTime;
    const auto reward = std::make_shared<FightReward>();
    reward->Won = _won;
    try {
        engine::Routine paying = _rewards.CreateRewards(_won, conceded, reward);
        co_await paying;
    } catch (const std::exception& error) {
        engine::LogError(std::string("The rewards of the fight are incomplete: ") + error.what());
    }
    if (_time.Now < resultDue) co_await engine::Seconds(resultDue - _time.Now);
    _animation = _view.AnimationFinished.Subscribe({this, &GameOverService::close});
    _view.Play(*reward, _parameters.CanDiscardChest);
}

void GameOverService::close(const GameOverViewEventArgs& choice) {
    _animation.End();
    _chests.Data().UnclaimedChestId().clear();
    if (_won && !choice.DiscardChest) {
        engine::Guard(typeid(GameOverService), [&] { _chests.AddChest(choice.ChestId); });
        _observer.InvokeOnChectCollected();
    }
    _battle.ClashClosed();
}

ActionGameOverReporter::ActionGameOverReporter(const Battle& battle, GameOverService& gameOver,
                                               Communication::GlobalFightObserver& observer) {
    _gameOver = gameOver.OnGameOver.Subscribe([&battle, &observer](const PlayerViewModel* winner) {
        using enum Communication::GameOverClashAction::Type;
        constexpr float minStandingShare = 0.01f;
        const bool campStands = battle.Attacker.Resources.PercentileFinished() >= minStandingShare;
        const auto defeat = campStands ? Concede : Loss;
        observer.ClashActions.Add(Communication::GameOverClashAction(winner == &battle.Attacker ? Win : defeat));
    });
}

void FightSoundHandler::Construct(ISoundService& sounds, const SoundDatabase& clips, GameOverService& gameOver,
                                  const Battle& battle) {
    _sounds = &sounds;
    _clips = &clips;
    Keep(gameOver.OnGameOver.Subscribe(
        [this, &battle](const PlayerViewModel* winner) { Start(playEnding(winner == &battle.Attacker)); }));
}

engine::Routine FightSoundHandler::playEnding(bool won) {
    _sounds->StopMusic();
    if (won) co_await engine::Seconds(_secondsOfTheFall);
    _sounds->PlayInstancedSound(won ? _clips->FightWon : _clips->FightLost);
    if (won) _sounds->PlayInstancedSound(_clips->FightWon2);
}

void FightSoundHandler::OnDestroyed() { _sounds->ChangeMusic(_clips->DefaultMusic); }

}
