#include "game.hpp"

namespace {

TEST(EveryTown, CanBeEnteredByItsSceneAndBegun) {
    const std::pair<const char*, const char*> towns[] = {
        {"GrasSettingTownLayout1", "Ironford"},   {"GrasSettingTownLayout2", "Gearwick"},
        {"GrasSettingTownLayout3", "Woolden"},    {"GrasSettingTownLayout4", "Mistmere"},
        {"GrasSettingTownLayout5", "Highspire"},  {"GrasSettingTownLayoutBoss", "Dragon"},
        {"IslandSettingTownLayout1", "Palm"},     {"IslandSettingTownLayout2", "Coral"},
        {"IslandSettingTownLayoutBoss", "Kraken"}};
    for (const auto& [scene, name] : towns) {
        SCOPED_TRACE(scene);
        const Scratch machine;
        Game game(machine, {"--scene", scene});
        game.Play(std::string("until TownInterface text~") + name + " 30");
        game.Play("tap Lots/Farm\ntap LotPanel/Build\nuntil BuiltPanel/Upgrade shown");
    }
}

}
