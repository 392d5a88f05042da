#include "test_military.hpp"

#include "battle/setup.hpp"
#include "engine/design/design.hpp"
#include "engine/records/files.hpp"
#include "engine/records/json.hpp"
#include "engine/setup.hpp"
#include "military/services/setup.hpp"
#include "shell/conditions/setup.hpp"

namespace {

const char* const unitMotions = "design/templates/military/unit_motions.json";  // the shipped units refer to them

// Adds empty templates for the units' looks in a fight, because the units refer to them. A test can replace them by the
// real ones.
void addEmptyUnitLooks(engine::Design& design, Balance balance) {
    const engine::Json file = engine::Json::Parse(SettingsText(balance, "units.json"));
    std::string looks;
    for (const auto& [index, unit] : file.Find("UnitSettings")->Find("Units")->Parts)
        looks += (looks.empty() ? R"({"name":")" : R"(,{"name":")") + unit.Find("Prefab")->Text + R"("})";
    design.Add('[' + looks + ']', "design/templates/clash/unit_looks.json");
}

KingdomSetting withMilitary(KingdomSetting setting) {
    setting.More = [more = setting.More, balance = setting.From](engine::Container& context) {
        engine::Design& design = context.Get<engine::Design>();
        engine::Register(design);
        shell::conditions::Register(design);
        battle::Register(design);
        military::services::Register(design);
        addEmptyUnitLooks(design, balance);
        design.Add(engine::ReadFile(unitMotions), unitMotions);
        shell::conditions::Bind(context);
        battle::Bind(context);
        military::services::Bind(context);
        if (more) more(context);
    };
    return setting;
}

}

TestMilitary::TestMilitary(const KingdomSetting& setting) : TestShop(withMilitary(setting)) {}
