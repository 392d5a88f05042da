#include <gmock/gmock.h>

#include "economy/town_building.hpp"
#include "economy/towns.hpp"
#include "economy/wallets.hpp"
#include "engine/design/register.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/scenery/views.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/label.hpp"
#include "foundation/bind_all.hpp"
#include "foundation/messaging_service.hpp"
#include "journal.hpp"
#include "kingdom_map/map/region_camera.hpp"
#include "kingdom_map/map/regions.hpp"
#include "kingdom_map/map/town_purchases.hpp"
#include "kingdom_map/map/town_spot.hpp"
#include "kingdom_map/roads/path_meshes.hpp"
#include "kingdom_map/roads/trade_roads.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/conditions/celebrations.hpp"
#include "shell/conditions/condition.hpp"
#include "test_map.hpp"
#include "toolkit/camera/camera_handler.hpp"
#include "toolkit/input_handler.hpp"

using testing::ElementsAre;

namespace {

class TheMap : public testing::Test, public TestMap {
protected:
    TheMap() { OpenMap(); }

    std::string TokenOf(const std::string& spot) {
        Frames(20);
        std::string shown;
        for (const TownTokenViewModel* token : Visit->Find(spot)->GetAll<TownTokenViewModel>())
            if (token->Owner().Find("Body")->IsActive()) shown += token->Owner().Name;
        return shown;
    }
    RegionViewCameraHandler& Camera() { return Seen<RegionViewCameraHandler>(); }
    void LookAt(float z) {
        Seen<CameraService>().MoveTo({30, 5, z}, 0.1f);
        Frames(30);
    }
    RegionTownsService& Towns = Get<RegionTownsService>();
};

TEST_F(TheMap, HasASpotForEveryTownAndALineForEveryRoad) {
    std::vector<TownData*> towns;
    for (const RegionTownViewModel* spot : Visit->GetAll<RegionTownViewModel>()) towns.push_back(&spot->TownData());
    EXPECT_THAT(towns, testing::UnorderedElementsAreArray(Kingdom.GetTownDatas()));
    EXPECT_EQ(Visit->GetAll<TradeRoadViewModel>().size(), Kingdom.TradeNetwork.Roads.size());
}

TEST_F(TheMap, ShowsOneTokenOnASpotAsItsTownAndItsNeighboursAreBuilt) {
    EXPECT_EQ(TokenOf("Millbrook"), "Built");
    EXPECT_EQ(TokenOf("Ironford"), "Reachable");
    Get<BuildingMaterialService>().AddMaterial(8);
    Towns.StartBuildingTown(Town("GrasSettingTown2"));
    EXPECT_EQ(TokenOf("Ironford"), "Site");
    EXPECT_EQ(TokenOf("Woolden"), "Unreachable");
    Build("GrasSettingTown2");
    EXPECT_EQ(TokenOf("Ironford"), "Built");
    EXPECT_EQ(TokenOf("Woolden"), "Reachable");

    TownData& conquered = Build("GrasSettingTown5");
    EXPECT_EQ(TokenOf("Mistmere"), "Enemy");
    conquered.EnemyDefeated = true;
    EXPECT_EQ(TokenOf("Mistmere"), "Built");
}

TEST_F(TheMap, ShowsFlagsInGreyWhileALessonBlocksTheirTowns) {
    const auto isGrey = [&](const char* spot) {
        return At(spot, "Reachable").Find("Flag")->Get<engine::CanvasGroup>()->IsGrey;
    };
    Seen<BlockableService>().BlockAllBut({TapTownID("GrasSettingTown2")});
    EXPECT_FALSE(isGrey("Ironford"));
    EXPECT_TRUE(isGrey("Gearwick"));
    Seen<BlockableService>().UnblockEverything();
    EXPECT_FALSE(isGrey("Gearwick"));
}

TEST_F(TheMap, RoundsTheTradeBonusOfATownToTheEvenPercent) {
    for (const auto& [bonus, text] : {std::pair{0.125f, "+12%"}, {0.035f, "+4%"}, {0.145f, "+14%"}, {0.f, "+0%"}}) {
        First.TradeBonusFromOtherTowns = bonus;
        EXPECT_EQ(At("Millbrook", "TradeBonus").Get<engine::Label>()->Text, text);
        EXPECT_EQ(At("Millbrook", "TradeBonus").IsActive(), bonus > 0);
    }
}

TEST_F(TheMap, KeepsItsCameraOnTheMainlandUntilTheIslandsAreUnlocked) {
    const LoadedScenesData& loaded = Seen<LoadedScenesDataRepository>().Data();
    std::vector<float> announced;
    const auto listening = Camera().OnPositionChange.Subscribe([&](glm::vec3 place) { announced.push_back(place.z); });
    LookAt(-30);
    EXPECT_THAT(announced, ElementsAre(-6));
    EXPECT_EQ(Kingdom.CameraSaveData.Position, glm::vec3(0, 0, -6));

    Boss().NextSettingUnlocked() = true;
    Frames(5);
    for (const auto& [z, region] : {std::pair{-14.f, RegionName::GrasRegion}, {-30.f, RegionName::IslandRegion}}) {
        LookAt(z);
        EXPECT_EQ(*loaded.CurrentRegion, Kingdom.GetRegionDataOfType(region)) << z;
    }
    Boss().NextSettingUnlocked() = false;
    Frames(30);
    EXPECT_EQ(Camera().TargetPosition().z, -6);
}

TEST_F(TheMap, StandsStillWhenTwoFingersPullItBeyondItsBorder) {
    using Stage = engine::Touch::Stage;
    const engine::Node& target = *Seen<engine::Camera>().Owner().Parent();
    const auto pullTo = [&](float y, Stage stage = Stage::Moved) {
        Seen<engine::Input>().MoveFinger(0, stage, {200, y});
        Seen<engine::Input>().MoveFinger(1, stage, {stage == Stage::Began ? 341 : 340, y});
        Frames(1);
    };
    LookAt(-5.5f);
    pullTo(700, Stage::Began);
    for (float y = 640; y > 300; y -= 5) {
        pullTo(y);
        EXPECT_NEAR(target.Position().z, -6, 0.001) << y;
    }
    pullTo(320);
    EXPECT_GT(target.Position().z, -5.95f) << "it follows them back at once";
}

TEST_F(TheMap, RevealsTheIslandsOnceAndShowsThemAtOnceOnLaterVisits) {
    Boss().NextSettingUnlocked() = true;
    Frames(60);
    EXPECT_TRUE(At("Islands", "Teaser").IsActive());
    Frames(120);
    EXPECT_TRUE(At("Islands", "Announcement").IsActive());
    EXPECT_EQ(TokenOf("PalmBay"), "Reachable") << "the first town of a region needs no neighbour";

    CloseMap();
    OpenMap();
    Frames(2);
    EXPECT_FALSE(At("Islands", "Teaser").IsActive() || At("Islands", "Announcement").IsActive());
    EXPECT_TRUE(At("Islands", "PalmBay").IsActive());
}

TEST_F(TheMap, ShowsThePlaceOfABeatenLordOnceNothingCoversIt) {
    Town("GrasSettingTown5").EnemyDefeated = true;
    Get<FallenLords>().LocationIDs = {"GrasSettingTown5"};
    engine::Subscription other = Seen<Celebrations>().Begin();
    for (int visit = 0; visit < 2; ++visit) {  // also if the player leaves before it can begin
        CloseMap();
        OpenMap();
        Play(3);
        EXPECT_EQ(TokenOf("Mistmere"), "Enemy");
    }
    other.End();
    Play(3);
    EXPECT_EQ(TokenOf("Mistmere"), "Unreachable");
    EXPECT_TRUE(At("Mistmere", "Victory").IsActive());
    EXPECT_NEAR(Camera().TargetPosition().z, Visit->Find("Mistmere")->Position().z, 3);
    Play(4);
    EXPECT_FALSE(At("Mistmere", "Victory").IsActive());
}

TEST_F(TheMap, SendsTheSameCartAgainAndAgainOnceBothTownsOfARoadStand) {
    engine::Node& road = At("MillbrookToIronford", "There");
    Play(20);
    EXPECT_TRUE(road.Find("Dotted")->IsActive());
    EXPECT_TRUE(road.GetAll<engine::ModelView>().empty());

    Build("GrasSettingTown2");
    Get<TownLevelService>().SetLevel(First, 15);
    EXPECT_TRUE(road.Find("Solid")->IsActive() && !road.Find("Dotted")->IsActive());
    EXPECT_EQ(road.Find("Bonus")->Get<engine::Label>()->Text, "+ 15%");
    Play(23.7);  // in the middle of the third cart's trip
    const auto carts = road.GetAll<engine::ModelView>();
    ASSERT_EQ(carts.size(), 1u);
    EXPECT_TRUE(carts[0]->IsOn());
    EXPECT_LT(
        glm::distance(carts[0]->Owner().Position(), road.Get<TradeRoadViewModel>()->GetPathPositionByPercentage(0.5f)),
        1);
}

TEST_F(TheMap, HasAFanfareForEveryLevelThatTheKingdomGainsAndNoneForAReset) {
    Design.Add(R"({ "name": "Fanfare", "KingdomSound": { "options": ["Level"], "clips": ["kingdom_level_up"] } })",
               "fanfare");
    World.Make("Fanfare", *Visit);
    for (const auto& [level, fanfares] : {std::pair{5, 1}, {0, 1}, {1, 2}}) {
        Get<TownLevelService>().SetLevel(Town("GrasSettingTown1"), level);
        Frames(2);
        EXPECT_EQ(std::ranges::count(Ear->Started, "kingdom_level_up"), fanfares) << level;
    }
}

TEST_F(TheMap, FulfilsConditionsWhenItsPadlockOpensAndWhileARegionLoads) {
    Design.Add(R"([
        { "name": "PadlockWasOpened", "KingdomNavigationMenuButtonUnlockedCondition": {} },
        { "name": "IslandsLoad", "RegionContentLoadingCondition": { "_targetRegionContent": "IslandRegion" } } ])",
               "waits");
    const auto isFulfilled = [this](const char* name) {
        return Get<ConditionsData>().At<Condition>(name).ConditionFulfilled();
    };
    EXPECT_FALSE(isFulfilled("PadlockWasOpened") || isFulfilled("IslandsLoad"));
    MessagingService& messages = Get<MessagingService>();
    messages.Broadcast(GeneralEvents::KingdomNavigationMenuButtonUnlocked);
    messages.Broadcast(GeneralEvents::SceneLoadingStarted, SceneLoadingOperations{{"IslandRegion"}});
    EXPECT_TRUE(isFulfilled("PadlockWasOpened") && isFulfilled("IslandsLoad"));
    messages.Broadcast(GeneralEvents::SceneLoaded, std::string("IslandRegion"));
    EXPECT_TRUE(isFulfilled("PadlockWasOpened"));
    EXPECT_FALSE(isFulfilled("IslandsLoad"));
}

