#pragma once
#include "chest_sections.hpp"
#include "clash_ai_sections.hpp"
#include "clash_sections.hpp"
#include "player_sections.hpp"
#include "shop_sections.hpp"
#include "town_sections.hpp"
#include "unit_sections.hpp"
#include "version.hpp"

// Every number of the game's balance. Members are named as the document spells them. A member that the document lacks
// keeps the default given here; a member that it has is replaced as a whole.
struct Config {
    static Config FromJson(std::string_view text);  // throws a JsonError that names the place of the mistake
    std::string ToJson() const;
    Config& WithVersion(Version version);

    std::optional<Version> configVersion;
    KingdomConfig kingdom;
    AdsConfig ads;
    CurrencyConfig currency;
    PowerUpConfig powerUps;
    ProductionConfig production;
    AchievementsConfig achievements;
    GlobalTownConfig globalTownConfig;
    VIPConfig vipConfig;
    BossTownConfigs bossTownConfigs;
    ManagerConfig managerConfig;
    TutorialsConfig tutorialsConfig;
    DailyBonusConfig dailyBonusConfig;
    BluePrintsConfig bluePrintsConfig;
    ProducerUpgradeConfigs producerUpgradeConfigs;
    BackendConfig backendConfig;
    ProducerConfigs producerConfigs;
    TownLayoutConfigs townConfigs;
    ClashConfigs clashConfigs;
    ClashAIConfigs clashAIConfigs;
    ClashCardHandConfigs clashCardHandConfigs;
    ClashManaConfigs clashManaConfigs;
    UnitQualityConfigs unitQualityConfigs;
    UnitLevelDataConfig unitLevelDataConfig;
    UnitCollectionDataConfig unitCollectionDataConfig;
    LeagueLocalizeConfig leagueLocalizeConfig;
    SilentSaveConfig silentSaveConfig;
    WonderConfig wonderConfig;
    PremiumConfig premiumConfig;
    WheelConfig wheelConfig;
    ChatConfig chatConfig;
    WorkerManagerConfig workerManagerConfig;
    ClashRewardConfig clashRewardConfig;
    ClashInventoryConfig clashInventoryConfig;
    ClashRiggedFightsConfig riggedFightsConfig;
    ClashChestConfig clashChestConfig;
    ClashExperienceBonusConfig clashExperienceBonusConfig;
    LeagueRewardConfig leagueRewardConfig;
    DESCRIBE(Config, (configVersion, kingdom, ads, currency, powerUps, production, achievements, globalTownConfig,
                      vipConfig, bossTownConfigs, managerConfig, tutorialsConfig, dailyBonusConfig, bluePrintsConfig,
                      producerUpgradeConfigs, backendConfig, producerConfigs, townConfigs, clashConfigs, clashAIConfigs,
                      clashCardHandConfigs, clashManaConfigs, unitQualityConfigs, unitLevelDataConfig,
                      unitCollectionDataConfig, leagueLocalizeConfig, silentSaveConfig, wonderConfig, premiumConfig,
                      wheelConfig, chatConfig, workerManagerConfig, clashRewardConfig, clashInventoryConfig,
                      riggedFightsConfig, clashChestConfig, clashExperienceBonusConfig, leagueRewardConfig))
};
