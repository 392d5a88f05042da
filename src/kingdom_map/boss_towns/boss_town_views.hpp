#pragma once
// The small parts that show something of a boss town. A label's value is the {0} of its text:
//     { "use": "Words", "text": "boss.best", "BossTownMaxLevel": {} }
#include "engine/core/world.hpp"
#include "foundation/config/kinds.hpp"
#include "foundation/observable.hpp"
#include "shell/conditions/condition.hpp"
#include "shell/texts/localize.hpp"

namespace engine {
class Bar;
}
class BossTownData;
class BossTownDataRepository;
class BossTownService;
class BossTownTemplates;
class ConfigService;

// A popup or a tab that is about one boss town.
class IBossTownHolder {
public:
    virtual ~IBossTownHolder() = default;
    virtual ::BossTownData& BossTownData() const = 0;
};

// Base of what shows one boss town: the one named by `_bossTownType`, or else that of the popup or tab around this
// node.
class BossTownView : public engine::Component {
public:
    void Construct(BossTownDataRepository& repository) { _bossTownDataRepository = &repository; }

protected:
    BossTownData& bossTown() const;
    virtual const char* missingTypeError() const { return "No boss island type set to view!"; }

    std::vector<engine::Subscription> _watching;  // active while the component is enabled

private:
    void OnDisabled() override { _watching.clear(); }

    BossTownType _bossTownType = BossTownType::Unset;
    BossTownDataRepository* _bossTownDataRepository = nullptr;
    DESCRIBE(BossTownView, (_bossTownType))
};

// A label that shows a number from the boss town's record.
class BossTownNumberLabel : public BossTownView {
protected:
    void show(const Observable<int>& number);

private:
    engine::Ref<Localize> _text;
    DESCRIBE(BossTownNumberLabel, (_text), BossTownView)
};

class BossTownCurrentLevel : public BossTownNumberLabel {
    void OnEnabled() override;
    DESCRIBE(BossTownCurrentLevel, (), BossTownNumberLabel)
};

class BossTownMaxLevel : public BossTownNumberLabel {
    void OnEnabled() override;
    DESCRIBE(BossTownMaxLevel, (), BossTownNumberLabel)
};

// Shows a badge with the number of level rewards that can be claimed, and hides it when there are none.
class BossTownRewardBadge : public BossTownNumberLabel {
    void OnEnabled() override;

    engine::Ref<engine::Node> _badge;
    DESCRIBE(BossTownRewardBadge, (_badge), BossTownNumberLabel)
};

// Shows the name of the boss town.
class LocalizeBossTownName : public BossTownView {
public:
    void Construct(const BossTownTemplates& templates) { _templates = &templates; }

private:
    void OnEnabled() override;

    engine::Ref<Localize> _text;
    const BossTownTemplates* _templates = nullptr;
    DESCRIBE(LocalizeBossTownName, (_text), BossTownView)
};

// Shows how many whole hours one purchase adds.
class LocalizeAdditionalBossTownTime : public engine::Component {
public:
    void Construct(const ConfigService& config) { _configService = &config; }

private:
    void OnCreated() override;

    engine::Ref<Localize> _text;
    const ConfigService* _configService = nullptr;
    DESCRIBE(LocalizeAdditionalBossTownTime, (_text))
};

// Shows the time left in the session. Without a session it shows the length of the next one.
class BossTownTimer : public BossTownView {
public:
    void Construct(const BossTownService& service) { _bossTownService = &service; }

private:
    const char* missingTypeError() const override { return "No boss island type set to timer!"; }
    void OnEnabled() override;
    engine::Routine countDown();
    void showTime();

    engine::Ref<engine::Label> _text;
    float _timerUpdateFrequency = 0.1f;
    const BossTownService* _bossTownService = nullptr;
    DESCRIBE(BossTownTimer, (_text, _timerUpdateFrequency), BossTownView)
};

// Shows the share of the session's time that is left. Without a session the bar is full.
class BossTownTimeProgressBar : public BossTownView {
public:
    void Construct(const BossTownService& service) { _bossTownService = &service; }

private:
    void OnFrame(float) override;

    engine::Ref<engine::Bar> _progressBar;
    const BossTownService* _bossTownService = nullptr;
    DESCRIBE(BossTownTimeProgressBar, (_progressBar), BossTownView)
};

// Shows a node only after the boss town has unlocked the next region.
class ShowOnNextRegionUnlocked : public BossTownView {
    void OnStart() override;

    engine::Ref<engine::Node> _objectToControl;
    DESCRIBE(ShowOnNextRegionUnlocked, (_objectToControl), BossTownView)
};

// Holds after a boss town has unlocked the next region. With `_unlock` off it holds before that.
class BossTownNextRegionUnlockedCondition : public Condition {
public:
    void Construct(BossTownDataRepository& repository) { _dataRepository = &repository; }

private:
    void Activate() override;

    BossTownType _bossTownType = BossTownType::Unset;
    bool _unlock = true;
    BossTownDataRepository* _dataRepository = nullptr;
    DESCRIBE(BossTownNextRegionUnlockedCondition, (_bossTownType, _unlock), Condition)
};
