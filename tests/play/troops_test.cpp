#include "game.hpp"
#include "own_design.hpp"
#include "server/database.hpp"

#ifdef DEVELOPMENT  // cheats add Money, diamonds and experience

namespace {

// A rich player. The side menu is open.
class ACommander : public testing::Test {
protected:
    void start(int thousandsOfExperience, Game::Player player = Game::Player::Seasoned) {
        _game.emplace(_machine,
                      std::vector<std::string>{"--cheats", "--data", _machine / "data", "--design", _design.Folder()},
                      player);
        play("until Lots shown 30\nuntil LoadingScreen/Cover gone 30\nkey D\nkey 9\ntap MenuButton");
        for (int added = 0; added < thousandsOfExperience; ++added) play("tap Cheats/AddExperience");
    }
    void play(const std::string& script) { _game->Play(script); }
    void openTroops() { play("tap Military/Entry\ntap Tiles/Troops\nuntil Rows/SmallAxe shown"); }
    void pull(const std::string& row, const std::string& slot) {
        play("press " + row + "/Card\npress " + row + "/Traits\nuntil FlyingCard shown 0\npress " + slot);
        play("release " + slot + "\nuntil FlyingCard gone");
    }
    // Taps twice on the same pixel. The second tap comes before anything on the screen has moved.
    void doubleTap(const std::string& name) {
        play("until " + name + " shown\nwait 1");
        const std::string pixel = _game->Ask("where " + name);
        play("tap " + pixel + "\nwait 0.1\ntap " + pixel);
    }

    const Scratch _machine;
    OwnDesign _design{_machine};
    std::optional<Game> _game;
};

}

TEST_F(ACommander, PullsFourCardsOfAKindIntoTheDeckButNoFifth) {
    start(0);
    openTroops();
    for (const char* slot : {"Slot0", "Slot2", "Slot3", "Slot7"}) pull("Rows/ShieldCarrier", slot);
    pull("Rows/ShieldCarrier", "Slot1");
    play(R"(until HintBubble text~"at most 4"
        until Slot1/Cost text=1 0
        drag Slot0 0 300
        until HintBubble text~"from the list"
        tap ToWheel)");
    play(R"(until Drum/SmallAxe shown
        press Drum/SmallAxe
        until FlyingCard shown
        press Slot4
        release Slot4
        until Slot4/Cost text=1
        press Drum/SmallAxe
        until FlyingCard shown
        press Slot5
        key Escape
        until Tiles/Troops shown
        release Tiles/Troops
        key Escape
        until MilitaryScreen gone)");

    const auto isUploaded = [&] {
        server::Database database(_machine / "data/server/server.sqlite");
        const std::string deck =
            "%ShieldCarrier%SmallAxe%ShieldCarrier%ShieldCarrier%SmallAxe%SteamAxe%"
            "SteamRifleman%ShieldCarrier%";
        return *database.First<int>("SELECT count(*) FROM players WHERE defence LIKE ?", deck) == 1;
    };
    for (int tries = 0; tries < 100 && !isUploaded(); ++tries) play("wait 0.1");
    EXPECT_TRUE(isUploaded());
}

TEST_F(ACommander, GoesOnWithTheDeckWhileTheWindowIsTurned) {
    start(1);
    openTroops();
    play("resize 1280x720");
    pull("Rows/ShieldCarrier", "Slot0");
    play(R"(until Slot0/Cost text=2
        press Rows/ShieldCarrier/Card
        press Rows/ShieldCarrier/Traits
        until FlyingCard shown
        resize 540x960
        press Slot5
        release Slot5
        until Slot5/Cost text=2
        tap Slot0/Card
        until UnitUpgradePopup shown
        resize 1024x768
        tap UnitUpgradePopup/Upgrade
        until UnitUpgradePopup/Card text~"Level 2")");
}

