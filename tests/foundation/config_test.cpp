#include <gmock/gmock.h>

#include "engine/core/random.hpp"
#include "engine/records/json.hpp"
#include "foundation/balance.hpp"
#include "foundation/config/clash_sections.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/config_check.hpp"
#include "foundation/config/expression.hpp"
#include "foundation/config/town_sections.hpp"
#include "foundation/config/unit_creation_data.hpp"

using namespace testing;

TEST(ConfigDocument, KeepsWhatIsAbsentAndReplacesWhatIsThere) {
    EXPECT_EQ(Config::FromJson(R"({"unknown": [1, {}]})").ToJson(), Config().ToJson());

    const Config config = Config::FromJson(R"({
        "ADS": {"poolSize": 4, "poolSize": 5},
        "kingdom": {"regions": {"2": {"towns": {"Bay": {"layout": 101, "template": {"buildCost": 3}}}}}},
        "clashRewardConfig": {"_chestValues": {"z": 0.1, "a": 0.5, "z": 0.2},
                              "_additionalWinReward": {"rewards": {"diamonds": 5, "60": 1, "77": 2}}},
        "unitCollectionDataConfig": {"StartSlotConfigs": [{"StartSlotLevel": 1}]},
        "clashConfigs": {"_defaultDrainDamage": {}},
        "managerConfig": {"managerUseCosts": {"overrides": {"-1": 4}, "overrideExpression": null}},
        "backendConfig": {"liveConfig": {"serverUrl": "https://a", "serverPort": -1}}})");
    EXPECT_FALSE(config.configVersion);
    EXPECT_EQ(config.ads.poolSize, 5);
    EXPECT_EQ(config.ads.secondsBetweenAds, 300);
    EXPECT_FALSE(config.kingdom.regions.contains("1"));
    const RegionTownConfig& bay = config.kingdom.regions.at("2").towns.at("Bay");
    EXPECT_THAT(std::tuple(bay.layout, bay.template_.buildCost, bay.template_.buildTime),
                FieldsAre(TownLayoutType::GrasTown1, 3, 60));
    EXPECT_THAT(config.ToJson(), HasSubstr(R"("_chestValues":{"z":0.2,"a":0.5})"));
    EXPECT_THAT(config.ToJson(),
                ContainsRegex(R"("rewards":."Diamonds":5.*,"Key":1.*,"77":2[.0]*.,"packageRewards":\[-1\])"));
    EXPECT_EQ(config.unitCollectionDataConfig.StartSlotConfigs.at(0).UnitLevelBonusPerSlotLevel, 0);
    EXPECT_FALSE(config.clashConfigs._defaultDrainDamage._drainDamage);
    EXPECT_EQ(config.managerConfig.managerUseCosts.Evaluate(-1), 4);
    EXPECT_THROW(config.managerConfig.managerUseCosts.Evaluate(1), FormulaError);
    EXPECT_EQ(config.backendConfig.liveConfig.ServiceUrl(), "https://a");
    EXPECT_EQ(config.backendConfig.stagingConfig.ServiceUrl(), "http://127.0.0.1:8470/sfl");
}

TEST(ConfigDocument, ComesBackAsItWasWritten) {
    for (const std::string& text : {Config().ToJson(), Config::FromJson(ConfigText(Balance::Shipped)).ToJson()})
        EXPECT_EQ(Config::FromJson(text).ToJson(), text);
}