TEST(TownPurchases, TakeDiamondsOnlyForWhatIsStillMissing) {
    TestKingdom game({.More = BindAll<TownPurchaseService>});
    auto& purchases = game.Get<TownPurchaseService>();
    TownData& town = game.Town("GrasSettingTown2");
    game.Kingdom.HardCurrencyStock = 500;
    game.Kingdom.TownBuildCurrencyAmount = 3;

    const double missing = game.Get<RegionTownsService>().MissingMaterial(town);
    EXPECT_FALSE(purchases.BuyMaterialAndBuild(game.Town("GrasSettingTown4"), missing, 100)) << "out of reach";
    EXPECT_FALSE(purchases.BuyMaterialAndBuild(town, missing, 501));
    EXPECT_FALSE(purchases.BuyBuildTime(town, 1)) << "not begun";
    EXPECT_TRUE(purchases.BuyMaterialAndBuild(town, missing + 1, 100)) << "a brick came after the offer";
    EXPECT_FALSE(purchases.BuyMaterialAndBuild(town, missing, 100));
    EXPECT_EQ(*game.Kingdom.TownBuildCurrencyAmount, 1);

    game.Play(61);
    EXPECT_TRUE(purchases.BuyBuildTime(town, 1)) << "it was ready, and is opened for nothing";
    EXPECT_FALSE(purchases.BuyBuildTime(town, 1));
    EXPECT_EQ(*game.Kingdom.HardCurrencyStock, 400);
}

