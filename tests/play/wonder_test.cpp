/*
 * Drives the wonder screen from donation to season reward, mostly with a game and server set up by
 * Household. The scripts are put together from the constants below and from donate(). Several
 * tests close the game and start it again on the same household, to show what has been kept in the
 * save or on the server. Others let the server fail or stay silent, and check that material, uses
 * and rewards still come out right.
 */
#include "household.hpp"

namespace {

const std::string intoTown = "until Lots shown 30\nuntil LoadingScreen/Cover gone 30\n";
const std::string intoWonder = "tap MenuButton\ntap Drawer/Wonder\nuntil Status/Donate shown\n";
// Donating needs a chosen name. Tests that are not about this do it beforehand, or the first tap
// on Donate would lead to the advice and the account screen instead of the tiers.
const std::string chooseName = "tap MenuButton\ntap Drawer/Account\ntap Editor/Done\nuntil AccountScreen gone\n";
// Each tap adds 10, so the four make 40. The stocks expected below count down from this.
const std::string fortyBricks =
    "tap MenuButton\ntap Cheats/AddMaterial\ntap Cheats/AddMaterial\n"
    "tap Cheats/AddMaterial\ntap Cheats/AddMaterial\ntap CloseMenu\nuntil Drawer gone\n";
// Must be enough to end the running season, as the tests wait for its reward or for the next
// season right afterwards.
const std::string passSeason = "clock 432000\n";

// Gives the gift of one tier and waits until its outcome has appeared and gone again. Without the
// second wait, a following donate() to the same tier could take the old message for its own. The
// outcome is the name of the node to wait for: "Arrived" when the gift was taken, "CameBack" when
// it was returned.
std::string donate(int tier, const std::string& outcome = "Arrived") {
    const std::string button = "Tiers/WonderDonateButton[" + std::to_string(tier) + "]/";
    return "tap " + button + "Give\nuntil " + button + outcome + " shown\nuntil " + button + outcome + " gone\n";
}

}

TEST(TheWondersScreen, TakesGiftsOfAllSizesGrowsAndPaysTheFirstPlaceOnce) {
    Household home;
    home.Options = {"--cheats"};
    // With rivals that give nothing, the total is the player's own 35 and the first place is
    // certain.
    home.Design.Change("server/rivals.json", R"("DonationsPerHour": \d+)", R"("DonationsPerHour": 0)");
    home.Design.Change("server/season.json", R"("_currencyForCompletion": 100,)", R"("_currencyForCompletion": 30,)");
    {
        // The inner block closes the game before the database is read and before the second start.
        Game game = home.Start();
        game.Play(intoTown + intoWonder + R"(until EmptySite shown
            tap Status/Donate
            until AdvicePopup text~carved
            key Escape
            tap Editor/Done
            until AccountScreen gone
            until Status/Donate shown
            key Escape
            until Status/Donate gone
            )" + fortyBricks +
                  intoWonder + R"(tap DonorsTab
            until Donors/Empty shown
            tap BuildingTab
            tap Status/Donate
            until Tiers text="5 10 20")");
        // The gifts of 5, 10 and 20 make 35 and leave 5 of the 40 bricks. So the price of 6 lacks
        // 1 and the price of 11 lacks 6. The price of 5 could be paid, but the uses are spent
        // until tomorrow, and the total has to stay at 35 after the tap. In the chooser, one step
        // back from grade 10 shows grade 9, and six more show grade 3.
        game.Play(donate(0) + donate(1) + donate(2) + R"(until Uses text~tomorrow
            until Tiers text="5 6 1 missing 11 6 missing"
            tap Tiers/WonderDonateButton[0]/Give
            until Total text="35 / 500"
            until Stage1 gone 0
            key Escape
            until Stage1 shown
            tap DonorsTab
            until OwnRow/Score text=35
            until DonorRow/Own shown
            tap BuildingTab
            tap Grade10
            until Table text~"500 diamonds"
            until WonderItemsBesidePackage text~"Builder's portrait"
            tap Table/GiftTile
            until GiftTile/Details text~"VIP points"
            until Chooser/Next gone
            tap Chooser/Previous
            until Chooser/Grade text="Grade 9"
            until Table text~"Places 4 - 10"
            tap Chooser/Previous
            tap Chooser/Previous
            tap Chooser/Previous
            tap Chooser/Previous
            tap Chooser/Previous
            tap Chooser/Previous
            until Chooser/Grade text="Grade 3"
            until Table text~"Builder's portrait"
            until WonderItemsBesidePackage gone
            key Escape
            tap Status/Rewards
            until Chooser/Reached shown
            key Escape
            tap Status/Donate
            until Tiers shown
            )" + passSeason +
                  R"(until WonderRewardPopup/Place text="Place 1" 20
            until WonderDonatePopup gone
            until WonderPrizePortrait shown
            tap WonderRewardPopup/Collect
            key Escape
            until WonderRewardPopup gone
            until TopBar/Diamonds text=40
            until Time/Over shown
            tap SeasonSwitch
            until Total text="0 / 30")");
    }
    // The portrait has to be in the save that reached the server, not just in the popup.
    EXPECT_THAT(home.Database().All<std::string>("SELECT json FROM saves"),
                testing::Contains(testing::HasSubstr("profil-kreis-21")));
    // The wait gives a second reward time to appear. The diamonds must still be the 40 of the
    // first payment.
    home.Start().Play(intoTown + intoWonder + "wait 2\nuntil WonderRewardPopup gone 0\nuntil TopBar/Diamonds text=40");
}

