#pragma once
#include "economy/kingdom_data.hpp"
#include "shell/scenes/scene_conditions.hpp"
#include "toolkit/selection.hpp"

// Holds while the named town passes a test; without a name, while any town does.
class TownCondition : public Condition {
public:
    void Construct(MessagingService& messages, KingdomData& kingdom) {
        _messages = &messages;
        _kingdom = &kingdom;
    }

protected:
    template <class... Keys> void checkNowAndOn(Keys... events) {
        (watch(_messages->Subscribe(events, {this, &TownCondition::checkCondition})), ...);
        checkCondition();
    }

    MessagingService* _messages = nullptr;
    KingdomData* _kingdom = nullptr;
    std::string _townID;

private:
    virtual bool passes(const TownData& town) const = 0;
    void checkCondition();
    DESCRIBE(TownCondition, (_townID), Condition)
};

class TownUnderConstructionCondition : public TownCondition {
    void Activate() override { checkNowAndOn(TownEvents::TownStartedBuilding, TownEvents::TownFinishedBuilding); }
    bool passes(const TownData& town) const override;
    DESCRIBE(TownUnderConstructionCondition, (), TownCondition)
};

// From the end of the building time until the player opens the town.
class TownFinishedBuildingCondition : public TownCondition {
    void Activate() override { checkNowAndOn(TownEvents::TownFinishedBuilding, TownEvents::TownLevelChanged); }
    bool passes(const TownData& town) const override;
    DESCRIBE(TownFinishedBuildingCondition, (), TownCondition)
};

class TownLevelReachedCondition : public TownCondition {
    void Activate() override { checkNowAndOn(TownEvents::TownLevelChanged); }
    bool passes(const TownData& town) const override { return *town.Level >= _levelToReach; }

    int _levelToReach = 0;
    DESCRIBE(TownLevelReachedCondition, (_levelToReach), TownCondition)
};

class TownLevelLessThanCondition : public TownCondition {
    void Activate() override { checkNowAndOn(TownEvents::TownLevelChanged); }
    bool passes(const TownData& town) const override { return *town.Level < _levelMaximum; }

    int _levelMaximum = 0;
    DESCRIBE(TownLevelLessThanCondition, (_levelMaximum), TownCondition)
};

class TownHallUnlockedCondition : public TownCondition {
    void Activate() override { checkNowAndOn(TownEvents::TownLevelChanged); }
    bool passes(const TownData& town) const override { return town.TownHallUnlocked; }
    DESCRIBE(TownHallUnlockedCondition, (), TownCondition)
};

// It needs its town's name.
class BuildingSelectedCondition : public TownCondition {
protected:
    SelectableID _selectableID = SelectableID::Unset;

private:
    void Activate() override;
    bool passes(const TownData& town) const override;
    DESCRIBE(BuildingSelectedCondition, (_selectableID), TownCondition)
};

// Without its town's name it keeps its first answer.
class ProducerSelectedCondition : public BuildingSelectedCondition {
    void Activate() override;
    DESCRIBE(ProducerSelectedCondition, (), BuildingSelectedCondition)
};

// The same for a test of the town's producer of one type; without a type, of any.
class ProducerCondition : public TownCondition {
protected:
    ProducerType _producerType = ProducerType::Undefined;

private:
    bool passes(const TownData& town) const final;
    virtual bool passes(const ProducerData& producer) const = 0;
    DESCRIBE(ProducerCondition, (_producerType), TownCondition)
};

class ProducerOutputLevelReachedCondition : public ProducerCondition {
    void Activate() override { checkNowAndOn(ProducerEvents::ProducerOutputLevelChange); }
    bool passes(const ProducerData& producer) const override { return *producer.OutputLevel >= _levelToReach; }

    int _levelToReach = 0;
    DESCRIBE(ProducerOutputLevelReachedCondition, (_levelToReach), ProducerCondition)
};

// Without both a town and a type it keeps its first answer.
class ProducerOutputUpgradePossibleCondition : public ProducerCondition {
    void Activate() override;
    bool passes(const ProducerData& producer) const override;
    DESCRIBE(ProducerOutputUpgradePossibleCondition, (), ProducerCondition)
};

// Holds for a moment at the end of each tick of a type of producer, or of any.
class ProducerTickFinishedCondition : public Condition {
public:
    void Construct(MessagingService& messages) { _messages = &messages; }

private:
    void Activate() override;

    MessagingService* _messages = nullptr;
    ProducerType _producerType = ProducerType::Undefined;
    DESCRIBE(ProducerTickFinishedCondition, (_producerType), Condition)
};

// Producers have neither an efficiency nor a tap factor that could fall short.
class ProducerEfficiencyLargerEqualsCondition : public Condition {
    void Activate() override { setFulfilled(true); }
    DESCRIBE(ProducerEfficiencyLargerEqualsCondition, (), Condition)
};
class ProducerTappedFactorLargerAsCondition : public ProducerEfficiencyLargerEqualsCondition {
    DESCRIBE(ProducerTappedFactorLargerAsCondition, (), ProducerEfficiencyLargerEqualsCondition)
};

// Holds while the player is on his way into a town.
class TownLoadingCondition : public SceneCondition {
protected:
    void holdBetween(EventKey<TownData&> beginning, EventKey<TownData&> end);
    std::string _targetTownID;

private:
    void Activate() override { holdBetween(TownEvents::TownLoading, TownEvents::TownLoaded); }
    DESCRIBE(TownLoadingCondition, (_targetTownID), SceneCondition)
};

// Holds while the player is in that town.
class TownLoadedCondition : public TownLoadingCondition {
    void Activate() override;
    DESCRIBE(TownLoadedCondition, (), TownLoadingCondition)
};

// The same two for the scene with a town's buildings.
class TownContentLoadingCondition : public SceneLoadingCondition {
    std::string targetScene() const override { return engine::NameOf(_targetTownContent); }

    TownContentSceneName _targetTownContent = TownContentSceneName::Undefinied;
    DESCRIBE(TownContentLoadingCondition, (_targetTownContent), SceneLoadingCondition)
};

class TownContentLoadedCondition : public SceneLoadedCondition {
    std::string targetScene() const override { return engine::NameOf(_targetTownContent); }

    TownContentSceneName _targetTownContent = TownContentSceneName::Undefinied;
    DESCRIBE(TownContentLoadedCondition, (_targetTownContent), SceneLoadedCondition)
};
