#pragma once
// These components sit in the base scene, and keep the records of the boss towns in step with their towns.
#include "engine/core/describe.hpp"
#include "engine/core/world.hpp"

class BossTownData;
class BossTownService;
class ConfigService;
class TownData;

// Begins to watch every boss town of the kingdom on its first frame.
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

// Starts a session with the first level of any producer.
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

// Counts the level rewards that are reached and not yet claimed.
class BossTownRewardChecker : public BossTownsWatcher {
public:
    void Construct(const ConfigService& config) { _configService = &config; }

private:
    void watch(TownData& town, BossTownData& boss) override;
    void count(const TownData& town, BossTownData& boss) const;

    const ConfigService* _configService = nullptr;
    DESCRIBE(BossTownRewardChecker, (), BossTownsWatcher)
};

// Marks the sessions whose time is up. The reset waits until the player can see it.
class BossTownsReseter : public engine::Component {
public:
    void Construct(BossTownService& service) { _bossTownService = &service; }

private:
    void OnFrame(float) override;

    BossTownService* _bossTownService = nullptr;
    DESCRIBE(BossTownsReseter, ())
};