TEST(ARibbon, ArchesBetweenItsEndsAndCarriesItsDecorations) {
    TestMap game;
    game.Design.Add(R"([ { "name": "Bead", "PathDecoration": { "progressSpeed": 0 } },
        { "name": "Arch", "MeshView": {}, "PathDecorator": { "decoration": "Bead", "density": 0.5 },
          "Path": { "from": "#From", "to": "#To", "segments": 4, "height": 2, "width": 0.5,
                    "curve": [[0, 0], [0.5, 1], [1, 0]] },
          "children": [ { "name": "From" }, { "name": "To", "at": [0, 0, -8] } ] } ])",
                    "ribbon");
    engine::Node& arch = game.World.Make("Arch", *game.Device);
    game.Frames(3);
    const engine::TriangleMesh& mesh = arch.Get<engine::MeshView>()->Mesh;
    ASSERT_EQ(mesh.Vertices.size(), 10u);
    EXPECT_EQ(mesh.Triangles.size(), 8u * 3);
    EXPECT_EQ(mesh.Vertices[4], glm::vec3(-0.5f, 2, -4));
    EXPECT_EQ(mesh.Colours[2].a, 0.5f);

    std::vector<glm::vec3> beads;
    for (const auto* bead : arch.GetAll<Pellwick::Path::PathDecoration>()) beads.push_back(bead->Owner().Position());
    EXPECT_THAT(beads, ElementsAre(glm::vec3(0, 1, -2), glm::vec3(0, 1, -6)));
}

