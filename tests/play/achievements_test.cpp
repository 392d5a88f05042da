#include "game.hpp"

#ifdef DEVELOPMENT  // a cheat adds the Money

TEST(Achievements, AreClaimedOnceAndShownByThePlatform) {
    const Scratch machine;
    Game game(machine, {"--cheats", "--data", machine / "data"});
    game.Play(R"(until Lots shown 30
        until LoadingScreen/Cover gone 30
        tap MenuButton
        until Drawer/Achievements/Badge gone 0
        key 1
        until Drawer/Achievements/Badge shown
        tap Drawer/Settings
        tap Platform/SignIn
        until Platform/SignOut shown
        key Escape
        until SettingsScreen gone
        tap MenuButton
        tap Drawer/Achievements
        until AchievementRow[1]/Claim shown
        wait 0.5)");
    const int diamonds = std::stoi(game.Ask("text AchievementsScreen/DiamondStockCounter"));
    const std::string claim = game.Ask("where AchievementRow[1]/Claim");
    game.Play("tap " + claim + "\ntap " + claim + R"(
        until AchievementRow[1]/Tier text="Tier 2"
        wait 1
        until AchievementsScreen/DiamondStockCounter text=)" +
              std::to_string(diamonds + 5) + R"(
        scroll AchievementsScreen/Platform
        tap AchievementsScreen/Platform
        until LocalAchievementRow[3]/Percent text="100 %"
        key Escape
        until LocalAchievements gone
        until AchievementsScreen shown 0)");
}

#endif
