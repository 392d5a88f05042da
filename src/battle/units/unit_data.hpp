#pragma once
#include "engine/core/asset.hpp"
#include "engine/core/describe.hpp"
#include "engine/core/world.hpp"
#include "engine/design/asset_name.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace engine {
class Sprite;
struct Model;
}

namespace SFL::Clashes {

// The attacker is the player, with the siege camp at field 0. The defender is the AI, with the castle.
BOOST_DEFINE_ENUM_CLASS(UnitAllegiance, ATTACKER, DEFENDER)

// When one part of an attack lands. An attack deals its damage in as many parts as it has effects.
struct AttackEffectTiming {
    float Delay = 0;            // seconds from the unit's AttackTime until the effect leaves
    float FlightTime = 0;       // seconds until it lands at full reach; a nearer target is hit sooner
    bool IsProjectile = false;  // it flies to its target, and ends when that is gone
    DESCRIBE(AttackEffectTiming, (Delay, FlightTime, IsProjectile))
};

// A kind of unit: its pictures, texts and timing. Its fighting values stand in the configuration, under its Id.
struct UnitData {
    enum class AttackType { Melee, Ranged };
    BOOST_DESCRIBE_NESTED_ENUM(AttackType, Melee, Ranged)

    std::string Id;  // stored in decks and on the server: never rename one
    engine::AssetName<engine::Sprite> Image;
    engine::AssetName<engine::Model> Model;  // with its clips, for cards and menus
    engine::Template<engine::Node> Prefab;   // its look in a fight
    AttackType UnitAttackType = AttackType::Melee;
    std::string FlavourTextLocalizationKey;
    std::string UnitNameTextLocalizationKey;
    int RenderPriority = 0;
    float AttackTime = 0;  // seconds from the start of an attack until the blow or shot leaves
    std::vector<AttackEffectTiming> AttackEffects = {{}};
    DESCRIBE(UnitData, (Id, Image, Model, Prefab, UnitAttackType, FlavourTextLocalizationKey,
                        UnitNameTextLocalizationKey, RenderPriority, AttackTime, AttackEffects))
};

// All kinds of units, in the order of the card collection.
class UnitSettings : public engine::Asset {
public:
    const UnitData* Find(std::string_view id) const;

    std::vector<UnitData> Units;
    DESCRIBE(UnitSettings, (Units))
};

// A card, and the blueprint of the unit that it spawns: a kind with its values at one level.
struct UnitTemplate {
    const Clashes::UnitData* UnitData = nullptr;  // none if the id was unknown; a battle leaves such a card out
    ::UnitCreationData UnitCreationData;
};

// Cards are compared by identity: two of the same kind and level are two cards. An empty slot holds none.
using Card = std::shared_ptr<const UnitTemplate>;
using Cards = std::vector<Card>;

std::string IdOf(const Card& card);  // "NULL" for none

// The kind must outlive the card. Throws if the configuration lacks its id.
Card CreateCard(const UnitData& kind, int level, const ConfigService& config);

// For cards that come from outside, such as another player's deck. An unknown id is logged and gives none; a level that
// no player can reach is logged and replaced by the nearest reachable one.
Card CreateCheckedCard(const UnitSettings& units, const std::string& id, int level, const ConfigService& config);

}
