#pragma once
#include "engine/core/asset.hpp"
#include "engine/core/describe.hpp"
#include "engine/core/world.hpp"
#include "engine/design/asset_name.hpp"
#include "engine/motion/clip.hpp"
#include "foundation/config/config_service.hpp"
#include "foundation/config/unit_creation_data.hpp"

namespace engine {
class Sprite;
}

namespace SFL::Clashes {

// The attacker is the player, with the siege camp. The defender is the AI, with the castle.
BOOST_DEFINE_ENUM_CLASS(UnitAllegiance, ATTACKER, DEFENDER)

// The timing of one effect of an attack. An attack deals its damage in one part for each effect.
struct AttackEffectTiming {
    float Delay = 0;            // seconds from the unit's AttackTime until the effect starts
    float FlightTime = 0;       // seconds from its start until it hits a target at full reach; less for a nearer target
    bool IsProjectile = false;  // a projectile is lost as soon as its target dies
    DESCRIBE(AttackEffectTiming, (Delay, FlightTime, IsProjectile))
};

// A kind of unit: its pictures, texts and timing. Its strength and other values for the fight are in the configuration,
// under its Id.
struct UnitData {
    enum class AttackType { Melee, Ranged };
    BOOST_DESCRIBE_NESTED_ENUM(AttackType, Melee, Ranged)

    std::string Id;  // stored in decks and on the server: never rename one
    engine::AssetName<engine::Sprite> Image;
    engine::Ref<const engine::Clip> UiAnimationController;  // moves the picture on a large card
    engine::Template<engine::Node> Prefab;                  // the unit as it is shown in a fight
    AttackType UnitAttackType = AttackType::Melee;
    std::string FlavourTextLocalizationKey;
    std::string UnitNameTextLocalizationKey;
    float AttackTime = 0;  // seconds from the start of an attack until the blow or shot leaves
    std::vector<AttackEffectTiming> AttackEffects = {{}};
    DESCRIBE(UnitData, (Id, Image, UiAnimationController, Prefab, UnitAttackType, FlavourTextLocalizationKey,
                        UnitNameTextLocalizationKey, AttackTime, AttackEffects))
};

// All kinds of units, in the order of the card collection.
class UnitSettings : public engine::Asset {
public:
    const UnitData* Find(std::string_view id) const;

    std::vector<UnitData> Units;
    DESCRIBE(UnitSettings, (Units))
};

// A card: a kind of unit with its values at one level. Playing the card spawns such a unit.
struct UnitTemplate {
    const Clashes::UnitData* UnitData = nullptr;  // a card without it is left out of a battle
    ::UnitCreationData UnitCreationData;
};

// Cards are compared by address: two cards of the same kind and level are different. Null stands for an empty slot.
using Card = std::shared_ptr<const UnitTemplate>;
using Cards = std::vector<Card>;

std::string IdOf(const Card& card);  // "NULL" for a null card

// The card keeps a pointer to the kind. Throws if the configuration lacks the kind's id.
Card CreateCard(const UnitData& kind, int level, const ConfigService& config);

// For cards that come from outside, such as those of another player's deck. If the id is unknown, it logs an error and
// returns null. If no player can reach the level, it logs an error and uses the nearest possible level.
Card CreateCheckedCard(const UnitSettings& units, const std::string& id, int level, const ConfigService& config);

}
