/*
 * Adds keys and buttons for the shop cheats, and changes the item amounts, use counters, VIP
 * points and experience through the services it was given. Some actions can be reached by both a
 * key and a button, while those for VIP points have just buttons.
 */
#include "shop_cheats.hpp"

#include "shop/inventory.hpp"
#include "shop/membership.hpp"
#include "shop/rewards.hpp"

ShopCheatService::ShopCheatService(CheatList& list, InventoryService& inventory, ManagerUseDatasRepository& uses,
                                   VIPService& vip, RewardForwarder& rewards)
    : _inventory(inventory), _uses(uses), _vip(vip), _rewards(rewards) {
    list.Keys.push_back({engine::Key::I, [this] { AddInventoryItems(); }});
    list.Keys.push_back({engine::Key::Backspace, [this] { ResetUses(); }});
    list.Keys.push_back({engine::Key::E, [this] { AddBattleExperience(1000); }});

    list.Buttons.push_back({"AddItems", "Items +1", [this] { AddInventoryItems(); }});
    list.Buttons.push_back({"ResetUses", "Reset daily uses", [this] { ResetUses(); }});
    list.Buttons.push_back({"AddVIPPoints", "VIP points +500", [this] { AddVIPPoints(500); }});
    list.Buttons.push_back({"RemoveVIPPoints", "No VIP points", [this] { RemoveAllVIPPoints(); }});
    list.Buttons.push_back({"AddExperience", "Experience +1000", [this] { AddBattleExperience(1000); }});
}

void ShopCheatService::AddInventoryItems() {
    // Goes through the described enumerators at compile time, so a new item kind is included as
    // soon as it is in the enum's description.
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<InventoryItemType>>([this](auto kind) {
        Observable<int>& amount = _inventory.GetDataOf(kind.value).Amount;
        amount = *amount + 1;
    });
}

void ShopCheatService::ResetUses() {
    // The loop needs references, since a copy of the counter would leave the stored one unchanged.
    // The entries themselves stay.
    for (auto& [usage, counter] : _uses.Data()) counter.Uses = 0;
}

void ShopCheatService::AddVIPPoints(int points) { _vip.AddPoints(points); }
void ShopCheatService::RemoveAllVIPPoints() { _vip.Points = 0; }
void ShopCheatService::AddBattleExperience(double amount) { _rewards.Forward(RewardType::Experience, amount); }
