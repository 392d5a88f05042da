#pragma once
// Components of the base scene that update the records of the boss towns when the towns change.
#include "engine/core/describe.hpp"
#include "engine/core/world.hpp"

class BossTownData;
class BossTownService;
class TownData;

// On its first frame it calls `watch` for every boss town of the kingdom.
class BossTownsWatcher : public engine::Component {
public:
    void Construct(BossTownService& service) { _bossTownService = &service; }

protected:
    virtual void watch(TownData& town, BossTownData& boss) = 0;

    BossTownService* _bossTownService = nullptr;

private:
    void OnStart() final;
    DESCRIBE(BossTownsWatcher, ())
};

// Starts a boss town's session when one of its producers reaches level 1.
class BossTownsStarter : public BossTownsWatcher {
    void watch(TownData& town, BossTownData& boss) override;
    DESCRIBE(BossTownsStarter, (), BossTownsWatcher)
};

class BossTownsCurrentLevelSetter : public BossTownsWatcher {
    void watch(TownData& town, BossTownData& boss) override;
    DESCRIBE(BossTownsCurrentLevelSetter, (), BossTownsWatcher)
};

class BossTownsHighestLevelSetter : public BossTownsWatcher {
    void watch(TownData& town, BossTownData& boss) override;
    DESCRIBE(BossTownsHighestLevelSetter, (), BossTownsWatcher)
};

// Counts the rewards that can be claimed.
class BossTownRewardChecker : public BossTownsWatcher {
    void watch(TownData& town, BossTownData& boss) override;
    DESCRIBE(BossTownRewardChecker, (), BossTownsWatcher)
};

// Marks the sessions whose time is up. BossTownReseter resets them where the player can see it.
class BossTownsReseter : public engine::Component {
public:
    void Construct(BossTownService& service) { _bossTownService = &service; }

private:
    void OnFrame(float) override;

    BossTownService* _bossTownService = nullptr;
    DESCRIBE(BossTownsReseter, ())
};
