/*
 * Plays scripts against a running game and resizes its window in between, to see that open views
 * survive. A table drives the first test: each row opens a view, repeats one check after every
 * resize, then leaves. The rows share one game, so their order matters. The second test resizes in
 * the middle of a drag.
 */
#include "game.hpp"

// The player goes on with what is open, whatever shape the window takes.
TEST(TheWindow, MayBeTurnedWithAnyViewOpen) {
    // Leave has to end where the next row's Open can begin. The first row's Leave opens the
    // language choice, so the second row has nothing to open, and the farm built in the seventh
    // row is upgraded in the eighth.
    const struct {
        std::string Open, GoesOn, Leave;
    } views[] = {
        {"tap MenuButton\n tap Drawer/Settings\n tap SettingsScreen(Clone)/Music",
         "until Music/OffIcon shown\n until SettingsScreen(Clone)/Support shown",
         "tap SettingsScreen(Clone)/Music\n until Music/Icon shown\n tap Language/Choice"},
        {"", "until Deutsch shown", "tap English\n until Deutsch gone"},
        {"tap PublisherRows/Coupon\n tap Code\n type AB", "until Code text~AB\n type C",
         "until Code text~CC\n tap CouponWindow(Clone)/Close\n until CouponWindow(Clone) gone\n key Escape"},
        {"tap MenuButton\n tap Drawer/Shop\n tap DiamondsTab", "until DiamondStarter/Buy shown",
         "tap ItemsTab\n until KeyItem/Buy shown\n tap ShopScreen(Clone)/Back"},
        {"tap MenuButton\n tap Drawer/Account\n tap Editor/Names\n wheel -1",
         "until FromWheels/Name text=\"Hugo Copperfield\"", "key Escape\n until AccountScreen(Clone) gone"},
        {"key Escape", "until ExitGamePopup(Clone)/Stay shown", "tap Stay\n until ExitGamePopup(Clone) gone"},
        {"tap Lots/Farm", "until LotPanel/Build shown", "tap LotPanel/Build"},
        {"until BuiltPanel/Upgrade shown\n wait 10", "until BuiltPanel/ProducerLevel text=\"Level 1\"",
         "tap BuiltPanel/Upgrade\n until BuiltPanel/ProducerLevel text=\"Level 2\""},
    };
    const Scratch machine;
    Game game(machine);
    for (const auto& view : views) {
        SCOPED_TRACE(view.Open + view.GoesOn);
        if (!view.Open.empty()) game.Play(view.Open);
        // The coupon row types one C per size, so AB grows across the resizes, and its Leave looks
        // for CC.
        for (const char* const size : {"1280x720", "540x960", "1024x768", "2560x1080"})
            game.Play(std::string("resize ") + size + '\n' + view.GoesOn);
        game.Play(view.Leave);
    }
}

#ifdef DEVELOPMENT
// Mana falling from 3 to 0 shows that the card was still held after the resize and could be
// played.
TEST(TheWindow, MayBeTurnedWhileACardIsInThePlayersHand) {
    const Scratch machine;
    Game game(machine, {"--cheats", "--scene", "CrowdedFight"});
    game.Play(R"(
        until HandCard shown 30
        until OwnMana text=3/3 30
        press HandCard
        press 270,500
        resize 1280x720
        press MiddleLane
        release MiddleLane
        until OwnMana text=0/3)");
}
#endif
