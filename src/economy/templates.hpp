#pragma once
// The design data of regions, towns and producers, except for their numbers.
#include "engine/core/asset.hpp"
#include "engine/core/describe.hpp"
#include "engine/core/names.hpp"
#include "engine/design/asset_name.hpp"
#include "foundation/config/kinds.hpp"

namespace engine {
class Sprite;
}
struct Config;

BOOST_DEFINE_ENUM_CLASS(RegionName, Undefinied, GrasRegion, IslandRegion)

// clang-format off
enum class TownContentSceneName {
    Undefinied, GrasSettingTownLayout0 = 10001, GrasSettingTownLayout1 = 1, GrasSettingTownLayout2,
    GrasSettingTownLayout3, GrasSettingTownLayout4, GrasSettingTownLayout5, GrasSettingTownLayout6,
    GrasSettingTownLayoutBoss, IslandSettingTownLayout1 = 101, IslandSettingTownLayout2,
    IslandSettingTownLayoutBoss = 190
};
// clang-format on
BOOST_DESCRIBE_ENUM(TownContentSceneName, Undefinied, GrasSettingTownLayout0, GrasSettingTownLayout1,
                    GrasSettingTownLayout2, GrasSettingTownLayout3, GrasSettingTownLayout4, GrasSettingTownLayout5,
                    GrasSettingTownLayout6, GrasSettingTownLayoutBoss, IslandSettingTownLayout1,
                    IslandSettingTownLayout2, IslandSettingTownLayoutBoss)

struct RegionTemplate {
    std::vector<std::string> townLocationIDs;
    std::string FirstTownID;  // can be built without a built neighbour
    BossTownType BossTownOfPreviousRegion = BossTownType::Unset;
    DESCRIBE(RegionTemplate, (townLocationIDs, FirstTownID, BossTownOfPreviousRegion))
};

struct TownLayoutTemplate {
    TownContentSceneName Type = TownContentSceneName::Undefinied;
    std::vector<ProducerType> producerTypes;
    DESCRIBE(TownLayoutTemplate, (Type, producerTypes))
};

struct TownTemplate {
    std::string NameLocalisationKey;
    TownLayoutTemplate LayoutTemplate;
    std::vector<std::string> tradePartners;  // towns to which its roads lead
    BossTownType bossTownType = BossTownType::Unset;
    DESCRIBE(TownTemplate, (NameLocalisationKey, LayoutTemplate, tradePartners, bossTownType))
};

struct ProducerTemplate {
    std::string NameLocalisationKey;
    int IconID = 0;  // the number of the icon in a text: <sprite=101>
    engine::AssetName<engine::Sprite> IconSprite;
    ProducerType bluePrintType = ProducerType::Undefined;  // the blueprint of this type boosts the producer
    DESCRIBE(ProducerTemplate, (NameLocalisationKey, IconID, IconSprite, bluePrintType))
};

// If a template is missing, the getters of the next three classes log that and return null.

class RegionTemplateRepository : public engine::Asset {
public:
    const RegionTemplate* GetTemplateOfType(RegionName region) const;

    std::map<RegionName, RegionTemplate> Templates;
    DESCRIBE(RegionTemplateRepository, (Templates))
};

class TownTemplateRepository : public engine::Asset {
public:
    const TownTemplate* GetTemplateOfLocation(const std::string& locationID) const;

    std::map<std::string, TownTemplate> Templates;
    DESCRIBE(TownTemplateRepository, (Templates))
};

class ProducerTemplateRepository : public engine::Asset {
public:
    const ProducerTemplate* GetTemplateOfLocation(ProducerType type) const;

    std::map<ProducerType, ProducerTemplate> Templates;
    DESCRIBE(ProducerTemplateRepository, (Templates))
};

// Lists the places where the templates contradict each other or the configuration.
engine::Names CheckTemplates(const RegionTemplateRepository& regions, const TownTemplateRepository& towns,
                             const ProducerTemplateRepository& producers, const Config& config);
