/*
 * Plays the life of a chest: it goes into a slot, its timer runs, it is opened early or on time,
 * and its cards pay out. Potions and the stored defence deck are tested with the same fixture.
 * Scripts move the game's clock instead of waiting, and a restart uses the same data folder, so
 * what was saved must carry timers and payments across. The expected amounts build on the 1000
 * diamonds that the constructor's cheat gives.
 */
#include "game.hpp"
#include "server/database.hpp"

#ifdef DEVELOPMENT  // cheats add the chests

namespace {

// A player with 1000 diamonds and the side menu open.
class AChestOwner : public testing::Test {
protected:
    AChestOwner() {
        start();
        play("key D\ntap MenuButton");
    }

    void start() {
        _game.emplace(_machine, std::vector<std::string>{"--cheats", "--data", _machine / "data"});
        play("until Lots shown 30\nuntil LoadingScreen/Cover gone 30");
    }
    void restart() {
        _game->End();
        start();
    }
    void play(const std::string& script) { _game->Play(script); }
    int numberOn(const std::string& name) { return std::stoi(_game->Ask("text " + name)); }

    // Taps twice on the same pixel. The second tap comes before anything on the screen has moved.
    void doubleTap(const std::string& name) {
        play("until " + name + " shown\nwait 1");
        const std::string pixel = _game->Ask("where " + name);
        play("tap " + pixel + "\nwait 0.1\ntap " + pixel);
    }

    const Scratch _machine;
    std::optional<Game> _game;
};

}

// The chest in slot 0 needs 1 hour: 1800 seconds before the restart leave 30 min, and 1800 more
// make it ready, which brings the badge back with 1. The tap on slot 1 meanwhile brings only
// advice, because one timer is already running.
TEST_F(AChestOwner, WaitsForAChestAcrossARestartAndBurstsIt) {
    play(R"(until Military/Badge gone 0
        tap Cheats/AddChest1
        tap Cheats/AddChest3
        until Military/Badge text=2
        tap Military/Entry
        until Tiles/Chests/Badge text=2
        tap Tiles/Chests
        until MilitaryInventoryView shown
        until MilitaryInventoryView/DiamondStockCounter text=1000 0
        until ChestSlot[1]/Time text="24 h 0 min"
        tap ChestSlot[0]/Tile
        until ChestSlot[0]/Hurry shown
        tap ChestSlot[1]/Tile
        until AdvicePopup shown
        key Escape
        until AdvicePopup gone
        key Escape
        until Tiles/Chests shown
        until Tiles/Chests/Badge gone
        clock 1800)");
    restart();
    play(R"(tap MenuButton
        tap Military/Entry
        tap Tiles/Chests
        until ChestSlot[0]/Time text="30 min"
        tap TopBar/Back
        until Tiles shown
        clock 1800
        until Tiles/Chests/Badge text=1
        tap Tiles/Chests
        tap ChestSlot[0]/Tile
        until HintText text~"Tap the chest"
        tap Night
        until HintText text~"Tap a card"
        resize 1280x720
        tap RewardCard[1]/Back
        until RewardCard[1]/Amount text=1440
        until RewardCard[0]/Back shown 0
        tap RewardCard[0]/Back
        until HintText text="Tap to continue"
        tap 20,20
        until ChestOpening gone
        until ChestSlot[0]/Tile text~"Royal chest"
        tap TopBar/Back
        until ExperienceCounter text=1440
        until Tiles/Chests/Badge gone)");
}

TEST_F(AChestOwner, OpensAChestThatOnlyANewerGameKnows) {
    play("tap Cheats/AddChest2\nuntil Military/Badge text=1");
    _game->End();
    // The saved chest is renamed while the game is closed, so that no running game can overwrite
    // the change. The game does not know chest9, but must still show its 1 hour and open it as a
    // wooden chest.
    server::Database(_machine / "data/server/server.sqlite")
        .Run("UPDATE saves SET json = replace(json, 'chest2', 'chest9')");
    start();
    play(R"(tap MenuButton
        tap Military/Entry
        tap Tiles/Chests
        until ChestSlot[0]/Time text="1 h 0 min"
        tap ChestSlot[0]/Tile
        until ChestSlot[0]/Hurry shown
        clock 3600
        until ChestSlot[0]/Open shown
        tap ChestSlot[0]/Tile
        until ChestName text="Wooden chest"
        tap Night
        until HintText text~"Tap a card"
        until RewardCard[1]/Back shown)");
}

