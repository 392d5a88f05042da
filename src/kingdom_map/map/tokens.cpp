#include "tokens.hpp"

#include "building_popups.hpp"
#include "economy/production.hpp"
#include "economy/town_building.hpp"
#include "economy/towns.hpp"
#include "engine/motion/animator.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/currency_formatting.hpp"
#include "shell/conditions/unlocks.hpp"
#include "shell/scenes/navigation.hpp"
#include "shell/views/common_popups.hpp"

void TownBuildingSpaceViewModel::SetTownData(TownData& town) {
    TownTokenViewModel::SetTownData(town);
    _costText->SetText(PriceText(_regionTownService->BuildCost(town)));
    const Observable<bool>& isAffordable = town.TownBuildData.EnoughCurrencyToBuild;
    Keep(isAffordable.Watch([this, &isAffordable] { showAffordable(isAffordable); }));
    Keep(_regionTownService->UnlockedRegions.Watch([this] { _flag->SetActive(!isLocked()); }));
}

void TownBuildingSpaceViewModel::showAffordable(bool isAffordable) {
    _costText->Tint = isAffordable ? _buildingEnabledTextColor : _buildingDisabledTextColor;
}

bool TownBuildingSpaceViewModel::isLocked() const { return _regionTownService->TownBuildingLocked(*_townData); }

void UnreachableTownBuildingSpaceViewModel::onTap() {
    if (isLocked()) return;
    _currentPopup =
        &_popups->ShowBuildTownsFirst(_regionTownService->CreateListOfUnbuiltBuildingSpaceNeighbors(*_townData));
}

void ReachableTownBuildingSpaceViewModel::Construct(PopupHandler& popups, UnlockConditionsTemplateRepository& unlocks,
                                                    const ConfigService& config) {
    _popupHandler = &popups;
    _unlockConditions = &unlocks;
    _configService = &config;
}

void ReachableTownBuildingSpaceViewModel::SetTownData(TownData& town) {
    TownBuildingSpaceViewModel::SetTownData(town);
    _buildTimeText->SetText(BuildTimeText(_configService->TownTemplateBuildTime(town)));
}

void ReachableTownBuildingSpaceViewModel::showAffordable(bool isAffordable) {
    TownBuildingSpaceViewModel::showAffordable(isAffordable);
    _padLockImage->Sprite = isAffordable ? _padlockOpenSprite : _padlockClosedSprite;
    _tokenAnimator->Set("ShowFlag", isAffordable);
}

void ReachableTownBuildingSpaceViewModel::onTap() {
    if (isLocked()) return;
    if (!_townData->TownBuildData.EnoughCurrencyToBuild)
        _currentPopup = &_popupHandler->Show(_buyMaterialPopup, *_townData);
    else if (_unlockConditions->IsUnlocked(UnlockConditionType::RealyWantToBuildTownPopup))
        _currentPopup = &_popupHandler->Show(_buildPopup, *_townData);
    else _regionTownService->StartBuildingTown(*_townData);
}

void TownUnderConstructionViewModel::Construct(RegionTownsService& towns, PopupHandler& popups,
                                               UnlockConditionsTemplateRepository& unlocks,
                                               const ConfigService& config) {
    _regionTownService = &towns;
    _popupHandler = &popups;
    _unlockConditions = &unlocks;
    _configService = &config;
}

void TownUnderConstructionViewModel::SetTownData(TownData& town) {
    constexpr auto Instantly = UnlockConditionType::BuildTownInstantlyButton;
    TownTokenViewModel::SetTownData(town);
    _builtTime = _configService->TownTemplateBuildTime(town);
    Keep(town.TownBuildData.ReadyToFinishBuild.Watch({this, &TownUnderConstructionViewModel::showStage}));
    Keep(_unlockConditions->Watch(Instantly,
                                  [this] { _buildingButton->SetActive(_unlockConditions->IsUnlocked(Instantly)); }));
}

void TownUnderConstructionViewModel::showStage() {
    const bool isReady = _townData->TownBuildData.ReadyToFinishBuild;
    _finishBuildingButton->SetActive(isReady);
    _buildingButtonContainer->SetActive(!isReady);
}

void TownUnderConstructionViewModel::OnFrame(float) {
    if (!_townData || !_buildingButtonContainer->IsActive()) return;
    const double remaining = _regionTownService->RemainingBuildSeconds(*_townData);
    _buildTimeProgressBar->SetValueAtOnce(_builtTime > 0 ? std::clamp(1 - remaining / _builtTime, 0.0, 1.0) : 1);
    _buildTimer->SetText(BuildTimeText(remaining));
}

void TownUnderConstructionViewModel::onTap() {
    if (_townData->TownBuildData.ReadyToFinishBuild) _regionTownService->FinishBuildingTown(*_townData);
    else _currentPopup = &_popupHandler->Show(_reduceTimePopup, *_townData);
}

void BuiltTownViewModel::Construct(ITownNavigation& navigation, const TownLevelService& levels,
                                   OfflineTimeService& earnings) {
    _navigationHandler = &navigation;
    _levels = &levels;
    _earnings = &earnings;
}

void BuiltTownViewModel::SetTownData(TownData& town) {
    TownTokenViewModel::SetTownData(town);
    Keep(_earnings->OnOfflineTimeChange.Subscribe([this](TownData& changed) {
        if (&changed == _townData) showTexts();
    }));
    Keep(town.Level.Subscribe({this, &BuiltTownViewModel::showTexts}));
    Keep(town.TradeBonusFromOtherTowns.Watch({this, &BuiltTownViewModel::showTexts}));
}

void BuiltTownViewModel::showTexts() {
    const float percent = *_townData->TradeBonusFromOtherTowns * 100;
    _townLevelText->SetText(std::to_string(*_townData->Level));
    _whileLevelRises->SetActive(_levels->LevelWithEarnings(*_townData) > _townData->Level);
    // Rounding with std::lrint takes an exact half to the even number.
    _combinedTradeBonus->SetText("+" + std::to_string(std::lrint(percent)) + "%");
    _combinedTradeBonus->Owner().SetActive(percent > 0);
}

void BuiltTownViewModel::onTap() { _navigationHandler->NavigateToTown(*_townData); }