TEST_F(ACommander, NeverScrollsDuringAPullNorPullsDuringAScroll) {
    start(0);
    openTroops();
    const std::string otherRowAtRest = _game->Ask("where Rows/SteamAxe/Card");
    const struct {
        const char* Name;
        const char* Row;
        std::vector<std::pair<int, int>> Way;  // pixels to the right and down from where the pointer was pressed
        bool Pulls;
    } gestures[] = {
        {"to the right, then up", "ShieldCarrier", {{12, 0}, {30, -4}, {40, -200}}, true},
        {"55 degrees upwards", "ShieldCarrier", {{14, -20}, {42, -60}}, true},
        {"70 degrees upwards", "ShieldCarrier", {{7, -20}, {18, -50}}, false},
        {"up, then to the right", "ShieldCarrier", {{0, -15}, {200, -50}}, false},
        {"bends up before the card is out", "ShieldCarrier", {{12, 0}, {8, -17}, {8, -50}}, false},
        {"a locked card", "Ornithopter", {{30, -10}, {150, -50}}, false},
    };
    for (const auto& [down, up] : {std::pair("press ", "release "), std::pair("touch ", "lift ")})
        for (const auto& gesture : gestures) {
            SCOPED_TRACE(std::string(down) + gesture.Name);
            const std::string card = std::string("Rows/") + gesture.Row + "/Card";
            const std::string rest = _game->Ask("where " + card);
            const int x = std::stoi(rest);
            const int y = std::stoi(rest.substr(rest.find(',') + 1));
            std::string pixel = rest;
            play(down + pixel);
            for (const auto& [right, below] : gesture.Way) {
                pixel = std::to_string(x + right) + "," + std::to_string(y + below);
                play(down + pixel);
            }
            if (gesture.Pulls) EXPECT_EQ(_game->Ask("where FlyingCard"), pixel);
            else play("until FlyingCard gone 0");
            EXPECT_EQ(_game->Ask("where Rows/SteamAxe/Card") != otherRowAtRest, !gesture.Pulls);
            play("wait 0.2\n" + (up + pixel) + "\nwait 0.8\nuntil UnitUpgradePopup gone 0");
            if (std::string(gesture.Row) == "Ornithopter")
                play("until HintBubble text~kingdom 0\nuntil HintBubble gone");
            EXPECT_EQ(_game->Ask("where " + card), rest);
        }
    play("touch Rows/ShieldCarrier/Card\ntouch Rows/ShieldCarrier/Traits\nlift Slot5\nuntil Slot5/Cost text=2");

    const std::string rest = _game->Ask("where Rows/ShieldCarrier/Card");
    const int x = std::stoi(rest), y = std::stoi(rest.substr(rest.find(',') + 1));
    for (const auto& [right, below] : {std::pair(0, 0), {12, 0}, {12, -40}})
        play("touch " + std::to_string(x + right) + ',' + std::to_string(y + below));
    play("key Escape\nuntil Tiles/Troops shown\nwait 1\nlift Tiles/Troops");  // the list is closed while it scrolls
}

