#pragma once
#include "engine/core/world.hpp"
#include "engine/ui/bars.hpp"
#include "engine/ui/label.hpp"
#include "town_token.hpp"

class BuildTownPopupViewModel;
class BuyTownBuildingMaterialPopup;
class CommonPopups;
class ConfigService;
class ITownNavigation;
class OfflineTimeService;
class PopupHandler;
class ReduceBuildTimePopupViewModel;
class RegionTownsService;
class TownLevelService;
class UnlockConditionsTemplateRepository;

// A place on which a town can be built. Its flag shows the price, and is hidden while the town is locked.
class TownBuildingSpaceViewModel : public TownTokenViewModel {
public:
    void Construct(RegionTownsService& towns) { _regionTownService = &towns; }
    void SetTownData(TownData& town) override;

protected:
    virtual void showAffordable(bool isAffordable);
    bool isLocked() const;

    RegionTownsService* _regionTownService = nullptr;

private:
    engine::Ref<engine::Label> _costText;
    engine::Colour _buildingEnabledTextColor{1}, _buildingDisabledTextColor{1, 0, 0, 1};
    DESCRIBE(TownBuildingSpaceViewModel, (_costText, _buildingEnabledTextColor, _buildingDisabledTextColor),
             TownTokenViewModel)
};

// A building place without a built town next to it. A tap lists the towns that must be built first.
class UnreachableTownBuildingSpaceViewModel : public TownBuildingSpaceViewModel {
public:
    void Construct(CommonPopups& popups) { _popups = &popups; }

private:
    void onTap() override;

    CommonPopups* _popups = nullptr;
    DESCRIBE(UnreachableTownBuildingSpaceViewModel, (), TownBuildingSpaceViewModel)
};

// A building place next to a built town. A tap builds the town, or offers the missing material.
class ReachableTownBuildingSpaceViewModel : public TownBuildingSpaceViewModel {
public:
    void Construct(PopupHandler& popups, UnlockConditionsTemplateRepository& unlocks, const ConfigService& config);
    void SetTownData(TownData& town) override;

private:
    void showAffordable(bool isAffordable) override;
    void onTap() override;

    engine::Ref<engine::Image> _padLockImage;
    engine::SpriteName _padlockOpenSprite, _padlockClosedSprite;
    engine::Ref<engine::Label> _buildTimeText;
    engine::Template<BuildTownPopupViewModel> _buildPopup;
    engine::Template<BuyTownBuildingMaterialPopup> _buyMaterialPopup;

    PopupHandler* _popupHandler = nullptr;
    UnlockConditionsTemplateRepository* _unlockConditions = nullptr;
    const ConfigService* _configService = nullptr;
    DESCRIBE(ReachableTownBuildingSpaceViewModel,
             (_padLockImage, _padlockOpenSprite, _padlockClosedSprite, _buildTimeText, _buildPopup, _buyMaterialPopup),
             TownBuildingSpaceViewModel)
};

// A building site with its countdown. A tap sells the remaining time for diamonds, or opens the finished town.
class TownUnderConstructionViewModel : public TownTokenViewModel {
public:
    void Construct(RegionTownsService& towns, PopupHandler& popups, UnlockConditionsTemplateRepository& unlocks,
                   const ConfigService& config);
    void SetTownData(TownData& town) override;

private:
    void OnFrame(float) override;
    void showStage();
    void onTap() override;

    engine::Ref<engine::Label> _buildTimer;
    engine::Ref<engine::Bar> _buildTimeProgressBar;
    engine::Ref<engine::Node> _buildingButtonContainer, _buildingButton, _finishBuildingButton;
    engine::Template<ReduceBuildTimePopupViewModel> _reduceTimePopup;

    RegionTownsService* _regionTownService = nullptr;
    PopupHandler* _popupHandler = nullptr;
    UnlockConditionsTemplateRepository* _unlockConditions = nullptr;
    const ConfigService* _configService = nullptr;
    double _builtTime = 0;
    DESCRIBE(TownUnderConstructionViewModel,
             (_buildTimer, _buildTimeProgressBar, _buildingButtonContainer, _buildingButton, _finishBuildingButton,
              _reduceTimePopup),
             TownTokenViewModel)
};

// A town with its level and its trade bonus. An arrow beside the level tells that the waiting earnings will raise it. A
// tap enters the town.
class BuiltTownViewModel : public TownTokenViewModel {
public:
    void Construct(ITownNavigation& navigation, const TownLevelService& levels, OfflineTimeService& earnings);
    void SetTownData(TownData& town) override;

private:
    void showTexts();
    void onTap() override;

    engine::Ref<engine::Label> _townLevelText, _combinedTradeBonus;
    engine::Ref<engine::Node> _whileLevelRises;
    ITownNavigation* _navigationHandler = nullptr;
    const TownLevelService* _levels = nullptr;
    OfflineTimeService* _earnings = nullptr;
    DESCRIBE(BuiltTownViewModel, (_townLevelText, _combinedTradeBonus, _whileLevelRises), TownTokenViewModel)
};
