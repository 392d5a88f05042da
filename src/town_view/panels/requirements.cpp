#include "requirements.hpp"

#include "foundation/config/config_service.hpp"
#include "foundation/config/town_sections.hpp"
#include "town_view/buildings.hpp"

using Display = ProducerUpgradeBuildingRequirementDisplay;

void Display::Construct(const ProducerData& required, const Parameters& parameters,
                        ScreenPositionsRepository& positions) {
    ObservingProducer = &required;
    DisplayParameters = &parameters;
    _positions = &positions;
    _producerIconImage->Sprite = required.Template->IconSprite;
    _producerLevelText->SetParameters(parameters.RequiredLevel);
    Keep(required.OutputLevel.Watch({this, &Display::showState}));
}

void Display::OnFrame(float) {
    if (!DisplayParameters->PositionKey.empty()) _positions->AddPosition(DisplayParameters->PositionKey, Owner());
}

void Display::showState() {
    _tile->Tint = Fullfiled() ? engine::Colour(1) : _notFulfilledTint;
    _producerLevelText->Owner().Get<engine::Label>()->Fill = Fullfiled() ? _fulfilledColor : _notFulfilledColor;
    _checkmark->SetActive(Fullfiled());
}

void FocusRequiredBuildingButton::Construct(const BuildingViewModelHandler& buildings, BlockableService& blockables,
                                            ObjectSelectionService& selections) {
    _buildings = &buildings;
    _blockables = &blockables;
    _selections = &selections;
}

void FocusRequiredBuildingButton::Focus() {
    const ProducerData& required = *_requirement->ObservingProducer;
    ProducerViewModel* building = _buildings->GetViewModelForLocationID(required.ProducerType);
    if (!building) return;
    if (!_blockables->IsBlockableIDBlocked(TownBlockableID::TownCameraMove) &&
        !_blockables->IsBlockableIDBlocked(TownBlockableID::TownCameraZoom)) {
        building->MoveCameraToViewModel(_moveTime, _moveEaseMode);
        if (_doZoom) building->ZoomCameraToViewModel(_zoomTime, _zoomEaseMode);
    }
    if (_selectProducer) _selections->Select(building, required.DataParent->ObjectSelectionData);
}

void ProducerUpgradeBuildingRequirementDisplayContainer::Show(const ProducerData& producer, int level) {
    for (const auto& display : std::exchange(_requirements, {})) display->Owner().DestroyNow();
    const auto requirements = _config->ProducerLevelRequirementsForUpgrade(producer.ProducerConfigType, level);
    for (std::size_t index = 0; index < requirements.size(); ++index) {
        const auto& [type, requiredLevel] = requirements[index];
        const ProducerData* required = producer.DataParent->GetProducerDataOfLocation(type);
        if (!required) continue;
        Display::Parameters parameters{requiredLevel, _positionKeyBase.empty() ? "" : _positionKeyBase + ToText(index)};
        _requirements.push_back(&_requirementDisplayPrefab.Create(Owner(), *required, std::move(parameters)));
    }
    if (_whenEmpty) (*_whenEmpty)->SetActive(_requirements.empty());
}

std::vector<Display*> ProducerUpgradeBuildingRequirementDisplayContainer::Unmet() const {
    std::vector<Display*> unmet;
    for (const auto& display : _requirements)
        if (!display->Fullfiled()) unmet.push_back(display.Get());
    return unmet;
}

void ProducerRequirementMissingNote::Show(const Display& missing) {
    if (_base->IsVisible()) return;
    const ProducerTemplate& kind = *missing.ObservingProducer->Template;
    _textField->SetParameters(TextId{kind.NameLocalisationKey}, kind.IconID, missing.DisplayParameters->RequiredLevel);
    _icon->Sprite = kind.IconSprite;
    _tail->MoveTo({missing.Owner().Position().x, _tail->Position().y, 0});
    Start(stay());
}

engine::Routine ProducerRequirementMissingNote::stay() {
    _base->Show();
    co_await engine::Seconds(_secondsDisplayed);
    _base->Hide();
}

void ProducerRequirementMissingNote::onSelectedProducerChange() {
    StopRoutines();
    _base->HideAtOnce();
}
