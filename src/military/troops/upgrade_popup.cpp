#include "upgrade_popup.hpp"

#include "economy/currency.hpp"
#include "engine/ui/button.hpp"
#include "foundation/currency_formatting.hpp"
#include "military/screen/card_view.hpp"
#include "military/services/battle_experience.hpp"
#include "military/services/military_service.hpp"
#include "military/services/upgrade_manager.hpp"
#include "shell/views/views.hpp"

namespace SFL::MilitaryView {

BlockableID UnitDetailsID(const std::string& unitId) {
    return engine::NameOf(GlobalBlockableID::TroopsOpenDetailsPopup) + unitId;
}

UpgradeViewModel::UpgradeViewModel(const MilitaryCardData& card, const MilitaryService& military,
                                   UpgradeManager& upgrades)
    : _card(card), _military(military), _upgrades(upgrades) {
    _levelChanges = card.Level.Subscribe([this] { refresh(); });
    _lockChanges = card.Unlocked.Subscribe([this] { refresh(); });
    refresh();
}

void UpgradeViewModel::refresh() {
    const std::string& id = _card.CardID;
    const bool isUnlocked = _card.Unlocked;
    const bool isAllowed = _upgrades.UpgradeAllowed(id);
    const int nextLevel = *_card.Level + (isUnlocked && isAllowed ? 1 : 0);
    _model = {.UnitID = id,
              .Unlocked = isUnlocked,
              .UpgradeAllowed = isAllowed,
              .GoldCost = isUnlocked ? _upgrades.GetLevelUpGoldCost(id) : _upgrades.GetUnlockGoldCost(id),
              .BattleExperienceCost =
                  isUnlocked ? std::trunc(_upgrades.GetLevelUpExpCost(id)) : _upgrades.GetUnlockExpCost(id),
              .CurrentUnitCreationData = _military.GetUnitCreationDataByID(id),
              .UpgradedUnitCreationData = _military.GetUnitCreationDataByIDAndLevel(id, nextLevel)};
    OnChanged();
}

bool UpgradeViewModel::IsLevelReached() const {
    return _model.Unlocked || _upgrades.IsUnlockLevelReached(_card.CardID);
}

bool UpgradeViewModel::HasEnoughMoney() const { return Covers(_upgrades.CurrentGoldAmount(), _model.GoldCost); }

bool UpgradeViewModel::HasEnoughExperience() const {
    const std::string& id = _card.CardID;
    const double price = _model.Unlocked ? _upgrades.GetLevelUpExpCost(id) : _upgrades.GetUnlockExpCost(id);
    return Covers(_upgrades.CurrentBattleExperienceAmount(), price);
}

bool UpgradeViewModel::LacksOnlyExperience() const {
    return IsLevelReached() && HasEnoughMoney() && !HasEnoughExperience();
}

bool UpgradeViewModel::Upgrade() {
    return _model.Unlocked ? _upgrades.RequestLevelUp(_card.CardID) : _upgrades.RequestUnlock(_card.CardID);
}

static std::string withOneDecimal(float value) { return ToText(std::nearbyint(double(value) * 10) / 10); }

void UnitUpgradeDisplay::SetValues(float currentValue, float upgradedValue) {
    _value->SetText(withOneDecimal(currentValue));
    _delta->SetText("+" + withOneDecimal(upgradedValue - currentValue));
    _delta->Owner().SetActive(upgradedValue > currentValue);
    if (_shown && *_shown != currentValue) _blink->Play();
    _shown = currentValue;
}

void UpgradeView::Init(UpgradeViewModel& viewModel) {
    _viewModel = &viewModel;
    const std::string id = viewModel.Model().UnitID;
    const Clashes::UnitData& unit = *_military->GetUnitDataByID(id);
    _name->Show({unit.UnitNameTextLocalizationKey});
    _flavour->Show({unit.FlavourTextLocalizationKey});
    _types->Init(id);
    _cardView->InitCard(id);
    draw();
    Keep(viewModel.OnChanged.Subscribe([this] {
        (_wasUnlocked ? OnLevelRaised : OnUnlocked)();
        draw();
    }));
}

void UpgradeView::draw() {
    const UpgradeModel& model = _viewModel->Model();
    _wasUnlocked = model.Unlocked;
    _moneyText->SetText(PriceText(model.GoldCost, _displayDigitsForCurrencies));
    _experienceText->SetText(PriceText(model.BattleExperienceCost, _displayDigitsForCurrencies));
    showVerb();
    _topLevelNotice->SetActive(!model.UpgradeAllowed);

    const UnitCreationData& now = model.CurrentUnitCreationData;
    const UnitCreationData& next = model.UpgradedUnitCreationData;
    const bool isMelee =
        _military->GetUnitDataByID(model.UnitID)->UnitAttackType == Clashes::UnitData::AttackType::Melee;
    _troopDamage->SetValues(now.UnitDamage, next.UnitDamage);
    _castleDamage->SetValues(now.CastleDamage, next.CastleDamage);
    _hitPoints->SetValues(now.MaxHitpoints, next.MaxHitpoints);
    _range->SetValues(isMelee ? 1 : float(now.Reach), isMelee ? 1 : float(next.Reach));
    _speed->SetValues(float(now.Movement), float(next.Movement));
}

void UpgradeView::showVerb() {
    const UpgradeModel& model = _viewModel->Model();
    _lackedOnlyExperience = _viewModel->LacksOnlyExperience();
    if (_lackedOnlyExperience) _buttonLabel->Show({"unitupgradepopup.experience"});
    else if (model.Unlocked) _buttonLabel->Show({"unitupgradepopup.upgrade"});
    else if (_military->IsCardUnlockable(model.UnitID)) _buttonLabel->Show({"unitupgradepopup.unlock"});
    else _buttonLabel->Show({"unitupgradepopup.unlockAt"}, _military->GetUnlockLevelByID(model.UnitID));
}

// Updated in every frame, because the towns earn Money while the popup is open.
void UpgradeView::OnFrame(float) {
    if (!_viewModel) return;
    _moneyText->Tint = _viewModel->HasEnoughMoney() ? engine::Colour(1) : _notEnoughCurrencyColor;
    _experienceText->Tint = _viewModel->HasEnoughExperience() ? engine::Colour(1) : _notEnoughCurrencyColor;
    if (_viewModel->LacksOnlyExperience() != _lackedOnlyExperience) showVerb();
}

void UpgradePopupViewModel::Construct(const ConstructionData& data, const MilitaryService& military,
                                      UpgradeManager& upgrades, const IBattleExperienceService& experience,
                                      BlockableService& blockables, const NavigationService& navigation) {
    _experience = &experience;
    _blockables = &blockables;
    _navigation = &navigation;
    _viewModel.emplace(*military.GetCardDataByID(data.UnitID), military, upgrades);
}

void UpgradePopupViewModel::OnStart() {
    _view->Init(*_viewModel);
    Start(restButton());
}

void UpgradePopupViewModel::OnFrame(float) {
    _upgradeButton->Owner().SetActive(_viewModel->Model().UpgradeAllowed);
    const bool isBlocked = _blockables->IsBlockableIDBlocked(UnitDetailsID(_viewModel->Model().UnitID));
    _upgradeButton->SetInteractable(!isBlocked && _viewModel->IsLevelReached() && _viewModel->HasEnoughMoney());
}

void UpgradePopupViewModel::Upgrade() {
    if (!_viewModel->HasEnoughExperience()) {
        StartOutAnimation();
        _navigation->OpenShopWithPowerUpsTab(ExperienceNeed(*_experience, _viewModel->Model().BattleExperienceCost));
        return;
    }
    Start(restButton());
    engine::LogInfo(_viewModel->Upgrade() ? "Upgrade succesful." : "Not enough Resources to upgradae.");
}

// Covers the button for a moment. Otherwise a double tap that opens the popup, or buys a step, would also buy the next
// one.
engine::Routine UpgradePopupViewModel::restButton() {
    _buttonCover->SetActive(true);
    co_await engine::Seconds(_restSeconds);
    _buttonCover->SetActive(false);
}

}