TEST_F(ACommander, TakesAHeldCardInAnyDirectionButNeverOneByScrolling) {
    _design.Change("config/config.json", R"("Tank": \{"_unlocklevel[^}]*\})", R"("Tank": {"_unlocked": true})");
    start(0);
    openTroops();
    const struct {
        const char* Name;
        const char* Shown;  // the list is scrolled to this row
        const char* From;
        double SecondsHeld;
        const char* Over;
        const char* Slot;
        bool Takes;
    } gestures[] = {
        {"flick", "SmallAxe", "ShieldCarrier/Card", 0, "SmallAxe/Card", "Slot4", false},
        {"slanting flick", "SmallAxe", "ShieldCarrier/Card", 0, "SmallAxe/Grip", "Slot1", false},
        {"scroll", "SmallAxe", "ShieldCarrier/Card", 0.1, "SmallAxe/Card", "Slot4", false},
        {"beyond the upper end", "SmallAxe", "SmallAxe/Card", 0, "ShieldCarrier/Card", "Slot4", false},
        {"beyond the lower end", "Vandrel", "Tank/Card", 0, "Flak/Card", "Slot4", false},
        {"held beside the card", "SmallAxe", "ShieldCarrier/Traits", 0.5, "SmallAxe/Traits", "Slot5", false},
        {"held and locked", "SmallAxe", "Ornithopter/Card", 0.5, "ShieldCarrier/Card", "Slot4", false},
        {"held", "SmallAxe", "ShieldCarrier/Card", 0.3, "SmallAxe/Card", "Slot6", true},
        {"held, slanting", "SmallAxe", "ShieldCarrier/Card", 0.3, "SmallAxe/Grip", "Slot0", true},
    };
    for (const char* shape : {"540x960", "1280x720"})
        for (const auto& [down, up] : {std::pair("press ", "release "), std::pair("touch ", "lift ")})
            for (const auto& gesture : gestures) {
                SCOPED_TRACE(std::string(shape) + " " + down + gesture.Name);
                const std::string row = "Rows/", slot = gesture.Slot;
                play("resize " + std::string(shape) + "\nscroll " + row + gesture.Shown + "\nwait 1");
                const std::string cost = _game->Ask("text " + slot + "/Cost");
                play(down + row + gesture.From + "\nwait " + std::to_string(gesture.SecondsHeld));
                play(down + row + gesture.Over + "\n" + down + slot);
                EXPECT_EQ(_game->Ask("until FlyingCard shown 0") == "ok", gesture.Takes);
                play(up + slot + "\nwait 1");
                if (gesture.Takes) continue;
                EXPECT_EQ(_game->Ask("text " + slot + "/Cost"), cost);
            }
    play("until Slot6/Cost text=2 0\nuntil Slot0/Cost text=2 0");
}

TEST_F(ACommander, CannotFillALockedSlotAndFillsTheFreeRowBeyondTheLimitOfTheOther) {
    _design.Change("templates/military/troops.json", R"("index": 7,)", R"($& "CardSlot": { "_unlocked": false },)");
    _design.Change("templates/military/troops.json", R"("index": 6,)", R"($& "CardSlot": { "isMandatory": false },)");
    start(0);
    openTroops();
    const std::string lockedCost = _game->Ask("text Slot7/Cost");
    pull("Rows/SmallAxe", "Slot7");
    play("until Slot7/SlotLock shown 0\nuntil HintBubble gone 0\nuntil Slot6/Card gone 0");
    EXPECT_EQ(_game->Ask("text Slot7/Cost"), lockedCost);

    for (const char* slot : {"Slot2", "Slot3", "Slot6"}) pull("Rows/SmallAxe", slot);
    play("until Slot6/Cost text=1\nkey Escape\ntap Tiles/Troops\nuntil Slot6/Cost text=1");
}

TEST_F(ACommander, TurnsAHorizontalWheelSidewaysAndCarriesACardByTheSpotThatWasPressed) {
    _design.Change("templates/military/troop_list.json", R"("_collapseCurve": .*\]\])",
                   R"("_direction": "Horizontal", "_pitch": 1000, "_collapseCurve": [[0, 0], [5, 5000]])");
    start(0);
    openTroops();
    play("tap ToWheel\nuntil Drum/SmallAxe/TroopDivider shown\nwait 0.5");
    const std::string card = _game->Ask("where Drum/SmallAxe/Card");
    const int x = std::stoi(card);
    const std::string commaAndY = card.substr(card.find(','));
    const std::string besideItsMiddle = std::to_string(x - 20) + commaAndY;
    play("press " + besideItsMiddle + "\nuntil FlyingCard shown");
    EXPECT_NEAR(std::stoi(_game->Ask("where FlyingCard")), x, 1);

    play("release " + besideItsMiddle + "\nuntil FlyingCard gone\npress " + card);
    play("press " + std::to_string(x + 30) + commaAndY + "\npress " + std::to_string(x + 90) + commaAndY);
    play("until FlyingCard gone 0");
    const std::string turned = _game->Ask("where Drum/SmallAxe/Card");
    EXPECT_GT(std::stoi(turned), x + 30);
    EXPECT_TRUE(turned.ends_with(commaAndY));
}

