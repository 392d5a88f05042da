/*
 * Checks what a new kingdom contains and what survives when a kingdom is saved and loaded. Most
 * tests follow one path: a TestKingdom is changed, Save() turns it into a map from record name to
 * JSON text, and a second TestKingdom starts from that map, sometimes after the text was altered.
 * Some tests save once more, because values that no object holds must still be in the new text.
 * The last ones look at the form of single records and at the check of the design against the
 * configuration.
 */
#include <gmock/gmock.h>

#include "economy/blueprints.hpp"
#include "economy/managers.hpp"
#include "economy/selection_layouts.hpp"
#include "economy/setup.hpp"
#include "economy/timed_bonus.hpp"
#include "economy/town_building.hpp"
#include "economy/towns.hpp"
#include "economy/wallets.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/config/config.hpp"
#include "journal.hpp"
#include "shell/kingdom.hpp"
#include "shell/sound_service.hpp"
#include "test_kingdom.hpp"

using enum ProducerType;
using testing::HasSubstr;

TEST(ANewKingdom, HasOneBuiltTownThatCanAffordItsFarm) {
    TestKingdom game;
    ASSERT_EQ(game.Kingdom.GetTownDatas().size(), 10u);
    // Level -1 stands for a town that is not built, so a town of level 0 already counts as built.
    for (const TownData* town : game.Kingdom.GetTownDatas())
        EXPECT_EQ(*town->Level, town == &game.First ? 0 : -1) << town->LocationID;
    EXPECT_EQ(game.Get<RegionTownsService>().CurrentNumberOfBuiltTowns(), 1);

    const auto& upgrades = game.Get<ProducerUpgradeService>();
    // One case for each answer: the Farm can be bought at once, the Mill still lacks a
    // requirement, and in the second town it is the missing town that counts, not the Farm.
    EXPECT_EQ(upgrades.CheckUpgrade(game.First.Producers.at(Farm)), UpgradeObstacle::None);
    EXPECT_EQ(upgrades.CheckUpgrade(game.First.Producers.at(Mill)), UpgradeObstacle::Requirements);
    EXPECT_EQ(upgrades.CheckUpgrade(game.Town("GrasSettingTown2").Producers.at(Farm)), UpgradeObstacle::TownNotBuilt);
    // The region belongs to the key: the same LocationID is not found under region 2.
    EXPECT_EQ(game.Get<IKingdom>().FindTown(1, "GrasSettingTown1"), &game.First);
    EXPECT_EQ(game.Get<IKingdom>().FindTown(2, "GrasSettingTown1"), nullptr);
}