TEST(AGridMesh, LiesAroundTheOrigin) {
    const engine::TriangleMesh grid = MeshGenerator::GenerateTerrainMesh(3, 2);
    EXPECT_EQ(grid.Vertices.front(), glm::vec3(-1, 0, 0.5f));
    EXPECT_EQ(grid.Vertices.back(), glm::vec3(1, 0, -0.5f));
    EXPECT_THAT(grid.Triangles, ElementsAre(0, 1, 4, 4, 3, 0, 1, 2, 5, 5, 4, 1));
    EXPECT_TRUE(MeshGenerator::GenerateTerrainMesh(1, 1).Triangles.empty());
}

TEST_F(TheMap, FadesTheBonusesOfItsRoadsWhenItIsSeenFromAfar) {
    Build("GrasSettingTown2");
    Frames(5);
    for (TradeRoadData& road : Kingdom.TradeNetwork.Roads) road.TradeBonus = 0.05f;
    const engine::Label& bonus = *At("Roads", "Bonus").Get<engine::Label>();
    const auto zoomTo = [&](float wheel) {
        Seen<InputHandler>().KeepZooming(wheel);
        Frames(120);
        Seen<InputHandler>().KeepZooming(0);
        Frames(60);
    };
    zoomTo(-0.1f);
    EXPECT_LT(bonus.Tint.a, 0.05f);
    zoomTo(0.1f);
    EXPECT_EQ(bonus.Tint.a, 1);
}

TEST_F(TheMap, IsCrossedWithTheArrowKeysByADevelopersCamera) {
    Design.Add(R"({ "name": "Rig", "turn": 90, "DalvoCameraMove": { "movementFactor": 0.5 } })", "test");
    const engine::Node& rig = World.Make("Rig", *Visit);
    auto& input = Seen<engine::Input>();
    const auto hold = [&](std::initializer_list<engine::Key> keys) {
        const glm::vec3 before = rig.Position();
        for (const engine::Key key : keys) input.SetKey(key, true);
        Frames(60);
        for (const engine::Key key : keys) input.SetKey(key, false);
        return rig.Position() - before;
    };
    const glm::vec3 ahead = hold({engine::Key::Up});
    EXPECT_LT(ahead.x, -25) << "it looks along its own direction";
    EXPECT_NEAR(ahead.z, 0, 0.01);
    EXPECT_LT(glm::length(hold({engine::Key::Up, engine::Key::Down})), 0.01);
    EXPECT_LT(hold({engine::Key::Right}).z, -25);
}

TEST_F(TheMap, WarnsOfGroundThatIsStillInPieces) {
    Design.Register<TerrainChunk>();
    Design.Add(
        R"([ { "name": "Pieces", "TerrainChunk": {} }, { "name": "Whole", "TerrainChunk": { "IsCombined": true } } ])",
        "test");
    for (const auto& [chunk, warns] : {std::pair{"Pieces", true}, {"Whole", false}}) {
        const LogCapture log;
        World.Make(chunk, *Visit);
        Frames(2);
        EXPECT_EQ(log.Text().find("Terrain Chunk is uncombined!") != std::string::npos, warns) << chunk;
    }
}

}
