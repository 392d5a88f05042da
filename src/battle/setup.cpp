/*
 * Registers the battle's assets, binds the objects that fights share, and checks that the cards'
 * settings, configuration and texts agree. Check gathers its findings in a list instead of
 * stopping at the first one. It compares in both directions, from the UnitSettings to the
 * configuration and back.
 */
#include "setup.hpp"

#include "ai/rigged_ai_settings_setter.hpp"
#include "bridge/fight_observer.hpp"
#include "bridge/fight_parameters.hpp"
#include "engine/design/register.hpp"
#include "engine/design/spelling.hpp"
#include "engine/scenery/model.hpp"
#include "engine/ui/sprites.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/config/config.hpp"
#include "sides/player_data.hpp"
#include "signals.hpp"

using namespace SFL::Clashes;
using namespace SFL::Communication;

void battle::Register(engine::Design& design) {
    design.Register<UnitSettings>();
    design.RegisterForDevelopment<RiggedAISettingsSetter>();
}

void battle::Bind(engine::Container& base) {
    base.Asset<UnitSettings>("UnitSettings");
    // Battle holds references to such objects and its setup demands that they outlive it, so they
    // can't belong to a single fight.
    BindAll<GlobalFightParameters, GlobalFightObserver, RiggedAISettings, PauseFightSignal>(base);
    BindAll<AttackerDataHandler, DefenderDataHandler>(base);
}

engine::Names battle::Check(const engine::Design& design, const Config& config,
                            const std::set<std::string>& texts) try {
    engine::Assets copies;
    const auto& settings = dynamic_cast<UnitSettings&>(design.CopyAsset("UnitSettings", copies));
    const auto& values = config.unitLevelDataConfig._unitLevelData;
    engine::Names mistakes;
    for (const UnitData& unit : settings.Units) {
        const std::string place = "UnitSettings/" + unit.Id + ": ";
        if (!values.contains(unit.Id)) mistakes.push_back(place + "unitLevelDataConfig of the configuration lacks it");
        if (unit.Image.Name.empty())
            mistakes.push_back(place + "settings/units.json leaves out its Image; name a sprite there");
        if (unit.Prefab.Name.empty())
            mistakes.push_back(place + "settings/units.json leaves out its Prefab; name a template there");
        // The tests of a unit don't depend on each other: one that lacks its values, Image, Prefab
        // and both texts gives five messages.
        for (const std::string& text : {unit.UnitNameTextLocalizationKey, unit.FlavourTextLocalizationKey})
            if (!texts.contains(text))
                mistakes.push_back(place + engine::DescribeUnknown("text", text, {texts.begin(), texts.end()}));
    }
    // The loop above goes through the settings, so it can't notice a unit that has values but no
    // entry there.
    for (const auto& [id, unit] : values)
        if (!settings.Find(id))
            mistakes.push_back("unitLevelDataConfig/_unitLevelData/" + id + ": UnitSettings lacks it");
    return mistakes;
} catch (const std::exception& error) {
    // The handler belongs to the whole function, so the list is already gone here and the error is
    // the only message. An asset of another type ends up here, too, because a failed dynamic_cast
    // to a reference throws.
    return {error.what()};
}
