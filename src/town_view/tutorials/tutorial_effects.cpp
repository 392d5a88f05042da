/*
 * Builds what tutorial steps do in the kingdom, and fills two of their texts. Each action returns
 * a callback that holds copies of the settings and pointers to the services, so it doesn't need
 * the effect object when it runs. Effects tied to a town's data look the town up in Construct,
 * which therefore has to come before action.
 */
#include "tutorial_effects.hpp"

#include "foundation/config/config_service.hpp"
#include "foundation/config/reward_config.hpp"
#include "foundation/currency_formatting.hpp"
#include "shell/tutorials/tutorial_data.hpp"
#include "shop/inventory.hpp"
#include "toolkit/camera/camera_handler.hpp"
#include "town_view/buildings.hpp"

// An unknown id throws at once, so callers can use the town without a null check.
static TownData& townOf(const KingdomData& kingdom, const std::string& id) {
    if (TownData* town = kingdom.GetTownDataOfLocation(id)) return *town;
    throw std::out_of_range("a tutorial names the town " + id + ", which the kingdom lacks");
}

engine::Callback<> FocusBuilding::action() const {
    return [buildings = _buildings, type = _producerType, moveTime = _moveTime, moveEase = _moveEaseMode,
            zoomTime = _zoomTime, zoomEase = _zoomEaseMode] {
        const BuildingViewModel* building = buildings->TownHallViewModel.Get();
        // A given type replaces the town hall even if its building isn't found. The camera then
        // stays where it is instead of falling back to the town hall.
        if (type) building = buildings->GetViewModelForLocationID(*type);
        if (!building) return;
        building->MoveCameraToViewModel(moveTime, moveEase);
        building->ZoomCameraToViewModel(zoomTime, zoomEase);
    };
}

engine::Callback<> FocusPoint::action() const {
    // The zoom time comes before the scroll time, and one ease serves both movements.
    const CameraFocusParameter flight{_zoomTime, _scrollTime, _easeMode, _easeMode};
    return [points = _points, id = _focusPointID, flight] { points->Focus(id, flight); };
}

engine::Callback<> FocusRegionTownOnTutorialSolve::action() const {
    // Whether the town has a position is asked when the callback runs, not when it is built.
    return [positions = _positions, cameras = _cameras, key = RegionTownKey(_townID), offset = _offset,
            seconds = _tweenDuration, ease = _mode] {
        // A region that is revealed only after this step moves the camera by itself.
        if (positions->HasKey(key)) cameras->MoveTo(positions->GetPosition(key).WorldPosition + offset, seconds, ease);
    };
}

void ClearSelection::Construct(KingdomData& kingdom, ObjectSelectionService& selections) {
    _town = &townOf(kingdom, _townID);
    _selections = &selections;
}

engine::Callback<> ClearSelection::action() const {
    return [selections = _selections, town = _town, kept = _keptID] {
        // If the kept building is the selected one, there is nothing to clear. Any other selection
        // goes, even while a tutorial blocks changes.
        if (!kept.empty() && town->ObjectSelectionData.SelectedObjectSelectableID == kept) return;
        selections->Select(nullptr, town->ObjectSelectionData, ObjectSelectionService::Blocks::Ignored);
    };
}

void TopUpMoney::Construct(KingdomData& kingdom, SoftCurrencyService& currencies, const ConfigService& config) {
    _town = &townOf(kingdom, _townID);
    const double price = config.ProducerMoneyCost(_town->Producers.at(_producerToBuildID).ProducerConfigType, 0);
    // The lack is fixed here. With a price of 100 and 70 in the town, the callback adds 30, even
    // if the town has earned 20 by then. With 120 in the town, the lack is -20 and nothing is
    // added.
    _lack = price - _town->GetCurrency(SoftCurrency::Money);
    _currencies = &currencies;
}

engine::Callback<> TopUpMoney::action() const {
    return [currencies = _currencies, town = _town, lack = _lack] {
        if (lack > 0) currencies->AddCurrency(*town, SoftCurrency::Money, lack);
    };
}

void ProducerTaskText::OnStart() {
    const ProducerData& producer = townOf(*_kingdom, _townID).Producers.at(_producerType);
    // The handler refers to the producer's record, which must outlive the subscription.
    Keep(producer.ProducerLevelUpgradeRequirementsFulfilled.Watch([this, &producer] {
        const double price = _config->ProducerMoneyCost(producer.ProducerConfigType, 0);
        if (producer.ProducerLevelUpgradeRequirementsFulfilled) _text->Show(_priceText, PriceText(price));
        else _text->Show(_requirementText);
    }));
}

engine::Callback<> TutorialAddItem::action() const {
    // Amount is virtual, and its result is fixed when the callback is built.
    return [inventory = _inventory, type = _type, amount = Amount()] {
        inventory->AddItems(type, amount);
        inventory->GetUseDataOf(type).Uses = 0;  // a gift can be used at once without paying
    };
}

engine::Callback<> TutorialUIParticleEffect::action() const {
    const UIParticleRequest request{.Template = _particles,
                                    .Amount = _amount,
                                    .StartPosition = KeyOf(ScreenPositionKey::TutorialPopupAdvisorHead),
                                    .Action = _action};
    return [icons = _icons, request] { icons->Request(request); };
}

void TutorialRewardLabel::Construct(const TutorialViewModel::ConstructionData& step, const ConfigService& config) {
    const RewardConfig* reward = config.TutorialsReward(step.Data.TemplateID);
    // A step without a configured reward, or without this kind of reward, shows an amount of 0.
    const double amount = reward ? reward->rewards.ValueOr(_rewardType, 0) : 0;
    _label->SetText("+" + CurrencyFormattingService::FormatCurrency(amount).FormattedNumberString);
}
