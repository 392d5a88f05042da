#include "reward_templates.hpp"

#include <algorithm>

#include "foundation/ordered_map.hpp"

const RewardTemplate* RewardTemplates::GetTemplateOf(RewardType kind) const {
    const auto found = std::ranges::find(_templates, kind, &RewardTemplate::Type);
    return found == _templates.end() ? nullptr : &*found;
}

static const OrderedMap<RewardType, std::string>& rewardTextIds() {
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
    return ids;
}

static const OrderedMap<std::string, std::string>& profileImageTextIds() {
    static const OrderedMap<std::string, std::string> ids = {{"profil-kreis-21", "reward.profil-kreis-21"},
                                                             {"profil-kreis-22", "reward.profil-kreis-22"}};
    return ids;
}

bool RewardsToLocalizationID::HasID(RewardType kind) { return rewardTextIds().Find(kind); }
bool RewardsToLocalizationID::HasID(const std::string& image) { return profileImageTextIds().Find(image); }

const std::string& RewardsToLocalizationID::RewardTypeToID(RewardType kind) { return rewardTextIds().at(kind); }
const std::string& RewardsToLocalizationID::ProfileImageIDToID(const std::string& image) {
    return profileImageTextIds().at(image);
}
