#pragma once
// The view of a chest in its slot of the inventory.
#include "engine/core/world.hpp"
#include "engine/ui/button.hpp"
#include "military/chests/chest_data.hpp"
#include "shell/texts/localize.hpp"

class BlockableService;
class CommonPopups;
class OpenChestNowPopup;
class PopupHandler;
class ProductionBonusService;
class TimeSyncService;
class VIPService;

namespace SFL::Clashes {
struct FightRewardData;
struct FightRewardDatabase;
}

namespace SFL::Inventory {

class ChestOpeningControl;
class IClashInventoryService;

// A part of a chest's tile or popup. Show is called in every frame, because times and prices change constantly.
class InventoryItemPart : public engine::Component {
public:
    virtual void Show(const InventoryItem& chest) = 0;

private:
    DESCRIBE(InventoryItemPart, ())
};

// Says what a tap does: start the timer, end it early, or open the chest. The first is grey while no timer can start.
class InventoryItemButton : public InventoryItemPart {
public:
    void Construct(const IClashInventoryService& inventory) { _inventory = &inventory; }

private:
    void Show(const InventoryItem& chest) override;

    engine::Ref<engine::Node> _locked, _unlocking, _unlocked;
    const IClashInventoryService* _inventory = nullptr;
    DESCRIBE(InventoryItemButton, (_locked, _unlocking, _unlocked), InventoryItemPart)
};

// Shows one set of nodes until the chest can be opened, and another node after that.
class InventoryItemLockView : public InventoryItemPart {
    void Show(const InventoryItem& chest) override;

    std::vector<engine::Ref<engine::Node>> _locked;
    engine::Ref<engine::Node> _unlocked;
    DESCRIBE(InventoryItemLockView, (_locked, _unlocked), InventoryItemPart)
};

// Shows how long the chest's timer takes, or how much time is left. The text has the hours as {0} and the minutes as
// {1}.
class InventoryItemTextView : public InventoryItemPart {
public:
    void Construct(const IClashInventoryService& inventory, const TimeSyncService& clock,
                   const ProductionBonusService& bonus);
    void Show(const InventoryItem& chest) override;

private:
    engine::Ref<Localize> _text;
    engine::Ref<engine::Label> _label;
    engine::Colour _lockedColor{1, 1, 1, 0.3f}, _unlockingColor{1};
    const IClashInventoryService* _inventory = nullptr;
    const TimeSyncService* _clock = nullptr;
    const ProductionBonusService* _bonus = nullptr;  // shortens the time of chests that are started while it runs
    DESCRIBE(InventoryItemTextView, (_text, _label, _lockedColor, _unlockingColor), InventoryItemPart)
};

// Shows how many diamonds it costs to end the running timer.
class InventoryOpenChestNowText : public InventoryItemPart {
public:
    void Construct(const IClashInventoryService& inventory) { _inventory = &inventory; }

private:
    void Show(const InventoryItem& chest) override;

    engine::Ref<engine::Label> _text;
    engine::Colour _textColorAffordable{1}, _textColorNotAffordable{1, 0, 0, 1};
    const IClashInventoryService* _inventory = nullptr;
    DESCRIBE(InventoryOpenChestNowText, (_text, _textColorAffordable, _textColorNotAffordable), InventoryItemPart)
};

// Shows a chest. A tap does what its state allows: it starts the timer, sells the rest of it, or opens the chest.
class InventoryItemView : public engine::Component {
public:
    void Construct(IClashInventoryService& inventory, const Clashes::FightRewardDatabase& looks,
                   BlockableService& blockables, PopupHandler& popups, CommonPopups& advisor, const VIPService& vip);

    void SetChest(const Chest& chest);  // throws if the chest has no id
    void Tap();

    engine::Event<> OnTimerStarted, OnUnlocked;  // for animations and sounds

private:
    void OnStart() override { markAsSeen(); }
    void OnFrame(float) override { showParts(); }
    void markAsSeen();
    void showParts();
    void onStateChanged();
    void startTimer();
    void offerToOpenNow();
    void open();

    engine::Ref<engine::Image> _background, _closedImage, _unlockedImage;
    engine::Ref<Localize> _name;
    engine::Ref<engine::Label> _nameLabel;
    std::vector<engine::Ref<InventoryItemPart>> _parts;
    engine::Template<OpenChestNowPopup> _openNowPopup;
    engine::Template<ChestOpeningControl> _chestOpening;

    IClashInventoryService* _inventory = nullptr;
    const Clashes::FightRewardDatabase* _looks = nullptr;
    BlockableService* _blockables = nullptr;
    PopupHandler* _popups = nullptr;
    CommonPopups* _advisor = nullptr;
    const VIPService* _vip = nullptr;
    Chest _chest;
    const Clashes::FightRewardData* _look = nullptr;
    engine::Ref<OpenChestNowPopup> _currentPopup;
    engine::Subscription _stateChanges;
    DESCRIBE(InventoryItemView, (_background, _closedImage, _unlockedImage, _name, _nameLabel, _parts, _openNowPopup,
                                 _chestOpening, Tap, OnTimerStarted, OnUnlocked))
};

}
