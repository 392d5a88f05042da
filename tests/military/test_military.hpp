#pragma once
#include "battle/setup.hpp"
#include "military/chests/chest_inventory.hpp"
#include "military/records/military_data.hpp"
#include "military/services/military_service.hpp"
#include "military/services/setup.hpp"
#include "military/setup.hpp"
#include "shell/conditions/setup.hpp"
#include "shop/test_shop.hpp"

// A kingdom with its shop and military after the start of a new game: the start deck, no experience and no chests.
class TestMilitary : public TestShop {
public:
    explicit TestMilitary(const KingdomSetting& setting = {}) : TestShop(withMilitary(setting)) {}

    MilitaryService& Military = Get<MilitaryService>();
    MilitaryCollectionData& Collection = Get<MilitaryCollectionData>();
    Observable<double>& Experience = Get<MilitaryData>().BattleExperience;
    SFL::Inventory::IClashInventoryService& Chests = Get<SFL::Inventory::IClashInventoryService>();

    MilitaryCardData& Card(const std::string& id) { return *Collection.FindCard(id); }

private:
    // Adds empty templates for the units' looks in a fight, because the units refer to them. A test can replace them by
    // the real ones.
    static void addEmptyUnitLooks(engine::Design& design, Balance balance) {
        const engine::Json file = engine::Json::Parse(SettingsText(balance, "units.json"));
        std::string looks;
        for (const auto& [index, unit] : file.Find("UnitSettings")->Find("Units")->Parts)
            looks += (looks.empty() ? R"({"name":")" : R"(,{"name":")") + unit.Find("Prefab")->Text + R"("})";
        design.Add('[' + looks + ']', "design/templates/clash/unit_looks.json");
    }

    static KingdomSetting withMilitary(KingdomSetting setting) {
        setting.More = [more = setting.More, balance = setting.From](engine::Container& context) {
            engine::Design& design = context.Get<engine::Design>();
            shell::conditions::Register(design);
            battle::Register(design);
            military::services::Register(design);
            addEmptyUnitLooks(design, balance);
            shell::conditions::Bind(context);
            battle::Bind(context);
            military::services::Bind(context);
            if (more) more(context);
        };
        return setting;
    }
};