TEST_F(ACommander, IsLedByALessonToOneCardAndOneSlot) {
    _design.Change("settings/tutorials.json", R"("Tutorials": \[[^\]]*\])", R"("Tutorials": ["OwnLesson"])");
    _design.Change("settings/unlocks.json", R"("Military": .*,)", R"("Military": null,)");
    _design.Add("settings/own_lesson.json", R"([
        { "name": "OwnLesson", "Tutorial": { "Steps": { "OwnStep": { "View": "OwnGuide",
          "While": { "ViewActiveCondition": { "_viewStackType": "MilitaryViewStack", "_viewType": "MilitaryTroopView" } },
          "Solve": { "AttackerSlotFilledCondition": { "_slotIndex": 1, "_unitID": "SteamRifleman" } } } } } },
        { "name": "OwnGuide", "use": "TutorialGuide",
          "allowed": [{ "TroopsCarouselCard": "SteamRifleman" }, { "TroopsMandatoryAttackerCard": "1" }],
          "FocusUnitInScrollView": { "_unitID": "SteamRifleman", "_delay": 0.2 },
          "children": [
            { "name": "From", "use": "Finger",
              "OverlayUIToScreenPosition": { "_screenPositionKey": "TroopsCarouselCard", "_addition": "SteamRifleman" } },
            { "name": "To", "use": "Finger",
              "OverlayUIToScreenPosition": { "_screenPositionKey": "TroopsMandatoryAttackerCard", "_addition": "1" } } ] } ])");
    start(0, Game::Player::New);
    play("tap Military/Entry\ntap Tiles/Troops\nuntil OwnGuide shown\nwait 1");
    const std::string card = _game->Ask("where Rows/SteamRifleman/Card");
    EXPECT_EQ(_game->Ask("where OwnGuide/From"), card);
    EXPECT_EQ(_game->Ask("where OwnGuide/To"), _game->Ask("where Slot1"));

    play("tap Rows/Balloon\ndrag Rows/Balloon 0 -100\nwait 0.5\nuntil UnitUpgradePopup gone 0");
    EXPECT_EQ(_game->Ask("where Rows/SteamRifleman/Card"), card);
    play(R"(press OwnGuide/From
        press Slot0
        until FlyingCard shown 0
        release Slot0
        until FlyingCard gone
        until Slot0/Cost text=1 0
        press OwnGuide/From
        press OwnGuide/To
        release OwnGuide/To
        until OwnGuide gone)");
}

TEST_F(ACommander, IsToldOnceWhyACardOfTheDeckStaysAndThenOnlyReminded) {
    _design.Change("settings/tutorials.json", R"("Tutorials": \[[^\]]*\])",
                   R"("Tutorials": ["MandatoryCardTutorial"])");
    _design.Change("settings/unlocks.json", R"("Military": .*,)", R"("Military": null,)");
    start(0, Game::Player::New);
    openTroops();
    play(R"(drag Slot0 0 300
        until HintBubble text~"from the list"
        until HintBubble gone
        until MandatoryCardPopup gone 0
        until MandatoryCardPopup text~"may stay empty"
        wait 2
        tap MandatoryCardPopup
        until MandatoryCardPopup gone
        drag Slot0 0 300
        until HintBubble text~"from the list"
        wait 6
        until MandatoryCardPopup gone 0)");
}

TEST_F(ACommander, ReplacesACardThatTheGameNoLongerKnows) {
    _design.Change("config/config.json", R"("Flak": \{"_unlocklevel[^}]*\})", R"("Flak": {"_unlocked": true})");
    start(0);
    openTroops();
    play("scroll Rows/Flak\nwait 1");
    pull("Rows/Flak", "Slot0");
    _game->End();

    _design.Change("config/config.json", R"("Flak")", R"("Cannon")");
    _design.Change("settings/units.json", R"("Id": "Flak")", R"("Id": "Cannon")");
    start(0);
    openTroops();
    play("until Slot0/Cost text=?\ntap Slot0/Card\nwait 0.5\nuntil UnitUpgradePopup gone 0");
    pull("Rows/ShieldCarrier", "Slot0");
    play("until Slot0/Cost text=2");
}

