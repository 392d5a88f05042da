#pragma once
#include "economy/kingdom_data.hpp"
#include "economy/templates.hpp"
#include "shell/scenes/scene_conditions.hpp"
#include "toolkit/selection.hpp"

// Fulfilled while the named town passes a test. Without a name, one town that passes is enough.
class TownCondition : public Condition {
public:
    void Construct(MessagingService& messages, KingdomData& kingdom) {
        _messages = &messages;
        _kingdom = &kingdom;
    }

protected:
    template <class... Keys> void checkNowAndOn(Keys... events) {
        (keepWhileActive(_messages->Subscribe(events, {this, &TownCondition::checkCondition})), ...);
        checkCondition();
    }

    MessagingService* _messages = nullptr;
    KingdomData* _kingdom = nullptr;
    engine::AssetName<TownTemplate> _townID;

    void checkCondition();

private:
    virtual bool passes(const TownData& town) const = 0;
    DESCRIBE(TownCondition, (_townID), Condition)
};

class TownUnderConstructionCondition : public TownCondition {
    void Activate() override { checkNowAndOn(TownEvents::TownStartedBuilding, TownEvents::TownFinishedBuilding); }
    bool passes(const TownData& town) const override;
    DESCRIBE(TownUnderConstructionCondition, (), TownCondition)
};

// Fulfilled from the end of the building time until the player taps the finished town.
class TownFinishedBuildingCondition : public TownCondition {
    void Activate() override { checkNowAndOn(TownEvents::TownFinishedBuilding, TownEvents::TownLevelChanged); }
    bool passes(const TownData& town) const override;
    DESCRIBE(TownFinishedBuildingCondition, (), TownCondition)
};

// Fulfilled while the player has the building material for the town, whether or not it stands already.
class TownAffordableCondition : public TownCondition {
    void Activate() override;
    bool passes(const TownData& town) const override { return town.TownBuildData.EnoughCurrencyToBuild; }
    DESCRIBE(TownAffordableCondition, (), TownCondition)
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

// Tells only whether the town had a helper when the condition became active.
class HelperHiredCondition : public TownCondition {
    void Activate() override { checkNowAndOn(); }
    bool passes(const TownData& town) const override {
        return town.WorkerManagerData.Recruited || town.MultiBuildUnlocked;
    }
    DESCRIBE(HelperHiredCondition, (), TownCondition)
};

// The name of the town is required.
class BuildingSelectedCondition : public TownCondition {
protected:
    SelectableID _selectableID = SelectableID::Unset;

private:
    void Activate() override;
    bool passes(const TownData& town) const override;
    DESCRIBE(BuildingSelectedCondition, (_selectableID), TownCondition)
};

// If the name of the town is missing, the condition never changes after it was activated.
class ProducerSelectedCondition : public BuildingSelectedCondition {
    void Activate() override;
    DESCRIBE(ProducerSelectedCondition, (), BuildingSelectedCondition)
};

// Fulfilled while a producer of the given type passes a test. Without a type, one producer that passes is enough.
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

// If the town or the type is missing, the condition never changes after it was activated.
class ProducerOutputUpgradePossibleCondition : public ProducerCondition {
    void Activate() override;
    bool passes(const ProducerData& producer) const override;
    DESCRIBE(ProducerOutputUpgradePossibleCondition, (), ProducerCondition)
};

// Fulfilled for a moment at the end of each tick of a producer of the given type, or of any producer without a type.
class ProducerTickFinishedCondition : public Condition {
public:
    void Construct(MessagingService& messages) { _messages = &messages; }

private:
    void Activate() override;

    MessagingService* _messages = nullptr;
    ProducerType _producerType = ProducerType::Undefined;
    DESCRIBE(ProducerTickFinishedCondition, (_producerType), Condition)
};

// Always fulfilled, as producers have neither an efficiency nor a tap factor that could be too low.
class ProducerEfficiencyLargerEqualsCondition : public Condition {
    void Activate() override { setFulfilled(true); }
    DESCRIBE(ProducerEfficiencyLargerEqualsCondition, (), Condition)
};
class ProducerTappedFactorLargerAsCondition : public ProducerEfficiencyLargerEqualsCondition {
    DESCRIBE(ProducerTappedFactorLargerAsCondition, (), ProducerEfficiencyLargerEqualsCondition)
};

// Fulfilled while a certain town is being loaded.
class TownLoadingCondition : public SceneCondition {
protected:
    void holdBetween(EventKey<TownData&> beginning, EventKey<TownData&> end);
    engine::AssetName<TownTemplate> _targetTownID;

private:
    void Activate() override { holdBetween(TownEvents::TownLoading, TownEvents::TownLoaded); }
    DESCRIBE(TownLoadingCondition, (_targetTownID), SceneCondition)
};

// Fulfilled while the player is in a certain town.
class TownLoadedCondition : public TownLoadingCondition {
    void Activate() override;
    DESCRIBE(TownLoadedCondition, (), TownLoadingCondition)
};

// The next two conditions are about the scene with the buildings of a town.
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