// Leaves values that differ from a fresh kingdom in many records. Two tests below expect exactly
// these numbers, such as 7 levels of the Farm, a zoom of 0.25 and part 2 of the Mill's plan, so a
// change here must be repeated there.
static void playALittle(TestKingdom& game) {
    TownData& second = game.Build("GrasSettingTown2");
    // The sum has 17 significant digits, as many as a double can need to come back unchanged from
    // text. A shorter number format would show up in the comparison of Money.
    game.Get<SoftCurrencyService>().AddCurrencies(second, {1.2345678901234567e57, 30'000});
    game.Get<ProducerUpgradeService>().MultipleOutputUpgradesForProducer(second.Producers.at(Farm), 7);
    game.Get<WorkerManagerService>().Hire(second);
    game.Get<WorkerManagerService>().ActivateBonus(second);
    game.Get<ProductionBonusService>().GrantBonus();
    game.Get<BluePrintService>().Grant({"Mill", 2});
    game.Get<SoundSettings>().music = false;
    game.Get<IKingdom>().Starts().Increase();
    second.CameraSaveData.Zoom = 0.25f;
    game.Kingdom.ObjectSelectionData.SelectedObjectSelectableID = "RegionTown";
    game.Pass(90);
}

TEST(ASavedKingdom, ComesBackAsItWas) {
    TestKingdom game;
    playALittle(game);
    const auto saved = game.Save();
    // The second kingdom starts at the clock time of the first, so no time lies between saving and
    // loading.
    TestKingdom later({.Saved = saved, .Time = game.Clock.UtcNow()});
    // The at() throws if the second kingdom writes a record that the first did not have.
    for (const auto& [key, text] : later.Save()) EXPECT_EQ(text, saved.at(key));

    // Equal texts are not enough, since a value that nobody understands is also written back as it
    // was. These checks show that the values have reached the objects.
    TownData &before = game.Town("GrasSettingTown2"), &after = later.Town("GrasSettingTown2");
    EXPECT_EQ(after.Currencies.Money, before.Currencies.Money);
    EXPECT_EQ(after.OfflineTimeEarnings.Glory, before.OfflineTimeEarnings.Glory);
    EXPECT_EQ(after.Producers.at(Farm).CurrentProducerCosts, before.Producers.at(Farm).CurrentProducerCosts);
    EXPECT_EQ(*after.Producers.at(Farm).TotalMoneyPerTick, *before.Producers.at(Farm).TotalMoneyPerTick);
    EXPECT_TRUE(after.Producers.at(Mill).ProducerLevelUpgradeRequirementsFulfilled);
    EXPECT_TRUE(after.WorkerManagerData.BonusActive);
    EXPECT_EQ(after.CameraSaveData.Zoom, 0.25f);
    EXPECT_EQ(*later.Kingdom.Level, 11);
    EXPECT_EQ(*later.Kingdom.HardCurrencyStock, 11);
    EXPECT_FLOAT_EQ(later.First.TradeBonusFromOtherTowns, 0.11f);
    EXPECT_TRUE(later.Town("GrasSettingTown2").TownBuildData.EnoughCurrencyToBuild);
    EXPECT_EQ(later.Kingdom.ObjectSelectionData.SelectedObjectSelectableID, "RegionTown");
    EXPECT_EQ(later.Get<ProductionBonusService>().RemainingUses(), 2);
    EXPECT_EQ(*later.Get<ProducerBluePrintService>().FindByProducerType(Mill)->UnlockedParts, std::set{2});
    EXPECT_FALSE(later.Get<SoundSettings>().music);
    // The one start comes from Increase() in playALittle. Building a TestKingdom from a save adds
    // none.
    EXPECT_EQ(later.Get<IKingdom>().Starts().Count(), 1);
}

// The save knows too little and too much: the second town is absent, while the Pet, the town
// Atlantis and a Bank in the first town have no place in this kingdom.
TEST(ASavedKingdom, GainsWhatIsNewAndKeepsWhatIsUnknown) {
    TestKingdom game({.Saved = {{"KingdomData", R"({"UserData":{"Pet":{"Name":"Rex"}}})"},
                                {"RegionDatas", R"([{"Key":1,"Value":{}}])"},
                                {"TownDatas", R"({"1":{"GrasSettingTown1":{"Level":4},"Atlantis":{"Level":77}}})"},
                                {"ProducerDatas", R"({"GrasSettingTown1":{"Bank":{"OutputLevel":66}}})"}}});
    // The 77 levels of Atlantis do not count; the 4 of the first town are all there is.
    EXPECT_EQ(*game.Kingdom.Level, 4);
    // The town is not in the save, so it begins with its starting money.
    EXPECT_EQ(game.Town("GrasSettingTown2").Currencies.Money, 50);
    EXPECT_EQ(game.Get<IKingdom>().FindTown(1, "Atlantis"), nullptr);
    EXPECT_EQ(game.First.GetProducerDataOfLocation(Bank), nullptr);
    // The Bank of level 66 has no producer here, so it must not earn anything either.
    EXPECT_TRUE(game.First.BaseProductionPerSecond.IsEmpty());

    auto saved = game.Save();
    EXPECT_THAT(saved["KingdomData"], HasSubstr(R"("Pet":{"Name":"Rex"})"));
    EXPECT_THAT(saved["TownDatas"], HasSubstr(R"("Level":77)"));
    EXPECT_THAT(saved["ProducerDatas"], HasSubstr(R"("OutputLevel":66)"));
}

// The two levels of the Farm cost 30 and 34 today, but 100 was paid, so 36 come back. The Casino
// returns its whole 1000. The Mill's 7 change nothing, in either direction. With the 5 in the save
// this makes 1041.
TEST(ASavedKingdom, GetsBackWhatItsLevelsCostMoreThanToday) {
    std::map<std::string, std::string> saved = {
        {"RegionDatas", R"([{"Key":1,"Value":{}}])"},
        {"TownDatas", R"({"1":{"GrasSettingTown2":{"LocationID":"GrasSettingTown2","Currencies":{"Money":5}}}})"},
        {"ProducerDatas", R"({"GrasSettingTown2":{"Farm":{"OutputLevel":2,"MoneySpent":100},)"
                          R"("Mill":{"OutputLevel":1,"MoneySpent":7},"Casino":{"OutputLevel":9,"MoneySpent":1000}}})"}};
    for (const char* start : {"first", "second"}) {
        TestKingdom game({.Saved = saved});
        TownData& town = game.Town("GrasSettingTown2");
        EXPECT_EQ(town.Currencies.Money, 5 + (100 - 30 - 34) + 1000) << start;
        EXPECT_EQ(*town.Producers.at(Farm).OutputLevel, 2);
        // The second start reads what the first one saved and must arrive at the same 1041, so the
        // refund is not paid twice.
        saved = game.Save();
    }
}

// Damages one record after the other and loads the rest. Each expectation names the one record
// whose loss may change the value, and expects the value of playALittle in all other cases.
TEST(ASavedKingdom, LosesOnlyTheRecordThatIsDamaged) {
    TestKingdom game;
    playALittle(game);
    const auto saved = game.Save();
    const LogCapture log;
    for (const auto& [damaged, whole] : saved) {
        if (whole.empty()) continue;  // the other folders' records
        SCOPED_TRACE(damaged);
        auto stored = saved;
        // An object that is never closed is not valid JSON, so the record cannot be read at all.
        stored[damaged] = "{torn";
        TestKingdom later({.Saved = stored});
        EXPECT_EQ(later.Get<Repositories>().FirstUnreadable(), damaged);
        TownData& town = later.Town("GrasSettingTown2");
        EXPECT_EQ(*town.Producers.at(Farm).OutputLevel, damaged == "ProducerDatas" ? 0 : 7);
        EXPECT_EQ(town.IsBuilt(), damaged != "TownBuildDatas");
        EXPECT_EQ(town.CameraSaveData.Zoom, damaged == "CameraSaveDatas" ? -1 : 0.25f);
        EXPECT_EQ(*later.Kingdom.HardCurrencyStock, damaged == "KingdomData" ? 0 : 11);

        town.CameraSaveData.Zoom = 0.5f;
        const auto savedLater = later.Save();
        // Saving must not write over the damaged text, or its content would be lost for good.
        EXPECT_EQ(savedLater.at(damaged), "{torn");
        // The new zoom is saved unless the cameras' own record is damaged, or KingdomData, whose
        // loss keeps the cameras from being saved as well.
        const bool hasCameras = damaged != "CameraSaveDatas" && damaged != "KingdomData";
        EXPECT_EQ(savedLater.at("CameraSaveDatas").find(R"("Zoom":0.5)") != std::string::npos, hasCameras);
        // The money is in TownDatas and the levels it bought are in ProducerDatas. The two have to
        // stay at the same state, so if one cannot be written, the other must not change.
        if (damaged != "ProducerDatas") continue;
        EXPECT_EQ(savedLater.at("TownDatas"), saved.at("TownDatas")) << "it would pay for the buildings once more";
    }
}

// Here the JSON is valid, but one number is text with letters in it, and one record has an unknown
// member and an unknown version. That must not cost the values beside them: OutputLevel is still
// read as 3.
TEST(ASavedKingdom, GoesOnWithoutAValueThatCannotBeRead) {
    const std::string strange = R"("HardCurrencyStock":"5oo")",
                      newer = R"("Farm":{"OutputLevel":3,"Boost":2,"$version":"ProducerData_v9"})";
    const LogCapture log;
    TestKingdom game({.Saved = {{"KingdomData", R"({"TownBuildCurrencyAmount":4,)" + strange + '}'},
                                {"ProducerDatas", R"({"GrasSettingTown1":{)" + newer + "}}"}}});
    EXPECT_EQ(game.Get<Repositories>().FirstUnreadable(), "");
    EXPECT_EQ(*game.First.Producers.at(Farm).OutputLevel, 3);
    // Both records change, so they have to be written anew. The unreadable number, Boost and the
    // version must stand next to the new values, and a fractional type shows as 9.0 where a whole
    // number shows as 4.
    game.Kingdom.TownBuildCurrencyAmount = 9;
    game.First.Producers.at(Farm).OutputLevel = 4;
    auto saved = game.Save();
    EXPECT_THAT(saved["KingdomData"], AllOf(HasSubstr(strange), HasSubstr(R"("TownBuildCurrencyAmount":9.0)")));
    EXPECT_THAT(saved["ProducerDatas"],
                AllOf(HasSubstr(R"("OutputLevel":4)"), HasSubstr(R"("Boost":2)"), HasSubstr("ProducerData_v9")));
}

// The first version has no name, so reading it as the second derives one from the ID: "Mill"
// becomes "Mill_Name".
TEST(ASavedSelection, CanBeReadWithAName) {
    const auto named = engine::FromJson<ObjectSelectionData_v2>(
        R"({"SelectedObjectSelectableID":"Mill","$version":"ObjectSelectionData_v1"})");
    EXPECT_EQ(named.SelectedObjectSelectableID, "Mill");
    EXPECT_EQ(named.SelectedObjectName, "Mill_Name");
}

// The names in the text differ from the name of the class, and from each other by an "s". Saved
// kingdoms contain them, so renaming the class must not change them.
TEST(ABluePrintsPart, IsToldByItsOldNameAndVersion) {
    const std::string text = engine::StringSerializationAPI::SerializeObject(BluePrintPart{"Mill", 2});
    EXPECT_THAT(text, HasSubstr(R"("$version":"BluePrintPartsData_v1")"));
    EXPECT_THAT(text, HasSubstr(R"("$type":"BluePrintPartData")"));
    EXPECT_EQ(engine::StringSerializationAPI::Deserialize<BluePrintPart>(text)->Number, 2);
}

TEST(TheTemplates, AreHeldAgainstTheConfiguration) {
    TestKingdom game;
    Config& numbers = game.Rules.Numbers;
    EXPECT_THAT(economy::Check(game.Design, numbers), testing::IsEmpty());

    // The reference leads into the rules of this game, so the design stays whole while the
    // configuration loses a town and a producer. ElementsAre wants exactly these two messages, in
    // this order.
    numbers.kingdom.regions["2"].towns.erase("TropicalSettingTown2");
    numbers.townConfigs._configTypeToConfig[TownLayoutType::GrasTown1].producers.erase(Bank);
    EXPECT_THAT(economy::Check(game.Design, numbers),
                testing::ElementsAre(HasSubstr("IslandRegion: TropicalSettingTown2 is no spot"),
                                     HasSubstr("GrasSettingTown2: Bank is not in its layout")));
}
