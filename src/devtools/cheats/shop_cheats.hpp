#pragma once
#include "cheat_list.hpp"

class InventoryService;
class RewardForwarder;
class VIPService;
struct ManagerUseDatasRepository;

// Cheats for items, daily uses, VIP points and battle experience.
class ShopCheatService : public engine::Hooks {
public:
    ShopCheatService(CheatList& list, InventoryService& inventory, ManagerUseDatasRepository& uses, VIPService& vip,
                     RewardForwarder& rewards);

    void AddInventoryItems();  // one of each kind
    void ResetUses();
    void AddVIPPoints(int points);
    void RemoveAllVIPPoints();
    void AddBattleExperience(double amount);

private:
    InventoryService& _inventory;
    ManagerUseDatasRepository& _uses;
    VIPService& _vip;
    RewardForwarder& _rewards;
};
