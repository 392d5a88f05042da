/*
 * Looks up templates by key, and checks that regions, towns and producers fit together and match
 * the configuration. The check collects its findings as text and goes on after each one, so that
 * one run lists them together. It walks the regions first and notes the spot of each town; the
 * pass over the towns needs the complete notes to judge trade partners and to find layouts.
 */
#include "templates.hpp"

#include <algorithm>

#include "foundation/config/config.hpp"
#include "foundation/dev_debug.hpp"

template <class Key, class T>
static const T* find(const std::map<Key, T>& templates, const Key& key, const char* kind, const std::string& name) {
    if (const auto found = templates.find(key); found != templates.end()) return &found->second;
    DevDebug::Log(std::string("There is no ") + kind + " template data for location with ID " + name);
    return nullptr;
}

const RegionTemplate* RegionTemplateRepository::GetTemplateOfType(RegionName region) const {
    return find(Templates, region, "region", engine::NameOf(region));
}

const TownTemplate* TownTemplateRepository::GetTemplateOfLocation(const std::string& locationID) const {
    return find(Templates, locationID, "town", locationID);
}

const ProducerTemplate* ProducerTemplateRepository::GetTemplateOfLocation(ProducerType type) const {
    return find(Templates, type, "producer", engine::NameOf(type));
}

engine::Names CheckTemplates(const RegionTemplateRepository& regions, const TownTemplateRepository& towns,
                             const ProducerTemplateRepository& producers, const Config& config) {
    engine::Names mistakes;
    const auto expect = [&](bool holds, const std::string& place, const std::string& mistake) {
        if (!holds) mistakes.push_back(place + ": " + mistake);
        return holds;
    };

    // Has a key for each town that a region names; the value is null if the configuration has no
    // such spot.
    std::map<std::string, const RegionTownConfig*> spots;
    for (const auto& [name, region] : regions.Templates) {
        const std::string place = "RegionTemplates/" + engine::NameOf(name);
        // The configuration keys regions by the number of the enum value, so GrasRegion is looked
        // up as "1".
        const RegionConfig* const configured = config.kingdom.regions.Find(std::to_string(int(name)));
        expect(std::ranges::count(region.townLocationIDs, region.FirstTownID), place, "its first town is not in it");
        for (const std::string& id : region.townLocationIDs) {
            const RegionTownConfig* const spot = configured ? configured->towns.Find(id) : nullptr;
            expect(spot, place, id + " is no spot of this region in the configuration");
            expect(towns.Templates.contains(id), place, id + " has no template");
            // The first region to name a town keeps it: emplace leaves an existing entry alone and
            // returns false, which also catches a repeat within one region.
            expect(spots.emplace(id, spot).second, place, id + " is named twice");
        }
    }

    for (const auto& [id, town] : towns.Templates) {
        const std::string place = "TownTemplates/" + id;
        for (const std::string& partner : town.tradePartners)
            expect(partner != id && spots.contains(partner), place, "its partner " + partner + " is no other town");
        // spots[id] would add a missing town, and later partner checks would then accept it; the
        // test before it prevents that. A null spot was already reported with its region.
        if (!expect(spots.contains(id), place, "it is in no region") || !spots[id]) continue;

        const TownLayoutConfig* const layout = config.townConfigs._configTypeToConfig.Find(spots[id]->layout);
        const std::vector<ProducerType>& types = town.LayoutTemplate.producerTypes;
        for (ProducerType type : types) {
            const std::string name = engine::NameOf(type);
            expect(producers.Templates.contains(type), place, name + " has no template");
            expect(std::ranges::count(types, type) == 1, place, name + " is named twice");
            expect(layout && layout->producers.contains(type) && layout->producerProductionFactor.contains(type), place,
                   name + " is not in its layout in the configuration");
        }
    }
    return mistakes;
}
