/*
 * Checks that conditions follow the state of the game, and that the tutorial steps named in the
 * configuration exist. Listen makes conditions from short designs and subscribes to them; the
 * tests then change towns, money or selections and read the journal. Each Read returns only what
 * was written since the last one, so an empty result means that no condition changed.
 */
#include <gmock/gmock.h>

#include "economy/producers.hpp"
#include "economy/test_kingdom.hpp"
#include "economy/town_building.hpp"
#include "economy/towns.hpp"
#include "economy/wallets.hpp"
#include "engine/setup.hpp"
#include "foundation/config/config.hpp"
#include "foundation/messaging_service.hpp"
#include "journal.hpp"
#include "shell/conditions/condition.hpp"
#include "shell/conditions/setup.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/setup.hpp"
#include "shell/tutorials/tutorial_service.hpp"
#include "toolkit/setup.hpp"
#include "town_view/setup.hpp"

namespace {

// Listens to conditions, and writes down each change as +Name or -Name.
class TownConditions : public testing::Test {
protected:
    TownConditions() { town_view::Register(_game.Design); }

    void Listen(const std::vector<std::pair<std::string, std::string>>& conditions) {
        for (const auto& [name, data] : conditions) {
            // The data is a run of fields without outer braces, so Building becomes { "name":
            // "Building", "TownUnderConstructionCondition": {} }.
            _game.AddDesign(R"({ "name": ")" + name + "\", " + data + " }", name);
            Condition& condition = _game.Get<ConditionsData>().At<Condition>(name);
            // A condition that already holds is written down at once, which is why a journal can
            // have an entry before the test changes anything; one that does not hold stays silent.
            _listening.push_back(condition.OnConditionFulfilledChange(
                [this, &condition] { _heard.Write((condition.ConditionFulfilled() ? "+" : "-") + condition.Name); }));
        }
    }
    void Give(TownData& town, double money) {
        _game.Get<SoftCurrencyService>().AddCurrency(town, SoftCurrency::Money, money);
    }
    void Upgrade(TownData& town, ProducerType type, int levels) {
        // A failed assertion leaves only this helper, and the test goes on.
        ASSERT_TRUE(
            _game.Get<ProducerUpgradeService>().MultipleOutputUpgradesForProducer(town.Producers.at(type), levels));
    }

    TestKingdom _game{{.More = [](engine::Container& base) {
        shell::conditions::Bind(base);
        base.Single<LoadedScenesDataRepository>();
    }}};
    MessagingService& _messages = _game.Get<MessagingService>();
    Journal _heard;
    // Declared last, so the subscriptions end before the game and the journal that their callbacks
    // refer to.
    std::vector<engine::Subscription> _listening;
};

TEST_F(TownConditions, FollowProducersOfTheirOwnTownOrOfAny) {
    TownData& other = _game.Build("GrasSettingTown2");
    Give(other, 1e6);
    Upgrade(other, ProducerType::Farm, 5);
    other.Producers[ProducerType::Casino].OutputLevel = 50;  // the current version of the town has no such producer
    // AnyFive is met by the other town's farm, while FarmFive waits for the farm of the first
    // town. AnyFifty stays silent, because the level of the Casino does not count.
    Listen({{"AnyFifty", R"("ProducerOutputLevelReachedCondition": { "_levelToReach": 50 })"},
            {"AnyFive", R"("ProducerOutputLevelReachedCondition": { "_levelToReach": 5 })"},
            {"FarmFive", R"("use": "Built", "producer": "Farm", "level": 5)"},
            {"CanMill", R"("use": "Affordable", "producer": "Mill")"},
            {"FarmTick", R"("ProducerTickFinishedCondition": { "_producerType": "Farm" })"},
            {"MillTick", R"("ProducerTickFinishedCondition": { "_producerType": "Mill" })"}});
    EXPECT_EQ(_heard.Read(), "+AnyFive");

    Give(_game.First, 600);
    Upgrade(_game.First, ProducerType::Farm, 4);
    EXPECT_EQ(_heard.Read(), "") << "the Money is there, but not the farm that the mill needs";
    Upgrade(_game.First, ProducerType::Farm, 1);
    // Level 5 fulfils FarmFive and also opens the mill; which of the two is written first is not
    // fixed.
    EXPECT_THAT(_heard.Read(), testing::AnyOf("+CanMill +FarmFive", "+FarmFive +CanMill"));
    _game.Get<SoftCurrencyService>().RequestCurrency(_game.First, SoftCurrency::Money, 400);
    EXPECT_EQ(_heard.Read(), "-CanMill");

    _game.Open(_game.First);
    // Slightly longer than one tick, so the farm finishes once and its condition pulses; no mill
    // has been built, so MillTick is silent.
    _game.Play(_game.Rules.Numbers.production.secondsPerTick + 0.2);
    EXPECT_EQ(_heard.Read(), "+FarmTick -FarmTick");

    _game.Get<TownService>().Reset(_game.First);
    // AnyFive still holds through the farm of the other town.
    EXPECT_EQ(_heard.Read(), "-FarmFive");
}

