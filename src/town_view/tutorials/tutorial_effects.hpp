#pragma once
// Effects of tutorial steps in the kingdom. Those that need a town's buildings do nothing if the player has left the
// town.
#include "economy/wallets.hpp"
#include "engine/ui/label.hpp"
#include "shell/texts/localize.hpp"
#include "shell/tutorials/tutorial_view.hpp"
#include "toolkit/camera/focus_points.hpp"
#include "toolkit/effects/flying_icons.hpp"
#include "toolkit/selection.hpp"

class BuildingViewModelHandler;
class CameraService;
class ConfigService;
class InventoryService;

// Moves the camera to a producer, or to the town hall if the type is missing.
class FocusBuilding : public TutorialEffect {
public:
    void Construct(BuildingViewModelHandler& buildings) { _buildings = &buildings; }

private:
    engine::Callback<> action() const override;

    BuildingViewModelHandler* _buildings = nullptr;
    std::optional<ProducerType> _producerType;
    float _moveTime = 1, _zoomTime = 1;
    engine::Ease _moveEaseMode = engine::Ease::SineOut, _zoomEaseMode = engine::Ease::SineOut;
    DESCRIBE(FocusBuilding, (_producerType, _moveTime, _zoomTime, _moveEaseMode, _zoomEaseMode), TutorialEffect)
};

// Moves the camera to one of the scene's focus points.
class FocusPoint : public TutorialEffect {
public:
    void Construct(CameraFocusPointsRepository& points) { _points = &points; }

private:
    engine::Callback<> action() const override;

    CameraFocusPointsRepository* _points = nullptr;
    CameraFocusPointID _focusPointID = CameraFocusPointID::TownOverview;
    float _scrollTime = 0.75f, _zoomTime = 0.75f;
    engine::Ease _easeMode = engine::Ease::SineOut;
    DESCRIBE(FocusPoint, (_focusPointID, _scrollTime, _zoomTime, _easeMode), TutorialEffect)
};

// Moves the camera of the map to a town.
class FocusRegionTownOnTutorialSolve : public TutorialEffect {
public:
    FocusRegionTownOnTutorialSolve() {
        _moment = TutorialMoment::Solved;
        _delay = 0.33f;
    }
    void Construct(ScreenPositionsRepository& positions, CameraService& cameras) {
        _positions = &positions;
        _cameras = &cameras;
    }

private:
    engine::Callback<> action() const override;

    const ScreenPositionsRepository* _positions = nullptr;
    const CameraService* _cameras = nullptr;
    std::string _townID;
    glm::vec3 _offset{0};  // from the town to the place at which the camera looks
    float _tweenDuration = 1;
    engine::Ease _mode = engine::Ease::SineOut;
    DESCRIBE(FocusRegionTownOnTutorialSolve, (_townID, _offset, _tweenDuration, _mode), TutorialEffect)
};

// Deselects everything in a town, except for the building that the step is about.
class ClearSelection : public TutorialEffect {
public:
    void Construct(KingdomData& kingdom, ObjectSelectionService& selections);

private:
    engine::Callback<> action() const override;

    std::string _townID;
    std::string _keptID;  // empty: no building stays selected
    TownData* _town = nullptr;
    ObjectSelectionService* _selections = nullptr;
    DESCRIBE(ClearSelection, (_townID, _keptID), TutorialEffect)
};

// Gives a town the Money that is missing for building a certain producer: as much as was missing when the step was
// shown, even if the town has earned it since.
class TopUpMoney : public TutorialEffect {
public:
    void Construct(KingdomData& kingdom, SoftCurrencyService& currencies, const ConfigService& config);

private:
    engine::Callback<> action() const override;

    std::string _townID;
    ProducerType _producerToBuildID = ProducerType::Undefined;
    TownData* _town = nullptr;
    double _lack = 0;
    SoftCurrencyService* _currencies = nullptr;
    DESCRIBE(TopUpMoney, (_townID, _producerToBuildID), TutorialEffect)
};

// Gives the player the items that the step explains, but only once.
class TutorialAddItem : public TutorialEffect {
public:
    TutorialAddItem() { _moment = TutorialMoment::FirstDisplay; }
    void Construct(InventoryService& inventory) { _inventory = &inventory; }

private:
    virtual int Amount() const { return _amount; }
    engine::Callback<> action() const override;

    InventoryService* _inventory = nullptr;
    InventoryItemType _type = InventoryItemType::Unset;
    int _amount = 1;
    DESCRIBE(TutorialAddItem, (_type, _amount), TutorialEffect)
};

// Shows icons that fly from the advisor to the position in their template.
class TutorialUIParticleEffect : public TutorialEffect {
public:
    void Construct(UIParticleService& icons) { _icons = &icons; }

private:
    engine::Callback<> action() const override;

    UIParticleService* _icons = nullptr;
    engine::Ref<const UIParticleAnimationTemplate> _particles;
    double _amount = 10;
    std::optional<UIActionKey> _action;  // called when the icons have arrived
    DESCRIBE(TutorialUIParticleEffect, (_particles, _amount, _action), TutorialEffect)
};

// The words of a task to build a producer. They name what is missing now: another building's level, or the price.
class ProducerTaskText : public engine::Component {
public:
    void Construct(const KingdomData& kingdom, const ConfigService& config) {
        _kingdom = &kingdom;
        _config = &config;
    }

private:
    void OnStart() override;

    engine::Ref<Localize> _text;
    std::string _townID;
    ProducerType _producerType = ProducerType::Undefined;
    TextId _requirementText, _priceText;
    const KingdomData* _kingdom = nullptr;
    const ConfigService* _config = nullptr;
    DESCRIBE(ProducerTaskText, (_text, _townID, _producerType, _requirementText, _priceText))
};

// Shows how much of one kind of reward the configuration grants for the step.
class TutorialRewardLabel : public engine::Component {
public:
    void Construct(const TutorialViewModel::ConstructionData& step, const ConfigService& config);

private:
    engine::Ref<engine::Label> _label;
    RewardType _rewardType = RewardType::Diamonds;
    DESCRIBE(TutorialRewardLabel, (_label, _rewardType))
};
