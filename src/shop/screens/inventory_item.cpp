/*
 * Fills a shop row for an item and lets the player use or buy it. The effect text is set once in
 * Construct, while stock, prices and buttons are read anew each frame, so nothing has to report a
 * change. Use only raises OnUse, and the listener does the work.
 */
#include "inventory_item.hpp"

#include "foundation/config/chest_sections.hpp"
#include "foundation/config/section.hpp"
#include "shell/texts/wording.hpp"
#include "shop/inventory.hpp"

void InventoryItem::Construct(InventoryService& inventory, DailyUseService& uses, const ConfigService& config) {
    _inventory = &inventory;
    _uses = &uses;
    _useButton->OnClick.Add({this, &InventoryItem::Use});
    _buyButton->Deal = [this] { return buy(); };
    _buyButton->SetCosts(inventory.CostsOf(_itemType));
    showEffect(config);
}

void InventoryItem::showEffect(const ConfigService& config) {
    const ClashExperienceBonusConfig& potion = Section<ClashExperienceBonusConfig>(config);
    // Item types other than these three keep 0 hours. A potion of 90 minutes gives 1.5 hours, and
    // a bonus of 0.25 is shown as 25.
    double hours = 0;
    if (_itemType == InventoryItemType::TownTimeWarp) hours = HoursOf(config.PowerUpTimeWarpTownDuration());
    if (_itemType == InventoryItemType::RegionTimeWarp) hours = HoursOf(config.PowerUpTimeWarpRegionDuration());
    if (_itemType == InventoryItemType::ExperiencePotion) hours = potion.PotionBonusTimeInMinutes / 60.0;
    const TextId effect = Counted("shop.item." + engine::NameOf(_itemType) + ".effect", hours);
    _effectText->Show(effect, hours, std::lround(potion.PotionBonus * 100));
}

void InventoryItem::OnFrame(float) {
    const int stock = _inventory->GetDataOf(_itemType).Amount;
    _stockText->Show({"shop.item.stock"}, stock);
    _stockTag->SetActive(stock > 0);

    const bool offersUse = _inventory->CanBeUsedFromShop(_itemType);
    // Without a price display the price counts as 0, so the plain use button appears. The tests
    // "above 0" and "equal to 0" keep the pay button and the use button from showing together.
    const double usePrice = _usePrice ? _uses->CostsOfNextUse(UsageOf(_itemType)) : 0;
    if (_payButton) (*_payButton)->SetActive(offersUse && usePrice > 0);
    if (_usePrice) (*_usePrice)->Show(usePrice);
    _useButton->Owner().SetActive(offersUse && usePrice == 0);
    _useButton->SetInteractable(canBeUsed());
    _buyButton->Owner().SetActive(!offersUse);
}

bool InventoryItem::canBeUsed() const {
    return !OnUse.IsEmpty() && _inventory->CanBeUsedFromShop(_itemType) && !_inventory->IsAnyItemCurrentlyUsed();
}

void InventoryItem::Use() {
    // Design data can call Use too, so the state of the button is no sufficient guard and the
    // conditions are tested again.
    if (canBeUsed()) OnUse();
}

bool InventoryItem::buy() {
    if (!_inventory->BuyItem(_itemType)) return false;
    _animator->Trigger("Buy");
    return true;
}

void DailyUsesText::OnFrame(float) {
    const int left = _uses->UsesLeft(_type);
    // Both texts get the same parameters: the price first, then the uses left.
    const TextId line = left > 0 ? Counted("uses.left", left) : TextId{"uses.oneMore"};
    _text->Show(line, _uses->CostsOfNextUse(_type), left);
}
