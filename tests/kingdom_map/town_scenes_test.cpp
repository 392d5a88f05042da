/*
 * Checks the town layouts as geometry, without starting a game. The fixture loads the designs,
 * takes the layout names from the town templates and merges the land features of a layout into one
 * land. Two tests measure paths and lots against that land, and the last one replaces two scenes
 * in the loaded design to see what the data check reports.
 */
#include <gmock/gmock.h>

#include <glm/geometric.hpp>

#include "economy/setup.hpp"
#include "economy/templates.hpp"
#include "engine/design/design.hpp"
#include "engine/scenery/land_areas.hpp"
#include "engine/setup.hpp"
#include "kingdom_map/setup.hpp"
#include "shell/views/setup.hpp"
#include "toolkit/setup.hpp"
#include "town_view/buildings.hpp"
#include "town_view/setup.hpp"
#include "town_view/waypoints.hpp"

using glm::vec3;

namespace {

class TownScenes : public testing::Test {
protected:
    TownScenes() {
        engine::Register(_design);
        shell::views::Register(_design);
        toolkit::Register(_design);
        town_view::Register(_design);
        economy::Register(_design);
        kingdom_map::Register(_design);
        for (const char* folder : {"design/scenes", "design/settings", "design/templates"}) _design.Load(folder);
    }

    // Lists one layout for each town template, so a layout that two towns share is checked twice.
    // The cast to a reference throws if the asset has another type, which fails the test instead
    // of passing with no layouts.
    engine::Names Layouts() const {
        engine::Assets copies;
        const auto& towns = dynamic_cast<const TownTemplateRepository&>(_design.CopyAsset("TownTemplates", copies));
        engine::Names layouts;
        for (const auto& [id, town] : towns.Templates) layouts.push_back(engine::NameOf(town.LayoutTemplate.Type));
        return layouts;
    }
    static engine::Land LandOf(engine::Node& town) {  // without the land's colours, which need the models' palette
        engine::Land land;
        for (const engine::LandFeature* feature : town.GetAll<engine::LandFeature>())
            if (!dynamic_cast<const engine::GroundTint*>(feature)) feature->AddTo(land);
        return land;
    }

    // Each test gets a new fixture and so a new design, which keeps the scenes that the last test
    // replaces away from the other tests.
    engine::Design _design;
};

TEST_F(TownScenes, PeopleKeepToTheStreetsAndCrossWaterOnBridges) {
    for (const std::string& name : Layouts()) {
        const auto town = _design.MakeTree(name);
        const engine::Land land = LandOf(*town);
        // A place counts as on a bridge if it is less than 2 units from a deck's position. The
        // distance has three dimensions, so height counts as well.
        const auto isOnBridge = [&, decks = town->GetAll<engine::Deck>()](const vec3& place) {
            return std::ranges::any_of(
                decks, [&](const auto* deck) { return glm::distance(place, deck->Owner().Position()) < 2; });
        };
        for (const Waypoint* start : town->GetAll<Waypoint>())
            for (const Path& path : start->Paths)
                for (std::size_t i = 1; i < path.Waypoints.size(); ++i)
                    for (float share = 0; share < 1; share += 0.05f) {
                        // The share grows by 0.05, so a leg of 10 units is tested at every half
                        // unit.
                        const engine::Node &from = path.Waypoints[i - 1]->Owner(), &to = path.Waypoints[i]->Owner();
                        const vec3 place = glm::mix(from.Position(), to.Position(), share);
                        SCOPED_TRACE(name + (": " + from.Name) + " to " + to.Name);
                        // Places on a street have a negative distance to it. With a radius of 0.5
                        // a place must lie more than 0.5 inside the edge, and the radius of the
                        // start holds for the whole path. The assertion ends the test at the first
                        // bad place, as one misplaced waypoint would otherwise fail at many
                        // samples.
                        ASSERT_LT(land.ToRoad({place.x, place.z}), -start->AreaRadius);
                        ASSERT_TRUE(land.ToWater({place.x, place.z}) > 0 || isOnBridge(place));
                    }
    }
}

TEST_F(TownScenes, LotsLieOnLevelDryLandBesideTheStreetsAndApart) {
    for (const std::string& name : Layouts()) {
        const auto town = _design.MakeTree(name);
        const engine::Land land = LandOf(*town);
        const std::vector<BuildingViewModel*> lots = town->GetAll<BuildingViewModel>();
        for (const BuildingViewModel* lot : lots) {
            SCOPED_TRACE(name + ": " + lot->Owner().Name);
            for (const glm::vec2 corner :
                 {glm::vec2(-2, -2), {2, -2}, {-2, 1.2}, {2, 1.2}}) {  // the front of a fisher's lot lies in the water
                // The corners are given in the lot's own axes, so a turned lot is tested at its
                // turned corners.
                const glm::vec2 place = engine::OnLand(lot->Owner().ToWorld(), corner);
                EXPECT_NEAR(land.Height(place), 0, 0.02);
                // A corner may reach into the street by less than 0.2.
                EXPECT_GT(land.ToRoad(place), -0.2);
            }
            // The tested corners span 4 units across, so two lots side by side keep at least half
            // a unit between them.
            for (const BuildingViewModel* other : lots)
                EXPECT_TRUE(other == lot || glm::distance(other->Owner().Position(), lot->Owner().Position()) > 4.5);
        }
    }
}

TEST_F(TownScenes, TheDataCheckComparesEveryTownWithItsScene) {
    // The untouched designs must pass first, so that the messages below can only come from the two
    // replaced scenes.
    EXPECT_THAT(town_view::Check(_design), testing::IsEmpty());
    // An empty list under the same path takes the layout away, which gives the last of the
    // expected messages.
    _design.Add("[]", "design/scenes/gras_setting_town_layout1.json");
    _design.Add(R"({ "name": "GrasSettingTownLayout0", "children": [
        { "use": "FarmLot" }, { "use": "FarmLot" }, { "use": "MillLot" }, { "use": "BakeryLot" }, { "use": "WoodcutterLot" },
        { "use": "SawmillLot" }, { "use": "WellLot" }, { "use": "BankLot" }, { "use": "WorkerLot" } ] })",
                "design/scenes/gras_setting_town_layout0.json");
    using testing::HasSubstr;
    // The order and the number of messages are fixed too: four for the first layout, then one for
    // the missing one.
    EXPECT_THAT(town_view::Check(_design),
                testing::ElementsAre(HasSubstr("2 lots for the Farm"), HasSubstr("no lot for the Church"),
                                     HasSubstr("a lot for the Bank"), HasSubstr("no lot for the town hall"),
                                     HasSubstr("GrasSettingTown2: its scene GrasSettingTownLayout1 cannot be made")));
}

}
