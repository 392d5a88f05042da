#pragma once
#include "engine/core/world.hpp"
#include "toolkit/sound/sound_players.hpp"

class ProducerData;
class TownData;
class WorkerNPCViewModel;
namespace engine {
class Animator;
class Camera;
class Interface;
class Label;
class Screen;
}

// The text that rises from a producer. It shows what the producer has earned since its last text.
class TickOutputViewModel : public engine::Component {
public:
    void Construct(const engine::Camera& camera, const engine::Screen& screen, const engine::Interface& interface);

private:
    bool isClearOfHeader() const;
    bool makesWay() const;
    bool covers(const TickOutputViewModel& other) const;
    glm::vec2 sizeInPixels() const;
    bool isBehindHud() const;
    void OnStart() override;
    void onTick();

    engine::Ref<engine::Label> _moneyText, _gloryText;
    engine::Ref<engine::Animator> _animator;  // must have the trigger "Play"
    float _minIntervalBetweenTickDisplaysInSeconds = 2;
    float _topMargin = 0;   // the share of the screen's height, from the top, in which the text is not shown
    int _hudSortOrder = 0;  // of the canvas with the panels and buttons

    const engine::Camera* _camera = nullptr;
    const engine::Screen* _screen = nullptr;
    const engine::Interface* _interface = nullptr;
    const ProducerData* _producer = nullptr;
    double _timeOfLastTickDisplay = 0;
    double _skippedMoneyToDisplay = 0, _skippedGloryToDisplay = 0;  // the ticks since the last text
    DESCRIBE(TickOutputViewModel,
             (_moneyText, _gloryText, _animator, _minIntervalBetweenTickDisplaysInSeconds, _topMargin, _hudSortOrder))
};

// The door of a producer. When a level is bought, a worker walks to it from the nearest waypoint, one at a time.
class WorkerErrand : public engine::Component {
    void OnStart() override;
    void send();

    engine::Template<WorkerNPCViewModel> _worker;

    const ProducerData* _producer = nullptr;
    engine::Ref<WorkerNPCViewModel> _underWay;
    DESCRIBE(WorkerErrand, (_worker))
};

// Plays some of its clips whenever one of the chosen events happens in the town.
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
