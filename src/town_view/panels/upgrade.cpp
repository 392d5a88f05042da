/*
 * Shows what a future level of the selected producer earns, costs and requires, and lets the
 * player buy the next level. onSelectedProducerChange ties the displays to the current producer
 * through keepForProducer, and events then refresh the texts. Colours that depend on money are
 * instead polled in OnLateFrame. The button asks ProducerUpgradeService what stands in the way,
 * and either upgrades or shows the obstacle. Construct has to run first, since the other methods
 * use the services it stores.
 */
#include "upgrade.hpp"

#include "economy/producers.hpp"
#include "foundation/currency_formatting.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/views/common_popups.hpp"

void ProducerPanel::Construct(const ProducerOutputCalculationService& output, const ProducerUpgradeService& upgrades,
                              Localizer& localizer) {
    _output = &output;
    _upgrades = &upgrades;
    _localizer = &localizer;
}

void ProducerPanel::onSelectedProducerChange() {
    keepForProducer(producer().OutputLevel.Watch({this, &ProducerPanel::showLevel}));
    keepForProducer(
        producer().TotalMoneyPerTick.Subscribe({this, &ProducerPanel::showEarnings}));  // changes with bonuses
    // The Glory per tick changes with bonuses and blueprints.
    keepForProducer(producer().TotalGloryPerTick.Subscribe({this, &ProducerPanel::showEarnings}));
    keepForProducer(_localizer->OnLocalizerReady.Subscribe({this, &ProducerPanel::showLevel}));
    if (_blink) keepForProducer(producer().OutputLevel.Subscribe({_blink.Get(), &engine::Timeline::Play}));
}

void ProducerPanel::showLevel() {
    if (!isCurrent()) return;
    // The price is for the single step that ends at level(), not for the whole way from the
    // current level. For a producer at level 4 and an offset of 3, level() is 7, so the call asks
    // for one level starting from 6. OnLateFrame compares the stored result with the money.
    _currentCosts = _upgrades->CostsOf({&producer(), level() - 1, 1});
    _levelText->SetParameters(level());
    _costsText->SetText(PriceText(_currentCosts, _digits));
    _requirements->Show(producer(), level());
    showEarnings();
}

void ProducerPanel::showEarnings() {
    if (!isCurrent()) return;
    _moneyText->SetText(AmountText(_output->CalculateMoneyProduction(producer(), level()), _digits));
    _gloryText->SetText(AmountText(_output->CalculateGloryProduction(producer(), level()), _digits));
}

// What depends on the Money is shown at the end of the frame, because a purchase takes it before it raises the level.
void ProducerPanel::OnLateFrame(float) {
    if (!isCurrent()) return;
    _costsText->Fill = Covers(producer().DataParent->Currencies.Money, _currentCosts) ? _enoughColor : _notEnoughColor;
}

void UpgradeProducerPanelContainer::OnStart() {
    // Offset 1 is the default of ProducerPanel and belongs to the next level, so these start at 2.
    // With a count of 9 the offsets run from 2 to 10, which makes nine panels.
    for (int offset = 2; offset <= _interactivePanelCount + 1; ++offset)
        _inactivePanelPrefab.Create(Owner()).LevelOffset = offset;
}

void ProducerUpgradeButton::Construct(ProducerUpgradeService& upgrades, CommonPopups& popups,
                                      BlockableService& blockables) {
    _blockables = &blockables;
    _upgrades = &upgrades;
    _popups = &popups;
}

void ProducerUpgradeButton::onSelectedProducerChange() {
    _button->StopRoutines();  // the animation of a tap may still run, but the tap was meant for the last producer
    keepForProducer(_button->OnClick.Subscribe({this, &ProducerUpgradeButton::press}));
    keepForProducer(_button->OnRefused.Subscribe({this, &ProducerUpgradeButton::press}));
    keepForProducer(
        producer().ProducerLevelUpgradeRequirementsFulfilled.Watch({this, &ProducerUpgradeButton::showRefusal}));
}

void ProducerUpgradeButton::showRefusal() {
    // Only unmet requirements disable the button. With too little money it stays interactable,
    // because press then has an offer to show.
    if (isCurrent()) _button->SetInteractable(_upgrades->CheckUpgrade(producer()) != UpgradeObstacle::Requirements);
}

void ProducerUpgradeButton::OnLateFrame(float) {
    if (!isCurrent()) return;
    const Look& look = producer().EnoughMoneyForUpgrade ? _affordable : _tooDear;
    _button->Frame->Sprite = look.Frame;
    _verb->Fill = look.Verb;
    _verb->Edge = _price->Edge = look.Edge;
}

void ProducerUpgradeButton::press() {
    switch (_upgrades->CheckUpgrade(producer())) {
        case UpgradeObstacle::None:
            _upgrades->UpgradeOutputLevelOfProducer(producer());
            break;
        case UpgradeObstacle::Requirements:
            showRequirements();
            break;
        case UpgradeObstacle::Money:
            // The offer costs diamonds, so it is held back while the town's shop button is
            // blocked.
            if (_blockables->IsBlockableIDBlocked(TownBlockableID::TownShopButton)) _button->Refuse();
            else _offer->Show();
            break;
        case UpgradeObstacle::TownNotBuilt:
            _button->Refuse();
            break;
    }
}

void ProducerUpgradeButton::showRequirements() {
    const auto unmet = _requirementDisplayContainer->Unmet();
    // Every unmet display blinks, but the note has room for one producer and takes the first. The
    // list can be empty, and front() must not be called then.
    for (auto* display : unmet) display->Blink();
    if (!unmet.empty()) _note->Show(*unmet.front());
}

// Unlike showRequirements, this lists all unmet requirements at once in a popup. It is reached
// through DESCRIBE and not from press.
void ProducerUpgradeButton::showUpgradeFirstPopup() {
    std::vector<Precursor> precursors;
    for (const auto* display : _requirementDisplayContainer->Unmet()) {
        const ProducerTemplate& kind = *display->ObservingProducer->Template;
        precursors.push_back(
            {{kind.NameLocalisationKey}, kind.IconSprite.Name, display->DisplayParameters->RequiredLevel});
    }
    _popups->ShowBuildProducerFirst(std::move(precursors));
}
