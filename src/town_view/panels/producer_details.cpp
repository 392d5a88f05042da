#include "producer_details.hpp"

#include "economy/blueprints.hpp"
#include "foundation/currency_formatting.hpp"
#include "town_view/buildings.hpp"

ProducerData* ProducerDetailsViewHandler::selectedProducer() const {
    const auto* building = getSelectedObjectViewModel<ProducerViewModel>();
    return building ? &building->Data() : nullptr;
}

void ProducerDetailsViewHandler::onSelectionChange() {
    _building.End();
    if (const ProducerData* producer = selectedProducer())
        _building = producer->OutputLevel.Subscribe({this, &ProducerDetailsViewHandler::onLevelChange});
    checkPanelShow();
}

// The first level replaces the panel of the lot by that of the producer.
void ProducerDetailsViewHandler::onLevelChange() {
    if (isTargetObjectSelected() != IsDisplayed()) checkPanelShow();
}

void ProducerDetailsViewHandler::activatePanel() {
    _producerData = selectedProducer();
    _displayNameText->Show(TextId{_producerData->Template->NameLocalisationKey});
    _producerIconImage->Sprite = _producerData->Template->IconSprite;
    TownSelectedObjectDetailsViewModel::activatePanel();
    OnProducerChange();
}

void ProducerDetailsBehaviour::OnStart() {
    _detailsView = Owner().GetAbove<ProducerDetailsViewHandler>();
    Keep(_detailsView->OnProducerChange.Subscribe({this, &ProducerDetailsBehaviour::follow}));
    if (_detailsView->Producer()) follow();
}

void ProducerDetailsBehaviour::follow() {
    _following.clear();
    onSelectedProducerChange();
}

bool ProducerBuildingSpaceDetailsViewHandler::isTargetObjectSelected() const {
    return selectedProducer() && *selectedProducer()->OutputLevel < 1;
}

using Built = BuiltProducerDetailsViewHandler;

void Built::Construct(const ProducerBluePrintService& bluePrints, UIParticleService& icons, Localizer& localizer) {
    _bluePrints = &bluePrints;
    _icons = &icons;
    _localizer = &localizer;
}

bool Built::isTargetObjectSelected() const { return selectedProducer() && *selectedProducer()->OutputLevel >= 1; }

void Built::activatePanel() {
    ProducerDetailsViewHandler::activatePanel();
    _levelRow->Velocity = {0, 0};
    _levelRow->SetHorizontalPosition(0);

    ProducerData& producer = *Producer();
    _following.clear();
    _following.push_back(producer.OutputLevel.Watch({this, &Built::showNumbers}));
    _following.push_back(producer.OutputLevel.Subscribe({&*_levelUpAnimator, &engine::Timeline::Play}));
    _following.push_back(producer.TotalMoneyPerTick.Subscribe({this, &Built::showNumbers}));
    _following.push_back(producer.TotalGloryPerTick.Subscribe({this, &Built::showNumbers}));
    _following.push_back(_localizer->OnLocalizerReady.Subscribe({this, &Built::showNumbers}));
    _following.push_back(producer.OnTickFinished.Subscribe({this, &Built::sendIcons}));
}

void Built::showNumbers() {
    const ProducerData& producer = *Producer();
    _outputLevelText->SetParameters(*producer.OutputLevel);
    _moneyPerTickText->SetText(AmountText(producer.TotalMoneyPerTick, _displayDigitsMoneyPerTick));
    _gloryPerTickText->SetText(AmountText(producer.TotalGloryPerTick, _displayDigitsGloryPerTick));
    starImage->SetActive(_bluePrints->ProducerBoost(producer) != 1);
}

void Built::sendIcons() {
    if (!IsDisplayed()) return;
    _icons->Request({.Template = _produceMoneyAnimationTemplate, .Amount = Producer()->TotalMoneyPerTick});
    _icons->Request({.Template = _produceGloryAnimationTemplate, .Amount = Producer()->TotalGloryPerTick});
}
