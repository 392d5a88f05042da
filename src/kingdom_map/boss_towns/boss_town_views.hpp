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

// Concerns the boss town of its `_bossTownType`, or else that of the popup or tab in which it sits.
class BossTownView : public engine::Component {
public:
    void Construct(BossTownDataRepository& repository) { _bossTownDataRepository = &repository; }

protected:
    BossTownData& bossTown() const;
    virtual const char* missingTypeError() const { return "No boss island type set to view!"; }

    std::vector<engine::Subscription> _watching;  // while it is on

private:
    void OnDisabled() override { _watching.clear(); }

    BossTownType _bossTownType = BossTownType::Unset;
    BossTownDataRepository* _bossTownDataRepository = nullptr;
    DESCRIBE(BossTownView, (_bossTownType))
};

// Shows a number of the record.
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

// Has a badge on, with their number, while level rewards wait.
class BossTownRewardBadge : public BossTownNumberLabel {
    void OnEnabled() override;

    engine::Ref<engine::Node> _badge;
    DESCRIBE(BossTownRewardBadge, (_badge), BossTownNumberLabel)
};

// The name of the boss town.
class LocalizeBossTownName : public BossTownView {
public:
    void Construct(const BossTownTemplates& templates) { _templates = &templates; }

private:
    void OnEnabled() override;

    engine::Ref<Localize> _text;
    const BossTownTemplates* _templates = nullptr;
    DESCRIBE(LocalizeBossTownName, (_text), BossTownView)
};

// The whole hours that one purchase adds.
class LocalizeAdditionalBossTownTime : public engine::Component {
public:
    void Construct(const ConfigService& config) { _configService = &config; }

private:
    void OnCreated() override;

    engine::Ref<Localize> _text;
    const ConfigService* _configService = nullptr;
    DESCRIBE(LocalizeAdditionalBossTownTime, (_text))
};

// Counts the session down. While none runs it shows the length of the next one.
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

// Runs from full to empty over the session, and stands full while none runs.
class BossTownTimeProgressBar : public BossTownView {
public:
    void Construct(const BossTownService& service) { _bossTownService = &service; }

private:
    void OnFrame(float) override;

    engine::Ref<engine::Bar> _progressBar;
    const BossTownService* _bossTownService = nullptr;
    DESCRIBE(BossTownTimeProgressBar, (_progressBar), BossTownView)
};

// Has a node on once the boss town has opened the next region.
class ShowOnNextRegionUnlocked : public BossTownView {
    void OnStart() override;

    engine::Ref<engine::Node> _objectToControl;
    DESCRIBE(ShowOnNextRegionUnlocked, (_objectToControl), BossTownView)
};

// Holds once a boss town has opened the next region; with `_unlock` off, until then.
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
