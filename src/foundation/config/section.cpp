#include "section.hpp"

#include "config.hpp"
#include "engine/core/described.hpp"

template <class T> const T& Section(const ConfigService& config) {
    const Config& all = config.Config();
    const T* section = nullptr;
    boost::mp11::mp_for_each<boost::describe::describe_members<Config, boost::describe::mod_any_access>>(
        [&](auto member) {
            if constexpr (std::same_as<T, std::remove_cvref_t<decltype(all.*member.pointer)>>)
                section = &(all.*member.pointer);
        });
    return *section;
}

// Every part that is used has a line here.
template const AchievementsConfig& Section(const ConfigService&);
template const BluePrintsConfig& Section(const ConfigService&);
template const ClashAIConfigs& Section(const ConfigService&);
template const ClashChestConfig& Section(const ConfigService&);
template const ClashConfigs& Section(const ConfigService&);
template const ClashExperienceBonusConfig& Section(const ConfigService&);
template const ClashInventoryConfig& Section(const ConfigService&);
template const ClashManaConfigs& Section(const ConfigService&);
template const ClashRewardConfig& Section(const ConfigService&);
template const LeagueLocalizeConfig& Section(const ConfigService&);
template const LeagueRewardConfig& Section(const ConfigService&);
template const PowerUpConfig& Section(const ConfigService&);
template const PremiumConfig& Section(const ConfigService&);
template const UnitCollectionDataConfig& Section(const ConfigService&);
template const UnitLevelDataConfig& Section(const ConfigService&);
template const VIPConfig& Section(const ConfigService&);