// Two seasons end while the server sends no rank, the first with a gift of 5 and the second with
// one of 10. After a restart both rewards must come, one after the other.
TEST(TheWondersScreen, OutlastsAFailingServerAndPaysMissedSeasonsInTurn) {
    Household home;
    home.Options = {"--cheats"};
    home.UseAnotherServer();
    {
        Game game = home.Start();
        game.Play(intoTown + chooseName + fortyBricks + intoWonder + "tap Status/Donate");
        // The server answers, but refuses. The 20 bricks and the use have to come back: 40 in
        // stock and 3 uses.
        home.Answer("POST /user/addSeasonScore", 200, R"({"success":false})");
        game.Play(donate(2, "CameBack") + "until Stock text~40\nuntil Uses text~3");
        home.AnswerProperly();
        game.Play(donate(0) + "key Escape");

        // The player's own score is shown even while the list of the others fails to load.
        home.Answer("GET /ranking/getSeasonRanks", 500, "no");
        game.Play("tap DonorsTab\nuntil OwnRow/Score text=5\nwait 1\nuntil Donors/Loading shown 0");
        home.AnswerProperly();
        // Nothing is tapped before the row is awaited, so the list has to ask again by itself.
        game.Play("until DonorRow shown\ntap BuildingTab");

        // As long as the server does not send the rank, there is no reward. The player can use the next season
        // meanwhile.
        home.Answer("GET /user/getSeasonRank?", 200, R"({"success":true})");
        game.Play(passSeason +
                  "until SeasonSwitch text~This 20\ntap SeasonSwitch\nuntil Time/Running shown\ntap Status/Donate\n" +
                  donate(1));
        game.Play("key Escape\nuntil WonderDonatePopup gone\nkey Escape\nuntil WonderScreen gone\n" + passSeason);
        home.AnswerProperly();
    }
    Game game = home.Start();
    game.Play(intoTown + "tap MenuButton\nuntil Drawer/Wonder/Badge shown\ntap Drawer/Wonder\nuntil Facts text~grade");
    // Both popups speak of a grade. Only a different text proves that the second one belongs to
    // the other season and is not the first one again.
    const std::string first = game.Ask("text Facts");
    game.Play("tap WonderRewardPopup/Collect\nuntil WonderRewardPopup gone\nuntil Facts text~grade");
    EXPECT_NE(game.Ask("text Facts"), first);
    // The second reward is closed with Escape instead of Collect, and the badge must go away all
    // the same.
    game.Play(
        "wait 1\nkey Escape\nuntil WonderRewardPopup gone\nkey Escape\ntap MenuButton\nuntil Drawer/Wonder shown");
    game.Play("until Drawer/Wonder/Badge gone");
}

