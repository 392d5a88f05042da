#pragma once
#include "economy/time_warps.hpp"
#include "payout_popup.hpp"
#include "toolkit/effects/scene_effects.hpp"
#include "use_manager_popup.hpp"

class CommonPopups;
class InventoryService;
struct LoadedScenesData;
struct LoadedScenesDataRepository;

// Shows what a time warp has earned, and pays it. If several towns earned it, `_shareText` tells the open town's share.
class AfterTimeWarpPopup : public PayoutPopup {
public:
    void Construct(const TimeWarp& warp, TimeWarpService& warps, LoadedScenesDataRepository& scenes);

private:
    void OnStart() override;
    void pay() override { _warps->Grant(*_warp); }
    bool isOwed() const override { return true; }

    engine::Ref<Localize> _descriptionText;
    std::optional<engine::Ref<Localize>> _shareText;
    const TimeWarp* _warp = nullptr;
    TimeWarpService* _warps = nullptr;
    const LoadedScenesData* _scenes = nullptr;
    DESCRIBE(AfterTimeWarpPopup, (_descriptionText, _shareText), PayoutPopup)
};

// Shows what a time warp would earn in a town or a region, and sells it.
class TimeWarpPopup : public UseManagerPopup {
public:
    void Construct(const TimeWarp& warp, PopupHandler& popups, OneTimeUIAnimations& effects,
                   MessagingService& messages);

private:
    void OnStart() override;
    bool use() override;
    void notifySelected(bool isSelected) const;

    InventoryItemType _itemType{};
    engine::Ref<Localize> _descriptionText;
    engine::Ref<GainsView> _gains;
    engine::Template<AfterTimeWarpPopup> _afterwards;
    engine::Template<OneTimeUIAnimation> _effect;
    const TimeWarp* _warp = nullptr;
    PopupHandler* _popups = nullptr;
    OneTimeUIAnimations* _effects = nullptr;
    MessagingService* _messages = nullptr;
    DESCRIBE(TimeWarpPopup, (_itemType, _descriptionText, _gains, _afterwards, _effect), UseManagerPopup)
};

// Opens the popup of a time warp. If the warp would earn nothing, the advisor says so instead.
class TimeWarpProcessService {
public:
    TimeWarpProcessService(const TimeWarpService& warps, PopupHandler& popups, CommonPopups& common)
        : _warps(warps), _popups(popups), _common(common) {}

    void Offer(TownData& town) const { offer({"TownTimeWarpPopup"}, _warps.OfTown(town)); }
    void Offer(RegionData& region) const { offer({"RegionTimeWarpPopup"}, _warps.OfRegion(region)); }

private:
    void offer(const engine::Template<TimeWarpPopup>& popup, TimeWarp warp) const;

    const TimeWarpService& _warps;
    PopupHandler& _popups;
    CommonPopups& _common;
};

// The row for time warps in the town hall's panel. Its button shows a price if the next use costs diamonds.
class TownHallInventoryView : public engine::Component {
public:
    void Construct(TownData& town, const TimeWarpProcessService& process, InventoryService& inventory,
                   const PowerUpService& powerUps, const ConfigService& config);
    void Use() { _process->Offer(*_town); }

private:
    void OnFrame(float) override;

    engine::Ref<Localize> _effectText;
    engine::Ref<engine::Label> _stockText;
    engine::Ref<DiamondPrice> _price;
    engine::Ref<engine::Node> _stockTag, _useButton, _buyButton;
    TownData* _town = nullptr;
    const TimeWarpProcessService* _process = nullptr;
    const PowerUpService* _powerUps = nullptr;
    DESCRIBE(TownHallInventoryView, (_effectText, _stockText, _price, _stockTag, _useButton, _buyButton, Use))
};

// The actions of the shop's use buttons for time warps. They affect the town or the region in which the player is.
class ShopTimeWarps : public engine::Component {
public:
    void Construct(const TimeWarpProcessService& process, CommonPopups& common, LoadedScenesDataRepository& scenes);
    void UseInTown();
    void UseInRegion();

private:
    const TimeWarpProcessService* _process = nullptr;
    CommonPopups* _common = nullptr;
    const LoadedScenesData* _scenes = nullptr;
    DESCRIBE(ShopTimeWarps, (UseInTown, UseInRegion))
};
