#pragma once

#include "backend/save/save_syncer.hpp"
#include "camera.hpp"
#include "clash/field/effects.hpp"
#include "clash/hand/setup.hpp"
#include "engine/core/scenes.hpp"
#include "engine/platform/device_info.hpp"
#include "flow.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/messaging_service.hpp"
#include "in_fight.hpp"
#include "military/chests/chest_inventory.hpp"
#include "navigation.hpp"
#include "player_views.hpp"
#include "settings.hpp"
#include "shell/scenes/navigation.hpp"
#include "shell/scenes/scene_loading_service.hpp"
#include "timer_views.hpp"

namespace SFL::Clashes {

// Binds the services of the fight's scene. The data of both players and the fight's parameters must be set before.
class ClashSceneInstaller : public engine::Installer {
    void Install(engine::Container& context) override {
        context.Instance(_uiInformation);
        context.Instance(_sceneInformation);
        context.Instance(*_gameStartView);
        context.Instance(*_gameOverView);
        context.Instance(setupIn(context));
        context.Single<BattleRunner>();
        context.Instance(context.Get<BattleRunner>().Battle);
        context.Single<FightStartService>();
        context.Single<GameOverService>();
        context.Single<ActionGameOverReporter>();
        context.Single<AttackTargetViews>();
        clash::hand::Bind(context);
    }

    BattleSetup setupIn(engine::Container& context) const {
        return {.Config = context.Get<ConfigService>(),
                .Parameters = context.Get<Communication::GlobalFightParameters>(),
                .RiggedAI = context.Get<RiggedAISettings>(),
                .Observer = context.Get<Communication::GlobalFightObserver>(),
                .PauseSignal = context.Get<PauseFightSignal>(),
                .Attacker = context.Get<AttackerDataHandler>().Data,
                .Defender = context.Get<DefenderDataHandler>().Data,
                .Seed = _seed.value_or(unsigned(engine::RandomGenerator().NextBits())),
                .Lanes = lanes()};
    }

    std::vector<LaneLayout> lanes() const {
        std::vector<LaneLayout> layouts;
        for (const engine::Ref<engine::Node>& lane : _lanes) {
            const glm::vec2 middle = BattlePlace(lane->Local().Position);
            const glm::vec2 low = middle - _laneSize / 2.f;
            const glm::vec2 high = middle + _laneSize / 2.f;
            layouts.push_back({int(layouts.size()), {low.x, high.y, high.x, low.y}});
        }
        return layouts;
    }

    UIInformation _uiInformation;
    SceneInformation _sceneInformation;
    engine::Ref<GameStartView> _gameStartView;
    engine::Ref<GameOverView> _gameOverView;
    std::vector<engine::Ref<engine::Node>> _lanes;  // the middle of each lane, in the order of their ids
    glm::vec2 _laneSize{1};
    std::optional<unsigned> _seed;  // with a fixed seed every fight has the same cards and the same AI; empty: random
    DESCRIBE(ClashSceneInstaller,
             (_uiInformation, _sceneInformation, _gameStartView, _gameOverView, _lanes, _laneSize, _seed))
};

// Tells the save handler when a fight starts or ends. It saves the game after the fight.
class SaveAfterFight : public engine::Hooks {
public:
    SaveAfterFight(const Communication::GlobalFightObserver& observer, DataSaveHandler& saves)
        : _changes(observer.IsInFight.Subscribe([&] { saves.SetInFight(observer.IsInFight); })) {}

private:
    engine::Subscription _changes;
};

// Pauses the fight while the check of the save game, after a long absence, covers it and takes the player's input.
class PauseDuringSaveCheck : public engine::Object, public engine::Hooks {
public:
    PauseDuringSaveCheck(SaveSyncer& syncer, PauseFightSignal& pause)
        : _syncer(syncer),
          _pause(pause),
          _pauses(pause.Subscribe([this](bool isPaused) { _isPaused = isPaused; })),
          _checks(syncer.IsChecking.Subscribe({this, &PauseDuringSaveCheck::follow})) {}

private:
    void follow() {
        if (_syncer.IsChecking) _isOwnPause = !_isPaused;  // it may be paused already, by a lesson or by the settings
        if (_isOwnPause) _pause(_syncer.IsChecking);
    }

    const SaveSyncer& _syncer;
    PauseFightSignal& _pause;
    bool _isPaused = false, _isOwnPause = false;
    engine::Subscription _pauses, _checks;
};

}