TEST(ConfigDocument, IsRefusedAsAWholeWithThePlaceOfItsMistake) {
    std::string manyRegions = R"({"kingdom": {"regions": {"0": {})";
    for (int region = 1; region < 200'000; ++region) manyRegions += ",\"" + std::to_string(region) + "\":{}";
    const std::pair<std::string, std::string> cases[] = {
        {"", "a value is needed"},
        {"null", "nothing to read"},
        {R"({"KINGDOM": null})", "KINGDOM/it is absent"},
        {R"({"kingdom": {"regions": null}})", "kingdom/regions/it is absent"},
        {R"({"unitCollectionDataConfig": {"StartSlotConfigs": [{}, null]}})", "StartSlotConfigs//it is absent"},
        {"[]", "an object is needed"},
        {R"({"ads": {"poolSize": 5})", "line 1, column 24"},
        {R"({"ads": {"poolSize": {}}})", "ads/poolSize/a number is needed"},
        {R"({"ads": {"poolSize": null}})", "ads/poolSize/a number is needed"},
        {R"({"ads": {"usePoolSize": null}})", "ads/usePoolSize/true or false is needed"},
        {R"({"ads": {"poolSize": NaN}})", "ads/poolSize/a finite number is needed"},
        {R"({"ads": {"poolSize": 1e39}})", "ads/poolSize/this number is too large"},
        {R"({"bossTownConfigs": {"costsToAddTime": 1e999}})", "costsToAddTime/this number is too large"},
        {R"({"clashConfigs": {"_numberOfFields": 3000000000}})", "_numberOfFields/this number is too large"},
        {R"({"wheelConfig": {"names": "Ada"}})", "wheelConfig/names/a list is needed"},
        {R"({"powerUps": {"itemCost": {"costs": {"Sword": 1}}}})", "there is no value \"Sword\""},
        {R"({"leagueRewardConfig": {"rewards": {"top": {}}}})", "rewards/top/a number is needed"},
        {"{\"ads\":" + std::string(50 << 20, '['), "too many brackets"},
        {manyRegions + "}}}", "kingdom/regions/there are too many entries"},
    };
    for (const auto& [text, problem] : cases)
        EXPECT_THAT([&] { Config::FromJson(text); }, ThrowsMessage<engine::JsonError>(HasSubstr(problem)));
}

TEST(ShippedConfig, IsSoundAndIsWhatItsTableSays) {
    EXPECT_THAT(CheckConfigFile("design/config/config.json"), IsEmpty());
    EXPECT_EQ(std::system("'"
                          "scripts/make-config' --check"),
              0);
}

TEST(ShippedConfig, IsRefusedWithThePlaceOfASlip) {
    const struct {
        std::string Right, Wrong, Told;
    } slips[] = {
        {"360*1.15^x", "360*1.15^y",
         R"(GrasTownZeroMill/moneyCost: "0.8*360*1.15^y", column 14: there is no function y)"},
        {"\"8*x\"", "\"8**x\"", "GrasTownZeroFarm/moneyOutput: \"8**x\", column 3: a value is needed"},
        {"20+20*x", "20*x-20", "managerConfig/managerUseCosts: it gives -20 at level 0"},
        {"520+62.4*x", "520/x", "SmallAxe/_maxHitpoints: it gives inf at level 0"},
        {"\"Steamhammer\",\n", "\"Steamhamer\",\n",
         "KrakenTown/DefenderUnits: there is no unit Steamhamer; is it Steamhammer?"},
        {"\"Vandrel\": {\"_unlock", "\"Vandal\": {\"_unlock", "_unitLevelData/Vandrel: _unitCollectionData lacks it"},
        {"\"GrasTown3\"", "\"GrasTown6\"", "regions/1/towns/GrasSettingTown4/layout: townConfigs lacks GrasTown6"},
        {"\"GrasTown3\"", "\"GrassTown3\"", "GrasSettingTown4/layout/there is no value \"GrassTown3\""},
        {"\"DefaultWell\"", "\"DefaultMill\"", "GrasTown0/producers/Well: DefaultMill belongs to another producer"},
        {"\"_producerType\": \"Farm\"", "\"_producerType\": \"Sawmill\"",
         "GrasTown0/producers: their requirements go in a circle: Mill needs Sawmill 5 needs Woodcutter 5 needs "
         "Bakery 5 needs Mill 5"},
        {"\"startMoney\": 100", "\"startMoney\": 9", "GrasSettingTown2/template/startMoney: it buys no producer"},
        {"\"startMoney\"", "\"startMony\"",
         "GrasSettingTown1/template: there is no member startMony; is it startMoney?"},
        {"\"buildTime\": 0", "\"buildCost\": 1", "GrasSettingTown1/template: buildCost is there twice"},
        {"\"DragonTown\"", "\"Test\"", "GrasSettingTown5/template/riggedEnemyFightType: riggedFightsConfig lacks Test"},
        {"\"chest2\": 0.92", "\"chest2\": 0.5", "_chestValues: they must ascend"},
        {"\"chest3\": 1440", "\"chest4\": 1440", "_chestUnlockTime: chest3 is missing"},
        {"\"points\": 2500", "\"points\": 250", "vipConfig/levels: their points must ascend from 0"},
        {"\"3\": {\"rewards\": {\"Exp", "\"4\": {\"rewards\": {\"Exp", "leagueRewardConfig/rewards: 3 is missing"},
        {"100*1.45^x", "100*1.45", "GrasTown0/layout/gloryToLevel: it does not grow"},
        {"\"buildOnStart\": true", "\"buildOnStart\": false", "kingdom/regions: no town is there at the start"},
        {"\"TropicsSettingBoss\"", "\"Unset\"", "bossTownConfigs/bossTowns: TropicsSettingBoss is missing"},
        {"\"Distribute\": 60", "\"Key\": 60", "powerUps/managerCost/costs: Distribute is missing"},
        {"{\"0\": {\"expression\": \"100\"}", "{\"2\": {\"expression\": \"100\"}", "SlotUpgradeCosts: 0 is missing"},
        {"\"_maxUnitLevel\": 9", "\"_maxUnitLevel\": 2000000000",
         "Common/_maxUnitLevel: 2000000000 is not between 1 and 1000"},
        {"\"_movementType\": \"Ground\"", "\"_movementType\": 2", "SmallAxe/_movementType: there is no value 2"},
        {"\"_attackTypes\": [\"Ground\"]", "\"_attackTypes\": [0, -1]", "SmallAxe/_attackTypes: there is no value -1"},
        {"\"Gold\"", "\"77\"", "rewards: there is no value 77"},
    };
    for (const auto& [right, wrong, told] : slips) {
        std::string text = ConfigText(Balance::Shipped);
        ASSERT_THAT(text, HasSubstr(right));
        EXPECT_THAT(CheckConfig(text.replace(text.find(right), right.size(), wrong)), Contains(HasSubstr(told)));
    }
}

TEST(DownloadedConfig, MayHaveSlipsWithWhichTheGamePlays) {
    Config config = Config::FromJson(ConfigText(Balance::Shipped));
    config.managerConfig = {};
    config.leagueLocalizeConfig._leagueThresholds = {};
    config.leagueLocalizeConfig._leagueExperienceModifier = {};
    config.unitCollectionDataConfig._unitCollectionData["Ghost"] = {};
    config.vipConfig.levels = {{.points = 50}, {.points = 20}};
    config.clashRewardConfig._chestValues = {{"chest1", 0.9}, {"chest2", 0.5}};
    EXPECT_THAT(CheckConfig(config), IsEmpty());
}

struct Access : Test {
    TestConfig config;
    const TownKey town{1, "GrasSettingTown1"};
    LayoutConfig& layout = config.Numbers.townConfigs._configTypeToConfig[TownLayoutType::GrasTown0].layout;
};

TEST_F(Access, FindsAProducerByItsTownAndRoundsOnlyWherePromised) {
    config.Numbers.producerConfigs._configTypeToConfig[ProducerConfigType::GrasTownZeroMill].moneyCost = "1234.56+x";
    layout.gloryToLevel = "99.9";
    EXPECT_EQ(config.ProducerMoneyCost(town, ProducerType::Mill, 0), 1234.56);
    EXPECT_EQ(config.ProducerMoneyCost(config.ProducerVariant(town, ProducerType::Mill), 1), 1235);
    EXPECT_EQ(config.TownLayoutGloryToLevel(town, 1), 99.9);
    EXPECT_EQ(config.TownLayoutGloryToLevel(1, "GrasSettingTown1", 1), 99);
    EXPECT_THAT(config.ProducerLevelRequirementsForUpgrade(ProducerConfigType::DefaultMill, 1),
                ElementsAre(FieldsAre(ProducerType::Farm, 5)));
    EXPECT_THAT(config.ProducerLevelRequirementsForUpgrade(ProducerConfigType::DefaultMill, 2), IsEmpty());
    EXPECT_FALSE(config.BossTownReward(BossTownType::GrasSettingBoss, 6));
    EXPECT_THAT([&] { config.ProducerMoneyCost(town, ProducerType::Bank, 0); },
                ThrowsMessage<std::out_of_range>(HasSubstr("Bank")));
    EXPECT_THROW(config.TownTemplateBuildCost({2, "GrasSettingTown1"}), std::out_of_range);
}

TEST_F(Access, SumsABonusOverTheLevelsThatWereGained) {
    layout.diamondsRequiredForBonus = layout.moneyGainedFromBonus = "x+0.75";
    EXPECT_EQ(config.TownLayoutDiamondsRequired(town, 3.7, 5.2), 4 + 5);
    EXPECT_EQ(config.TownLayoutMoneyGainedFromBonus(town, 3, 5), 4.75 + 5.75);
    EXPECT_EQ(config.TownLayoutMoneyGainedFromBonus(town, 5, 5), 0);
    engine::RandomGenerator random;
    for (const auto& [chance, levels, keys] : {std::tuple(1, 2, 2), {1, 10, 3}, {0, 1000, 0}}) {
        layout.keyFindChanceFromBonus = chance;
        EXPECT_EQ(config.TownLayoutKeysGainedFromBonus(town, 0, levels, random), keys);
    }
}

TEST_F(Access, RoundsAUnitsValuesToEvenAndChoosesItsDrain) {
    UnitLevelData& tank = config.Numbers.unitLevelDataConfig._unitLevelData["Tank"];
    tank._manaCost = tank._maxHitpoints = tank._upgradeCostsGold = "x/2";
    tank._drainDamage.numberOfTurnsBetweenDrains = 9;
    for (const auto& [level, rounded] : {std::pair(5, 2), {7, 4}}) {
        EXPECT_EQ(config.GetUnitCreationData("Tank", level).Manacost, rounded);
        EXPECT_EQ(config.GetUnitCreationData("Tank", level).MaxHitpoints, rounded);
    }
    EXPECT_EQ(config.UnitUpgradeCostsGold("Tank", 4), 2.5);
    EXPECT_EQ(config.GetUnitCreationData("Tank", 0).DrainDamage.numberOfTurnsBetweenDrains, 4);
    tank._drainDamage._overrideForUnit = true;
    EXPECT_EQ(config.GetUnitCreationData("Tank", 0).DrainDamage.numberOfTurnsBetweenDrains, 9);
}

TEST_F(Access, GivesARoomItsOwnMessages) {
    EXPECT_TRUE(config.ChatRoomContainsMessage("chat.message.28", "sfl"));
    EXPECT_FALSE(config.ChatRoomContainsMessage("chat.message.28", "other"));
    EXPECT_TRUE(config.ChatRoomContainsMessage("chat.message.3", "other"));
}