// After a wrong clock, a number in the player's list can belong to a season to which the player has given nothing.
TEST(TheWondersScreen, PaysNothingForASeasonWithoutAGift) {
    Household home;
    home.Options = {"--cheats"};
    home.Start().Play(intoTown + chooseName + fortyBricks + intoWonder + "tap Status/Donate\n" + donate(0));
    // The save still lists the season, but the server no longer knows of any gift. The badge may
    // therefore appear at first, and has to go once the screen has been opened.
    home.Database().Run("DELETE FROM donations");
    home.Start().Play(intoTown + passSeason + R"(tap MenuButton
        until Drawer/Wonder/Badge shown 20
        tap Drawer/Wonder
        until Status/Donate shown
        wait 2
        until WonderRewardPopup gone 0
        key Escape
        tap MenuButton
        until Drawer/Wonder/Badge gone)");
}

TEST(TheWondersScreen, ListsTheDonorsOfTheLastSeasonBeyondTheirFirstPage) {
    const Scratch machine;
    Game game(machine);
    game.Play(intoTown + intoWonder + "tap SeasonSwitch\nuntil Time/Over shown\ntap DonorsTab\nuntil DonorRow shown");
    game.Play("until DonorsPage/LastSeason shown 0\nuntil Pinned gone 0");
    // Reads the place from the row that the game finds under this name at the moment, so it
    // changes as the list is dragged.
    const auto place = [&] { return std::stoi(game.Ask("text DonorRow/Place")); };
    // Stops as soon as a place beyond 100 is reached. The limit of 60 drags ends the test with a
    // failure, instead of an endless loop, if the list does not go on.
    for (int drags = 0; drags < 60 && place() <= 100; ++drags) game.Play("drag 270,800 0 -550\nwait 0.3");
    EXPECT_GT(place(), 100);
}

// A developer can open this popup in order to check its layout.
TEST(TheWondersScreen, PaysNothingForASampleOfTheReward) {
    Household home;
    // The $& puts the matched entry back, so the sample button is added after ChatPage and does
    // not replace it.
    home.Design.Change("templates/competition/wonder_screen.json", R"(\{ "name": "ChatPage"[^}]*\})",
                       R"($&, { "name": "Sample", "use": "GreenButton", "text": "=Sample", "width": 300, "height": 100,
                                "click": { "#WonderScreen": "createDummyPopup" } })");
    home.Start().Play(intoTown + intoWonder + R"(tap Sample
        until WonderRewardPopup/Place text="Place 3"
        tap WonderRewardPopup/Collect
        until WonderRewardPopup gone
        until TopBar/Diamonds text=0 0)");
}

TEST(TheWondersScreen, GivesADonationBackOnlyIfASilentServerHasNotCountedIt) {
    Household home;
    home.Options = {"--cheats"};
    home.UseAnotherServer();
    Game game = home.Start();
    game.Play(intoTown + chooseName + fortyBricks + intoWonder + "tap Status/Donate");
    // The fault names the call, the kind of fault and a number. With "slow" the donation is not
    // counted, so the game has to return it.
    home.Machine.Write("fault", "POST /user/addSeasonScore\nslow\n600");
    // The 20 bricks leave the stock at once, 40 to 20, and return after the popup has been closed.
    // The use comes back too.
    game.Play(R"(tap Tiers/WonderDonateButton[2]/Give
        until Stock text~20
        key Escape
        until WonderDonatePopup gone
        until TopBar/Material text=40 60
        tap Status/Donate
        until Uses text~3)");
    home.AnswerProperly();
    // 40 less 5 is 35, so the returned gift was neither lost nor credited twice.
    game.Play(donate(0) + "until Stock text~35");

    // The server counts the donation, but its answer does not arrive.
    home.Machine.Write("fault", "POST /user/addSeasonScore\nlate\n600");
    // Here a return would be wrong, as the server has the gift. It must end as Arrived, with 35
    // less 10 in stock.
    game.Play(
        "tap Tiers/WonderDonateButton[1]/Give\nuntil WonderDonateButton[1]/Arrived shown 60\nuntil Stock text~25");
}
