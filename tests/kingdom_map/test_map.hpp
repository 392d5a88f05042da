/*
 * Gives tests a kingdom whose map opens and closes on demand, with lookups into the open map and a
 * town navigation that goes nowhere.
 */
#pragma once
#include "kingdom_map/boss_towns/boss_town_data.hpp"
#include "shell/scenes/navigation.hpp"
#include "town_view/test_town.hpp"

// The kingdom of a new player with its map, but without the map's header.
class TestMap : public TestTown {
public:
    explicit TestMap(const KingdomSetting& setting = {});

    void OpenMap();
    void CloseMap();
    // The map must be open and both names must exist, since the result of each Find is
    // dereferenced at once.
    engine::Node& At(const std::string& part, const std::string& name) { return *Visit->Find(part)->Find(name); }

    BossTownData& Boss(BossTownType type = BossTownType::GrasSettingBoss) {
        return Get<BossTownDataRepository>().GetBossTownData(type);
    }

private:
    struct NoNavigation : ITownNavigation {
        SceneLoadingOperations GetNavigateToTownOperations(TownData&) override { return {}; }
        void NavigateToTown(TownData&) override {}
        void NavigateToLastTown() override {}
    };
    NoNavigation _navigation;
};
