#include "game.hpp"

// The player goes on with what is open, whatever shape the window takes.
TEST(TheWindow, MayBeTurnedWithAnyViewOpen) {
    const Scratch machine;
    Game(machine).Play(R"(
        tap MenuButton
        tap Drawer/Settings
        tap SettingsScreen(Clone)/Music
        resize 1280x720
        until Music/OffIcon shown
        tap SettingsScreen(Clone)/Music
        until SupportCell/Support shown
        resize 540x960
        until Music/Icon shown
        until PublisherRows/Support shown
        key Escape
        until SettingsScreen(Clone) gone

        tap MenuButton
        resize 1024x768
        tap Drawer/Shop
        tap DiamondsTab
        until DiamondStarter/Buy shown
        resize 540x960
        until DiamondStarter/Buy shown 1
        tap ItemsTab
        until KeyItem/Buy shown
        resize 2560x1080
        tap ShopScreen(Clone)/Back
        until ShopScreen(Clone) gone

        tap Lots/Farm
        until LotPanel/Build shown
        resize 540x960
        tap LotPanel/Build
        until BuiltPanel/Upgrade shown
        resize 1280x720
        until BuiltPanel/ProducerLevel text="Level 1"
        wait 10
        tap BuiltPanel/Upgrade
        until BuiltPanel/ProducerLevel text="Level 2")");
}