TEST_F(ACommander, SeesAUnitMoveOnALargeCardOnly) {
    const auto moves = [&](const std::string& card) {
        std::set<std::string> places;
        for (int look = 0; look < 4; ++look, play("wait 0.3")) places.insert(_game->Ask("where " + card + "/Unit"));
        return places.size() > 1;
    };
    start(4);
    openTroops();
    EXPECT_FALSE(moves("Rows/SmallAxe"));
    play("tap Rows/SmallAxe\nwait 1");
    EXPECT_TRUE(moves("UnitUpgradePopup/Card"));
    play("tap UnitUpgradePopup/Upgrade\nuntil UnitUpgradePopup/Card text~\"Level 2\"\nwait 1");
    EXPECT_TRUE(moves("UnitUpgradePopup/Card"));
}

TEST_F(ACommander, MeetsNewCardsOnceThenUnlocksAndLevelsOne) {
    _design.Change("config/config.json", R"("_unlocklevel": (55|90), "_unlockCostGold": \d+)",
                   R"("_unlocklevel": 1, "_unlockCostGold": 100)");
    start(4);
    play(R"(until Drawer/Military/Badge gone 0
        tap Cheats/LevelUp
        until Drawer/Military/Badge text=2
        tap Military/Entry
        until Tiles/Troops/Badge text=2
        tap Tiles/Troops
        until CardUnlockOverlay text~Balloon
        key Escape
        until Tiles/Troops/Badge text=1
        tap Tiles/Troops
        until CardUnlockOverlay text~Ornithopter
        tap CardUnlockOverlay/Continue
        until CardUnlockOverlay gone
        tap Rows/Ornithopter
        until UnitUpgradePopup/Upgrade text~Unlock)");
    doubleTap("UnitUpgradePopup/Upgrade");
    play(R"(wait 1
        until ExperienceCounter text=1500 0
        until UnitUpgradePopup/Card text~"Level 1" 0
        until UnitUpgradePopup/HitPoints/Value text=350 0
        tap UnitUpgradePopup/Upgrade
        wait 0.25
        press UnitUpgradePopup/Upgrade
        release UnitUpgradePopup/Upgrade
        wait 1
        until UnitUpgradePopup/Card text~"Level 2" 0)");
    const std::string hitPoints = _game->Ask("text UnitUpgradePopup/HitPoints/Value");
    EXPECT_GT(std::stoi(hitPoints), 350);
    play("key Escape\nuntil UnitUpgradePopup gone\nuntil Rows/Ornithopter/HitPoints text=" + hitPoints);
    play("key Escape\nuntil Tiles/Troops shown\nuntil Tiles/Troops/Badge gone");
}

TEST_F(ACommander, UpgradesSlotsUntilNoneIsLeftAndIsSentToTheShopForExperience) {
    start(2);
    play("key D\nkey D");
    openTroops();
    play("tap SlotOffer/Buy\nuntil UnlockDeckSlotNowPopup shown\nkey Escape\nuntil UnlockDeckSlotNowPopup gone");
    play("tap SlotOffer/Buy");
    doubleTap("UnlockDeckSlotNowPopup/Buy");
    play(R"(until UnlockDeckSlotNowPopup gone
        until Slot3/Bonus text="+ 1"
        until DiamondStockCounter text=2900
        until ExperienceCounter text=0)");
    for (const std::string slot : {"Slot4", "Slot5", "Slot7"})
        play("tap " + slot + "/Raise\ntap UnlockDeckSlotNowPopup/Buy\nuntil UnlockDeckSlotNowPopup gone");
    play(R"(until SlotOffer text~"1 card: +1 level"
        tap SlotOffer/Buy
        until PotionItem shown
        key Escape
        until ShopScreen gone
        key D
        tap Slot6/Raise
        tap UnlockDeckSlotNowPopup/Buy
        until SlotOffer/AllRaised shown
        until SlotOffer/Buy gone 0
        tap Slot0/Card
        tap UnitUpgradePopup/Upgrade
        until PotionItem shown
        until UnitUpgradePopup gone)");
}

#endif