TEST_F(AChestOwner, PaysOnceForEachTimerAndSlotAlsoAfterDoubleTaps) {
    play(R"(tap Cheats/AddItems
        tap Cheats/AddItems
        tap Cheats/AddChest1
        tap Cheats/AddChest1
        tap Cheats/AddChest1
        tap Cheats/AddChest2
        tap Military/Entry
        tap Tiles/Chests
        tap ChestSlot[3]/NewSlot)");
    // The slot costs 100 of the 1000 diamonds; a second payment would leave less than the 900
    // expected below.
    doubleTap("UnlockSlotNowPopup/Buy");
    play(R"(until ChestSlot[3]/Tile text~"Brass chest"
        until ChestSlot[4]/NewSlot text~200
        until DiamondStockCounter text=900 0
        tap ChestSlot[0]/Tile
        until ChestSlot[0]/Hurry shown
        tap ChestSlot[0]/Tile)");
    doubleTap("OpenChestNowPopup/Keys");
    play(R"(until ChestSlot[0]/Open shown
        until KeyCounter text=0
        tap ChestSlot[1]/Tile
        until ChestSlot[1]/Hurry shown
        tap ChestSlot[1]/Tile)");
    doubleTap("OpenChestNowPopup/Diamonds");
    play("until ChestSlot[1]/Open shown\nuntil OpenChestNowPopup gone");
    const int diamonds = numberOn("DiamondStockCounter");
    // About 29 of the 900 diamonds pay for the chest. Paid twice, the stock would be near 842, far
    // outside the tolerance of 1.
    EXPECT_NEAR(diamonds, 871, 1);

    // The popup closes when the chest's timer ends.
    play(R"(tap ChestSlot[2]/Tile
        until ChestSlot[2]/Hurry shown
        tap ChestSlot[2]/Tile
        until OpenChestNowPopup shown
        clock 3600
        until OpenChestNowPopup gone)");
    EXPECT_EQ(numberOn("DiamondStockCounter"), diamonds);

    // The player leaves one chest with the back key, and another one by closing the window.
    doubleTap("ChestSlot[0]/Tile");
    // Both chests must pay although neither was opened to the end: 2 x 1440 gives the 2880
    // experience awaited after the restart.
    play(R"(until ChestOpening/Night shown
        key Escape
        until ChestOpening gone
        tap ChestSlot[0]/Tile
        until ChestOpening/Night shown)");
    restart();
    // The keys were spent above, so the offer to pay with keys leads to KeyItem instead of opening
    // the chest.
    play(R"(tap MenuButton
        tap Military/Entry
        until ExperienceCounter text=2880
        until ChestsNews text="1 ready"
        tap Tiles/Chests
        tap ChestSlot[1]/Tile
        until ChestSlot[1]/Hurry shown
        tap ChestSlot[1]/Tile
        tap OpenChestNowPopup/Keys
        until KeyItem shown)");
}

TEST_F(AChestOwner, DrinksPotionsOneAfterTheOther) {
    play(R"(tap Cheats/AddItems
        tap Cheats/AddItems
        tap Shop/Entry
        tap PotionItem/Use
        until PotionExperienceUsePopup text~"for 4"
        key Escape
        until PotionExperienceUsePopup gone
        tap PotionItem/Use)");
    // The double tap may drink only one of the two potions. The next one adds its 4 hours to the
    // running 4, so the tab starts just under 8 hours and is gone after 28800 seconds.
    doubleTap("PotionExperienceUsePopup/Drink");
    play(R"(until PotionItem/Stock text="You have 1"
        until PotionEffect gone
        tap PotionItem/Use
        tap PotionExperienceUsePopup/Drink
        until PotionItem/Buy shown
        until PotionItem/Uses gone
        tap TopBar/Back
        until ShopScreen gone
        until PotionTab text~07:59:
        clock 28800
        until PotionTab gone)");
}

TEST_F(AChestOwner, LeavesTheDefenceOnTheServerWhenTheScreenCloses) {
    const auto defences = [&] {
        server::Database database(_machine / "data/server/server.sqlite");
        // LIKE skips what stands at each %, so this matches any defence that has these cards in
        // this order.
        const std::string startDeck = R"(%"SmallAxe","Level":1},{"Id":"SteamAxe","Level":0}%"SteamRifleman"%)";
        return *database.First<int>("SELECT count(*) FROM players WHERE defence LIKE ?", startDeck);
    };
    const int rivals = defences();  // rivals whose deck has the same cards
    play("tap Military/Entry\ntap TopBar/Back\nuntil MilitaryScreen gone");
    // The deck may reach the server after the screen has closed, so the count is asked up to 100
    // times, with 0.1 seconds between.
    for (int tries = 0; tries < 100 && defences() == rivals; ++tries) play("wait 0.1");
    EXPECT_EQ(defences(), rivals + 1);
}

#endif
