#pragma once
#include "military/chests/chest_inventory.hpp"
#include "military/records/military_data.hpp"
#include "military/services/military_service.hpp"
#include "shop/test_shop.hpp"

// A kingdom with its shop and military after the start of a new game: the start deck, no experience and no chests.
class TestMilitary : public TestShop {
public:
    explicit TestMilitary(const KingdomSetting& setting = {});

    MilitaryService& Military = Get<MilitaryService>();
    MilitaryCollectionData& Collection = Get<MilitaryCollectionData>();
    Observable<double>& Experience = Get<MilitaryData>().BattleExperience;
    SFL::Inventory::IClashInventoryService& Chests = Get<SFL::Inventory::IClashInventoryService>();

    MilitaryCardData& Card(const std::string& id) { return *Collection.FindCard(id); }
};
