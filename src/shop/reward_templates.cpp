#include "reward_templates.hpp"

#include "foundation/ordered_map.hpp"

const RewardTemplate* RewardTemplates::GetTemplateOf(RewardType kind) const {
    const auto found = std::ranges::find(_templates, kind, &RewardTemplate::Type);
    return found == _templates.end() ? nullptr : &*found;
}

const std::string& RewardsToLocalizationID::RewardTypeToID(RewardType kind) {
    using enum RewardType;
    static const OrderedMap<RewardType, std::string> ids = {{AdditionalBossTownHours, "reward.bossTownTime"},
                                                            {BuildingMaterial, "reward.buildingMaterial"},
                                                            {Diamonds, "reward.diamonds"},
                                                            {PremiumTime, "reward.premiumTime"},
                                                            {ProducerCardFragment, "reward.producerCardFragment"},
                                                            {RegionTimeWarp, "reward.wonder.regionTimeWarp"},
                                                            {Key, "reward.wonder.key"},
                                                            {ExperiencePotion, "reward.wonder.experiencePotion"},
                                                            {TownTimeWarp, "reward.wonder.townTimeWarp"}};
    return ids.at(kind);
}

const std::string& RewardsToLocalizationID::ProfileImageIDToID(const std::string& image) {
    static const OrderedMap<std::string, std::string> ids = {{"profil-kreis-21", "reward.profil-kreis-21"},
                                                             {"profil-kreis-22", "reward.profil-kreis-22"}};
    return ids.at(image);
}
