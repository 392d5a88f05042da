#include "game.hpp"

namespace {

TEST(EveryTown, CanBeEnteredByItsSceneAndBegun) {
    const struct {
        const char *Scene, *Name, *Trade;
    } towns[] = {
        {"GrasSettingTownLayout0", "Millbrook", "Farm"},    {"GrasSettingTownLayout1", "Ironford", "Mine"},
        {"GrasSettingTownLayout2", "Gearwick", "Inventor"}, {"GrasSettingTownLayout3", "Woolden", "SheepFarm"},
        {"GrasSettingTownLayout4", "Mistmere", "Medic"},    {"GrasSettingTownLayout5", "Highspire", "Woodcutter"},
        {"GrasSettingTownLayoutBoss", "Dragon", "Smith"},   {"IslandSettingTownLayout1", "Palm", "Fisher"},
        {"IslandSettingTownLayout2", "Coral", "Tavern"},    {"IslandSettingTownLayoutBoss", "Kraken", "Alchemist"}};
    for (const auto& [scene, name, trade] : towns) {
        SCOPED_TRACE(scene);
        const Scratch machine;
        Game game(machine, {"--scene", scene});
        game.Play(std::string("until TownInterface text~") + name + " 30");
        game.Play(std::string("tap Lots/") + trade + "\ntap LotPanel/Build\nuntil BuiltPanel/Upgrade shown");
    }
}

}