TEST_F(TownConditions, FollowATownFromItsSpotToItsTownHall) {
    const std::string second = R"("_townID": "GrasSettingTown2")";
    Listen({{"Building", R"("TownUnderConstructionCondition": {})"},
            {"Payable", R"("TownAffordableCondition": {)" + second + "}"},
            {"Ready", R"("TownFinishedBuildingCondition": {)" + second + "}"},
            {"Stands", R"("TownLevelReachedCondition": {)" + second + "}"},
            {"Small", R"("TownLevelLessThanCondition": { "_levelMaximum": 3, )" + second + "}"},
            {"Hall", R"("TownHallUnlockedCondition": {)" + second + "}"}});
    // Small holds already, so a town that is not built counts as below level 3.
    EXPECT_EQ(_heard.Read(), "+Small");

    TownData& town = _game.Town("GrasSettingTown2");
    _game.Get<TownLevelService>().SetLevel(_game.First, 30);
    _game.Get<BuildingMaterialService>().AddMaterial(100);
    EXPECT_EQ(_heard.Read(), "+Payable");
    ASSERT_TRUE(_game.Get<RegionTownsService>().StartBuildingTown(town));
    EXPECT_EQ(_heard.Read(), "+Building");
    _game.Pass(3600);
    EXPECT_EQ(_heard.Read(), "-Building +Ready");
    _game.Get<RegionTownsService>().FinishBuildingTown(town);
    // Stands names no level and is fulfilled as soon as the town is finished. Small still holds
    // then, and ends when the level is set to 10.
    EXPECT_EQ(_heard.Read(), "-Ready +Stands");
    _game.Get<TownLevelService>().SetLevel(town, 10);
    EXPECT_EQ(_heard.Read(), "-Small +Hall");
}

TEST_F(TownConditions, FollowThePlayerIntoATownAndOutOfIt) {
    _game.First.ObjectSelectionData.SelectedObjectSelectableID = "Mill";
    Listen({{"Coming", R"("TownLoadingCondition": { "_targetTownID": "GrasSettingTown1" })"},
            {"There", R"("use": "InFirstTown")"},
            {"Houses", R"("TownContentLoadedCondition": { "_targetTownContent": "GrasSettingTownLayout0" })"},
            {"AtMill", R"("use": "Selected", "building": "Mill")"}});
    EXPECT_EQ(_heard.Read(), "+AtMill");
    // Both towns go through the same three events. Those of GrasSettingTown2 write nothing; for
    // the first town loading gives +Coming, loaded gives -Coming +There, and unloading gives
    // -There.
    for (TownData* town : {&_game.Town("GrasSettingTown2"), &_game.First})
        for (const auto event : {TownEvents::TownLoading, TownEvents::TownLoaded, TownEvents::TownUnloading})
            _messages.Broadcast(event, *town);
    EXPECT_EQ(_heard.Read(), "+Coming -Coming +There -There");

    // The data is written before its message goes out, so a condition that looks it up on hearing
    // the message finds the new value.
    _game.Get<LoadedScenesDataRepository>().Data().LoadedScenes = {"GrasSettingTownLayout0"};
    _messages.Broadcast(GeneralEvents::SceneLoaded, "GrasSettingTownLayout0");
    _game.First.ObjectSelectionData.SelectedObjectSelectableID = "";
    _messages.Broadcast(TownEvents::BuildingSelected, "");
    EXPECT_EQ(_heard.Read(), "+Houses -AtMill");
    EXPECT_THROW(Listen({{"Lost", R"("use": "Selected", "town": "Nowhere")"}}), std::out_of_range);
}

TEST(TheTutorials, HaveEveryStepThatTheConfigurationNames) {
    engine::Names steps;  // parsed as plain JSON, because the steps use components of all folders
    // directory_iterator does not enter subfolders, so only files directly in design/settings
    // count. Each Tutorial in them needs a Steps entry.
    for (const auto& file : std::filesystem::directory_iterator("design/settings")) {
        const engine::Json entries = engine::Json::Parse(engine::ReadFile(file.path()));
        for (const auto& [_, entry] : entries.Parts)
            if (const engine::Json* tutorial = entry.Find("Tutorial"))
                for (const auto& [id, step] : tutorial->Find("Steps")->Parts) steps.push_back(id);
    }

    const TestConfig config(Balance::Shipped);
    // There may be steps that the configuration does not name, but not the other way round: a
    // misspelt id in it fails here.
    EXPECT_THAT(config.TutorialIdsAfterWhichToSave(), testing::IsSubsetOf(steps));
    EXPECT_THAT(engine::KeysOf(config.Numbers.tutorialsConfig.tutorialRewards), testing::IsSubsetOf(steps));
}

}
