#pragma once
#include "producer_details.hpp"

class BlockableService;
class ConfigService;

// Shows another producer and the level that it must reach. It has a tick if it has reached the level, and is red if
// not.
class ProducerUpgradeBuildingRequirementDisplay : public engine::Component {
public:
    struct Parameters {
        int RequiredLevel = 0;
        std::string PositionKey;  // the key under which it stores its screen position; empty for none
    };
    void Construct(const ProducerData& required, const Parameters& parameters, ScreenPositionsRepository& positions);

    const ProducerData* ObservingProducer = nullptr;
    const Parameters* DisplayParameters = nullptr;
    bool Fullfiled() const { return *ObservingProducer->OutputLevel >= DisplayParameters->RequiredLevel; }
    void Blink() { _blink->Play(); }

private:
    void OnFrame(float) override;
    void showState();

    engine::Ref<engine::Image> _tile, _producerIconImage;
    engine::Ref<Localize> _producerLevelText;
    engine::Ref<engine::Node> _checkmark;
    engine::Ref<engine::Timeline> _blink;
    engine::Colour _fulfilledColor{1}, _notFulfilledColor{1, 0, 0, 1}, _notFulfilledTint{1};
    ScreenPositionsRepository* _positions = nullptr;
    DESCRIBE(ProducerUpgradeBuildingRequirementDisplay,
             (_tile, _producerIconImage, _producerLevelText, _checkmark, _blink, _fulfilledColor, _notFulfilledColor,
              _notFulfilledTint))
};

// Moves the camera from a requirement's display to the required producer.
class FocusRequiredBuildingButton : public engine::Component {
public:
    void Construct(const BuildingViewModelHandler& buildings, BlockableService& blockables,
                   ObjectSelectionService& selections);
    void Focus();

private:
    engine::Ref<ProducerUpgradeBuildingRequirementDisplay> _requirement;
    bool _selectProducer = true, _doZoom = true;
    float _moveTime = 1, _zoomTime = 1;
    engine::Ease _moveEaseMode = engine::Ease::SineOut, _zoomEaseMode = engine::Ease::SineOut;
    const BuildingViewModelHandler* _buildings = nullptr;
    BlockableService* _blockables = nullptr;
    ObjectSelectionService* _selections = nullptr;
    DESCRIBE(FocusRequiredBuildingButton,
             (_requirement, _selectProducer, _doZoom, _moveTime, _zoomTime, _moveEaseMode, _zoomEaseMode, Focus))
};

// Contains a display for each producer that a level requires.
class ProducerUpgradeBuildingRequirementDisplayContainer : public engine::Component {
public:
    using Display = ProducerUpgradeBuildingRequirementDisplay;
    void Construct(const ConfigService& config) { _config = &config; }

    void Show(const ProducerData& producer, int level);
    std::vector<Display*> Unmet() const;

private:
    engine::Template<Display> _requirementDisplayPrefab;
    // The number of the requirement is appended to form its position key; if empty, no positions are stored.
    std::string _positionKeyBase;
    std::optional<engine::Ref<engine::Node>> _whenEmpty;
    const ConfigService* _config = nullptr;
    std::vector<engine::Ref<Display>> _requirements;
    DESCRIBE(ProducerUpgradeBuildingRequirementDisplayContainer,
             (_requirementDisplayPrefab, _positionKeyBase, _whenEmpty))
};

// Shows the name of a missing producer for some seconds, and points at its display.
class ProducerRequirementMissingNote : public ProducerDetailsBehaviour {
public:
    void Show(const ProducerUpgradeBuildingRequirementDisplay& missing);  // does nothing while the note is visible

private:
    void onSelectedProducerChange() override;
    engine::Routine stay();

    engine::Ref<engine::ShowHide> _base;
    engine::Ref<Localize> _textField;
    engine::Ref<engine::Image> _icon;
    engine::Ref<engine::Node> _tail;
    float _secondsDisplayed = 3;
    DESCRIBE(ProducerRequirementMissingNote, (_base, _textField, _icon, _tail, _secondsDisplayed),
             ProducerDetailsBehaviour)
};
