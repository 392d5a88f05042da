/*
 * Offers a time warp, sells it and pays its gains, in two popups. The town hall's row and the
 * shop's buttons call TimeWarpProcessService, which computes the warp and opens a TimeWarpPopup if
 * there is something to earn. When the purchase succeeds, that popup passes a copy of the warp to
 * an AfterTimeWarpPopup, which grants it through the pay-once logic of PayoutPopup.
 */
#include "time_warp.hpp"

#include "foundation/config/config_service.hpp"
#include "foundation/currency_formatting.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/views/common_popups.hpp"
#include "shop/inventory.hpp"
#include "shop/power_ups.hpp"
#include "wording.hpp"

void AfterTimeWarpPopup::Construct(const TimeWarp& warp, TimeWarpService& warps, LoadedScenesDataRepository& scenes) {
    _warp = &warp;
    _warps = &warps;
    _scenes = &scenes.Data();
}

void AfterTimeWarpPopup::OnStart() {
    const double hours = HoursOf(_warp->Seconds);
    _descriptionText->Show(Counted("warp.later", hours), hours);
    _gains->Show(_warp->Total);
    // The label is optional in the design; a popup without it is complete here.
    if (!_shareText) return;
    const TownData* open = _scenes->CurrentTown;
    const auto own = std::ranges::find(_warp->Shares, open, [](const auto& share) { return share.first; });
    // With a single entry there is no split to tell. For a region's warp with three towns, the
    // label appears if the open town is one of the three.
    const bool hasShare = own != _warp->Shares.end() && _warp->Shares.size() > 1;
    (*_shareText)->Owner().SetActive(hasShare);
    if (hasShare) (*_shareText)->SetParameters(AmountText(own->second.Money), TownName(*open));
}

void TimeWarpPopup::Construct(const TimeWarp& warp, PopupHandler& popups, OneTimeUIAnimations& effects,
                              MessagingService& messages) {
    _warp = &warp;
    _popups = &popups;
    _effects = &effects;
    _messages = &messages;
    // The base class asks for the price by `_usageType` in each frame, so this must match the item
    // that use() buys.
    _usageType = UsageOf(_itemType);
    OnShow.Add([this] { notifySelected(true); });
    OnClose.Add([this] { notifySelected(false); });
}

void TimeWarpPopup::OnStart() {
    const double hours = HoursOf(_warp->Seconds);
    const char* text = _itemType == InventoryItemType::TownTimeWarp ? "warp.town" : "warp.region";
    // front() needs at least one share. The popup is opened through offer, which turns away warps
    // with an empty total.
    _descriptionText->Show(Counted(text, hours), hours, TownName(*_warp->Shares.front().first));
    _gains->Show(_warp->Total);
}

// The player has paid. From now on the second popup guarantees the gains, although it appears only after the effect.
bool TimeWarpPopup::use() {
    // A failed purchase leaves before anything is shown, and onSubmit then keeps this popup open.
    if (!_powerUps->BuyTimeWarp(_itemType, *_warp)) return false;
    // The next popup gets its own copy, since `_warp` is only a pointer to data that this popup
    // does not own.
    _popups->Show(_afterwards, TimeWarp(*_warp));
    _effect.Create(_effects->Owner());
    return true;
}

void TimeWarpPopup::notifySelected(bool isSelected) const {
    _messages->Broadcast(GeneralEvents::ItemSelected, _itemType, isSelected);
}

void TimeWarpProcessService::offer(const engine::Template<TimeWarpPopup>& popup, TimeWarp warp) const {
    if (warp.Total.IsEmpty()) _common.ShowAdvice(Advice::NotEnoughProductionForTimeWarp);
    else _popups.Show(popup, std::move(warp));
}

void TownHallInventoryView::Construct(TownData& town, const TimeWarpProcessService& process,
                                      InventoryService& inventory, const PowerUpService& powerUps,
                                      const ConfigService& config) {
    _town = &town;
    _process = &process;
    _powerUps = &powerUps;
    _effectText->SetParameters(HoursOf(config.PowerUpTimeWarpTownDuration()));
    const Observable<int>& stock = inventory.GetDataOf(InventoryItemType::TownTimeWarp).Amount;
    // The capture refers to the inventory's observable itself, not to a local copy, so the
    // callback reads the current amount.
    Keep(stock.Watch([this, &stock] {
        _stockText->SetText("x" + AmountText(*stock));
        _stockTag->SetActive(*stock > 0);
    }));
}

void TownHallInventoryView::OnFrame(float) {
    // Asked in each frame, so the buttons follow the offer without an event. At 0 diamonds only
    // the use button is active, at 20 only the buy button.
    const double diamonds = _powerUps->OfferFor(UsageType::TownTimeWarp).Diamonds;
    _useButton->SetActive(diamonds == 0);
    _buyButton->SetActive(diamonds > 0);
    _price->Show(diamonds);
}

void ShopTimeWarps::Construct(const TimeWarpProcessService& process, CommonPopups& common,
                              LoadedScenesDataRepository& scenes) {
    _process = &process;
    _common = &common;
    _scenes = &scenes.Data();
}

void ShopTimeWarps::UseInTown() {
    // Outside a town CurrentTown is null, and the player is told where the item can be used.
    if (TownData* town = _scenes->CurrentTown) _process->Offer(*town);
    else _common->ShowAdvice(Advice::UseInTownHall);
}

void ShopTimeWarps::UseInRegion() {
    if (RegionData* region = _scenes->CurrentRegion) _process->Offer(*region);
    else _common->ShowAdvice(Advice::NotEnoughProductionForTimeWarp);
}
