#pragma once
#include "economy/currency.hpp"
#include "engine/core/world.hpp"
#include "toolkit/sound/sound_players.hpp"

class ProducerData;
class TownData;
class WorkerNPCViewModel;
namespace engine {
class Animator;
class Camera;
class Label;
class Screen;
}

// A canvas in the world, which faces the camera by itself, stays readable with this: it follows the zoom only half way.
class Billboard : public engine::Component {
public:
    void Construct(const engine::Camera& camera) { _camera = &camera; }

private:
    void OnLateFrame(float) override;

    float _trueSizeAt = 42;  // metres from the camera
    float _minSize = 0;      // as a share of its true size on the screen
    const engine::Camera* _camera = nullptr;
    DESCRIBE(Billboard, (_trueSizeAt, _minSize))
};

// The text that rises from a producer: what it has earned since the last one.
class TickOutputViewModel : public engine::Component {
public:
    void Construct(const engine::Camera& camera, const engine::Screen& screen);

private:
    bool isClearOfHeader() const;
    void OnStart() override;
    void onTick();

    engine::Ref<engine::Label> _moneyText, _gloryText;
    engine::Ref<engine::Animator> _animator;  // with the trigger "Play"
    float _minIntervalBetweenTickDisplaysInSeconds = 2;
    float _topMargin = 0;  // the share of the screen's height in which it does not appear

    const engine::Camera* _camera = nullptr;
    const engine::Screen* _screen = nullptr;
    const ProducerData* _producer = nullptr;
    double _timeOfLastTickDisplay = 0;
    CurrencyAmounts _unshown;
    DESCRIBE(TickOutputViewModel,
             (_moneyText, _gloryText, _animator, _minIntervalBetweenTickDisplaysInSeconds, _topMargin))
};

// The door of a producer. When a level is bought, a worker comes to it from the nearest street, one at a time.
class WorkerErrand : public engine::Component {
    void OnStart() override;
    void send();

    engine::Template<WorkerNPCViewModel> _worker;

    const ProducerData* _producer = nullptr;
    engine::Ref<WorkerNPCViewModel> _underWay;
    DESCRIBE(WorkerErrand, (_worker))
};

// Plays a handful of its clips whenever one of these things happens in the town.
class TownSound : public InstancedSoundPlayer {
public:
    enum class SoundOption {
        MoneyAdded,
        GloryAdded,
        MoneySpent,
        GlorySpent,
        TownLevel,
        TownHallUnlockedChange,
        MultiBuildUnlocked,
        DistributeWorkersUnlocked
    };
    BOOST_DESCRIBE_NESTED_ENUM(SoundOption, MoneyAdded, GloryAdded, MoneySpent, GlorySpent, TownLevel,
                               TownHallUnlockedChange, MultiBuildUnlocked, DistributeWorkersUnlocked)
    TownSound() {
        initialDelay = 0;
        nextSoundStartFactor = 1;
    }
    void Construct(TownData& town);

private:
    void OnEnabled() override {}
    void playRandomClips();

    std::vector<SoundOption> options;
    DESCRIBE(TownSound, (options), InstancedSoundPlayer)
};
