/*
 * Plays scripted games against the publisher's services: news, rating and promotion prompts, web
 * pages, coupons, purchase reports, reminders and links to other games. A test builds a script
 * from the shared text pieces, lets a game play it, and then looks at the game's log, its files or
 * its database. Games that share a machine also share what earlier ones left on disk, so their
 * order matters. Some tests play with a changed copy of the design to bring a prompt on early, or
 * put prepared answers in place of the publisher's.
 */
#include "engine/platform/reminder_file.hpp"
#include "household.hpp"
#include "own_design.hpp"

using testing::HasSubstr, testing::ContainsRegex, testing::Not;

namespace {

// The number at the end of a wait is its limit. A limit of 0, as used further down, checks the
// state of this moment, so a "wait" goes before it where something unwanted could still appear
// late.
const std::string inTown = "until Lots shown 30\nuntil LoadingScreen/Cover gone 30\n";
const std::string inSettings = inTown + "tap MenuButton\ntap Drawer/Settings\n";
const std::string buildFarm = "tap Lots/Farm\ntap LotPanel/Build\nuntil BuiltPanel/Upgrade shown\n";

// Needs the settings screen to be open, and leaves the coupon window open so that the caller can
// check its message.
std::string redeem(const std::string& code) {
    return "tap SettingsScreen/Coupon\nuntil CouponWindow/Code shown\ntype " + code + "\ntap CouponWindow/Redeem\n";
}

// Marks all tutorials as done on this machine, also for later runs that do not skip them.
void learnEverything(const Scratch& machine, const std::vector<std::string>& options = {}) {
    Game(machine, options).Play(inTown);
}

// Four games follow each other on one machine. The second leaves the news with Escape, so they
// come again in the third. That one taps Hide, and the fourth waits 6 seconds to prove that they
// stay away.
TEST(TheNews, ArePagedAndComeAgainUntilTheyAreHidden) {
    const Scratch machine;
    Game(machine).Play(inTown + "wait 6\nuntil NewsPopup gone 0");
    Game(machine, {}, Game::Player::New).Play(inTown + R"(
        until NewsPopup/Count text="1 / 2"
        tap NewsPopup/Next
        until NewsPopup/Pages text~GOOD-LUCK-KING
        key Escape
        until NewsPopup gone)");
    Game(machine, {}, Game::Player::New).Play(inTown + "tap NewsPopup/Hide\ntap NewsPopup/Close\nuntil NewsPopup gone");
    Game(machine, {}, Game::Player::New).Play(inTown + "wait 6\nuntil NewsPopup gone 0");
}

TEST(ThePrompts, WaitForTheMenuAndBetweenTapsAndLeadToStoreOrFeedback) {
    // Pairs the stars that are tapped with the page that must open. Without a tap on a star, and
    // with four, it is the store; with three it is the feedback page.
    const std::pair<std::string, std::string> cases[] = {{"", "/store?id=com.quillop.Stonefall"},
                                                         {"tap Star4\n", "/store?id=com.quillop.Stonefall"},
                                                         {"tap Star3\n", "/en/app_feedback/128"}};
    // The changed design has a folder of its own, because all cases share it while each gets a
    // fresh machine.
    const Scratch designs;
    OwnDesign design(designs);
    // Makes both prompts wait for a building instead of a town level. The group $1 keeps the text
    // up to "use", and [^}]* swallows the remaining conditions but stops before the closing brace,
    // so the JSON stays whole.
    design.Change("templates/services/prompts.json", R"re((SecondTown|ThirdTown)(Thrives", "use": )"TownLevel"[^}]*)re",
                  R"($1$2"Built" )");
    design.Change("server/publisher.json", R"re("url_text": "(leagues|gift)")re", R"("url_text": "")");
    for (const auto& [stars, page] : cases) {
        const Scratch machine;
        learnEverything(machine);
        Game game(machine, {"--design", design.Folder()}, Game::Player::New);
        // Neither six seconds with the menu open nor taps three seconds apart may bring the
        // prompt. It is due only when the taps have stopped. The promotion follows in the same
        // run, once the rating is answered.
        game.Play(inTown + buildFarm + "tap MenuButton\nwait 6\nuntil RatingPopup gone 0\nkey Escape\n" +
                  "tap Lots/Farm\nwait 3\ntap Lots/Farm\nwait 3\nuntil RatingPopup gone 0\n" +
                  "until RatingPopup shown\n" + stars +
                  "tap RatingPopup/Rate\ntap PromoPopup/Open\nuntil PromoPopup gone");
        EXPECT_THAT(game.Log(), HasSubstr(page));
        EXPECT_THAT(game.Log(), HasSubstr("/store?id=com.quillop.Tidewharf"));
    }
}

TEST(ThePrompts, WaitUntilTheFightIsOver) {
    const Scratch machine;
    OwnDesign design(machine);
    // In the replacement, $& stands for the whole match, so the popup entry stays and only gains a
    // delay.
    design.Change("templates/services/base.json", R"("_popup": "NewsPopup")", R"($&, "_displayDelay": 3)");
    Game(machine).Play(inTown + "tap MenuButton\ntap Drawer/Account\ntap Editor/Done\nwait 2");
    Game game(machine, {"--design", design.Folder()}, Game::Player::New);
    // The 3 seconds after the call give the news time to intrude on the fight, so the check that
    // they are gone has something to catch. They may show only after the fight is given up and its
    // end popup is closed.
    game.Play(inTown + R"(tap FightPanel/Fight
        until FightStart/Call shown 40
        until FightStart/Call gone
        wait 3
        until NewsPopup gone 0
        tap SettingsButton
        tap GiveUp
        tap Concede
        until FightEndPopup/Continue shown 30
        tap FightEndPopup/Continue
        until NewsPopup shown 30)");
}

TEST(TheRating, AsksAgainAfterLaterButNotAfterEscape) {
    // Pairs the answer to the first prompt with what must happen at the next occasion: after Later
    // it shows again, after Escape it stays away.
    const std::pair<std::string, std::string> cases[] = {{"tap RatingPopup/Later", "until RatingPopup shown"},
                                                         {"key Escape", "wait 6\nuntil RatingPopup gone 0"}};
    const Scratch designs;
    OwnDesign design(designs);
    // Prepares two occasions in one short game. The first prompt now comes with a building, and
    // the change after it lowers another condition from level 25 in the fourth town to level 1 in
    // the first.
    design.Change("templates/services/prompts.json", R"re((SecondTownThrives", "use": )"TownLevel"[^}]*)re",
                  R"($1"Built" )");
    design.Change("templates/services/prompts.json", R"("GrasSettingTown4", "level": 25)",
                  R"("GrasSettingTown1", "level": 1)");
    design.Change("server/publisher.json", R"re("url_text": "(leagues|gift)")re", R"("url_text": "")");
    for (const auto& [answer, atNextOccasion] : cases) {
        const Scratch machine;
        learnEverything(machine);
        Game game(machine, {"--design", design.Folder()}, Game::Player::New);
        game.Play(inTown + buildFarm + "until RatingPopup shown\n" + answer + "\nuntil RatingPopup gone");
        // The building was the first occasion. Collecting after 400 seconds away leads to the
        // second, and the 10 seconds leave time for a prompt to appear before the check.
        game.Play("clock 400\ntap OfflineTimePopup/Collect\nuntil OfflineTimePopup gone\nwait 10\n" + atNextOccasion);
    }
}

TEST(ThePublishersPages, OpenInsideTheGameAndCloseWithEscape) {
    const Scratch machine;
    Game game(machine);
    game.Play(inTown + buildFarm);
    // Each page must show its own name in the title, so a link that leads to the wrong page fails
    // here.
    for (const std::string page : {"Imprint", "Terms", "Privacy"})
        game.Play("tap MenuButton\nwait 1\ntap Legal/" + page + "\nuntil GameWebPage/PageTitle text~" + page +
                  "\nkey Escape\nuntil GameWebPage gone");
    // The 600 seconds bring up the offline popup while the help page is open. Escape may close
    // only the page, because the popup is still needed for the next tap.
    game.Play(inSettings + R"(
        tap SettingsScreen/Support
        until GameWebPage/PageTitle text~help
        clock 600
        until OfflineTimePopup shown
        key Escape
        until GameWebPage gone
        tap OfflineTimePopup/Collect
        until OfflineTimePopup gone
        tap SettingsScreen/Studio
        tap GameWebPage/PageLink
        until GameWebPage/PageTitle text=Quillop
        tap ToolBar/Close
        tap SettingsScreen/Share
        tap LocalShare/Copy
        until LocalShare/Copied shown
        key Escape
        until LocalShare gone
        until SettingsScreen/BalanceVersion text~1. 0)");
}

TEST(ACoupon, GrantsItsGoodsOnceAndABadOneLeadsToTheSupport) {
    const Scratch machine;
    Game game(machine, {"--verbose"});
    // The code lacks its last letter at first, and a second after the tap the window must still
    // ask for one. End puts the cursor behind the text, so the g completes it. Lower case is
    // accepted as well. The stock of 50 at the end proves that neither the repeated nor the
    // unknown code added to it.
    game.Play(inSettings + redeem("good-luck-kin") + R"(
        wait 1
        until CouponWindow/Message text~enter 0
        tap CouponWindow/Code
        key End
        type g
        tap CouponWindow/Redeem
        until CouponWindow/Message text~Success
        until CouponWindow/Goods text~diamonds
        until Header/DiamondStock text=50
        tap CouponWindow/Redeem
        until CouponWindow/Message text~already
        tap CouponWindow/Close
        until CouponWindow gone
        )" + redeem("NONE-SUCH-CODE") +
              R"(
        tap CouponWindow/Report
        wait 1
        tap CouponWindow/Report
        wait 1
        until Header/DiamondStock text=50 0)");
    const std::string log = game.Log();
    // The link to the support carries the player's number, but its hash must appear in the log
    // only as three asterisks.
    EXPECT_THAT(
        log,
        ContainsRegex(
            R"(would open [^ ]*/index.php\?lang=EN&game=128&server=1&user=[0-9]+&hash=\*\*\*&devicetype=Desktop&osversion=Linux%20)"));
    const std::regex opened("would open");
    // The empty braces make the iterator that marks the end, so the distance is the number of
    // matches.
    EXPECT_EQ(std::distance(std::sregex_iterator(log.begin(), log.end(), opened), {}), 2);  // one for each tap
    // Even with --verbose, the code that the player typed must not get into the log.
    EXPECT_THAT(log, Not(HasSubstr("NONE-SUCH")));
}

TEST(ThePublishersServices, MayFailInEveryWayAndTheGameGoesOn) {
    Household home;
    home.UseAnotherServer();
    learnEverything(home.Machine, {"--server", home.Address});
    // The status says success, but the JSON breaks off in the middle. The news must then stay away
    // without stopping the game.
    home.Answer("getNews", 200, R"([1, {"heading": )");
    Game game(home.Machine, {"--server", home.Address}, Game::Player::New);
    game.Play(inTown + "wait 6\nuntil NewsPopup gone 0\n" + inSettings);

    // These are no JSON at all, JSON of the wrong kind, and an object that reports success but
    // names no goods. After each, the window must ask the player to try again and still close.
    for (const char* garbage : {"<html>", "[]", R"({"State":"success"})"}) {
        home.Answer("compare.php", 200, garbage);
        game.Play(redeem("GOOD-LUCK-KING") + "until CouponWindow/Message text~again\ntap CouponWindow/Close\n" +
                  "until CouponWindow gone");
    }
    // Now the answer is slow, so the window is closed before it arrives. The 50 diamonds must come
    // all the same, and a popup takes over the message that the window can no longer show.
    home.Machine.Write("fault", "compare.php\nslow\n3");
    game.Play(redeem("GOOD-LUCK-KING") + "tap CouponWindow/Close\nuntil Header/DiamondStock text=50 30\n" +
              "until InfoTextPopup text~redeemed\nkey Escape\nuntil InfoTextPopup gone");

    // An error status, control characters, and a body of 2 << 20 = 2097152 letters, which is 2
    // MiB. The player must be able to leave the page in each case.
    const std::pair<int, std::string> pages[] = {
        {500, "<p>Sorry"}, {200, "\x01\x02"}, {200, "<p>" + std::string(2 << 20, 'x')}};
    for (const auto& [status, body] : pages) {
        home.Answer("/pages/", status, body);
        game.Play("tap SettingsScreen/Support\ntap GameWebPage/Leave\nuntil GameWebPage gone");
    }
    // The page points at files of the device. A tap on the link must not open one, and since
    // /dev/zero never ends, an attempt to read the picture to its end would hang the game.
    home.Answer("/pages/", 200, R"(<p><a href="file:///etc/passwd">File</a></p><img src="file:///dev/zero">)");
    game.Play("tap SettingsScreen/Support\ntap GameWebPage/PageLink\nwait 1\nkey Escape\nuntil GameWebPage gone");
    EXPECT_THAT(game.Log(), Not(HasSubstr("would open")));
}

TEST(ThePublisher, LearnsOfPurchasesAndPlayTime) {
    const Scratch machine;
    {
        // The inner block ends the game before its log and its database are read below.
        Game game(machine, {"--data", machine / "game"});
        game.Play(inTown + R"(
            tap MenuButton
            tap Shop/Entry
            tap DiamondsTab
            tap DiamondTiny/Buy
            until LocalStore/Goods text~"500 diamonds"
            tap LocalStore/Buy
            wait 3
            clock 50
            minimise
            clock 1000
            restore
            wait 2
            clock 50
            wait 1)");
    }
    EXPECT_THAT(engine::ReadFile(machine / "game/attribution.log"),
                ContainsRegex(R"("event":"purchase".*"puregameID":"128".*"revenue":4.99,"currency":"EUR")"));
    server::Database database(machine / "game/server/server.sqlite");
    // Only time in play counts: 50 + 50 seconds of moved clock and a few seconds of waiting give a
    // number from 100 to 199. With the 1000 seconds while minimised it would be over 1000. The
    // backslashes are there because the save is JSON inside a JSON string.
    EXPECT_THAT(*database.First<std::string>("SELECT json FROM saves WHERE key = 'LocalData'"),
                ContainsRegex(R"(ActivePlayTimeInSeconds\\":1[0-9][0-9][.,])"));
}

TEST(ThePublisher, LearnsOfSolvedTutorialsAndLevels) {
    const Scratch machine;
    // The newcomer has a separate data folder, so the second game below starts its own kingdom and
    // writes its own log.
    Game newcomer(machine, {"--data", machine / "new"}, Game::Player::New);
    newcomer.Play(inTown + "until Tutorial/Owl shown");
    // Three taps, each after a pause of 3 seconds, must lead from the owl to the hand.
    for (int tap = 0; tap < 3; ++tap) newcomer.Play("wait 3\ntap 400,300");
    newcomer.Play("until Tutorial/Hand shown");
    EXPECT_THAT(engine::ReadFile(machine / "new/attribution.log"), HasSubstr(R"("event":"tutorial")"));
    newcomer.End();

    Game game(machine, {"--data", machine / "game"});
    game.Play(inTown + buildFarm + "clock 400\ntap OfflineTimePopup/Collect\nuntil OfflineTimePopup gone\nwait 3");
    // The level comes from collecting after the 400 seconds. [^}]* keeps the match within one
    // event, so the value cannot come from a later one.
    EXPECT_THAT(engine::ReadFile(machine / "game/attribution.log"),
                ContainsRegex(R"("event":"level"[^}]*"value":"[1-9]")"));
}

#ifdef DEVELOPMENT
TEST(TheReminders, WaitOnlyWhileThePlayerIsAway) {
    const Scratch machine;
    const engine::Files data(machine / "game");
    // Reads the file anew at each call, because the game rewrites it between the checks.
    const auto pending = [&] { return engine::ReminderFile(data).Read().Pending; };
    {
        Game game(machine, {"--scene", "MainRegion", "--cheats", "--data", machine / "game", "--verbose"});
        game.Play(R"(
            until Spots shown 30
            until LoadingScreen/Cover gone 30
            minimise)");
        EXPECT_GE(pending().size(), 5);
        game.Play("restore");
        EXPECT_THAT(pending(), testing::IsEmpty());
        // Starts the building of a town, whose completion is the first reminder that is checked
        // after the game has ended.
        game.Play("key D\ntap Ironford/Reachable\ntap BuyTownMaterialPopup/Buy\nuntil Ironford/Site/Countdown shown");
        // Ending the game counts as being away, just as minimising does: the reminders stay in the
        // file, and a separate program is started for them.
        game.End();
        EXPECT_THAT(game.Log(), ContainsRegex("would start [^ ]*kingdom_reminders"));
    }
    // Must be an ASSERT, because the next line reads the first entry, which an empty list does not
    // have.
    ASSERT_THAT(pending(), Not(testing::IsEmpty()));
    EXPECT_EQ(pending()[0].Message, "Ironford is built and waits for you.");

    Game again(machine, {"--cheats", "--data", machine / "game"});
    again.Play(inTown);
    EXPECT_THAT(pending(), testing::IsEmpty());
}

TEST(TheOtherGames, AreReportedOnceWhenTheyWereInstalledFromTheirPage) {
    const Scratch machine;
    Game game(machine, {"--scene", "PublisherGallery", "--verbose"});
    game.Play(
        "tap OpenGames\ntap PageLink[0]\ntap PageLink[0]\ntap PageLink[2]\nuntil Script text=setInstalledApps('')");
    EXPECT_THAT(game.Log(), HasSubstr("/store?id=com.quillop.Tidewharf"));

    // Plays the part of the installation: an empty desktop entry among this machine's applications
    // is enough for the game to find.
    engine::Files(machine / "data/applications").Write("com.quillop.Tidewharf.desktop", "");
    // The game comes back twice after the installation, but the list at the end must name 113 a
    // single time. The link that led to the store before now launches the installed game.
    game.Play(R"(
        minimise
        restore
        minimise
        restore
        until Script text=onInstallRegistered('113')
        tap PageLink[1]
        tap PageLink[3]
        until GameWebPage gone
        wait 1
        until Installs text="Reported installs: 113" 0)");
    EXPECT_THAT(game.Log(), ContainsRegex("would start gio launch [^ ]*Tidewharf.desktop"));
}

TEST(TheOlderDialogs, ShowNewsForADayAndOfferAFilm) {
    const Scratch machine;
    Game game(machine, {"--scene", "PublisherGallery", "--verbose"});
    // The first news have a link and the second have none, so the button must be gone at once
    // after Next. After Hide, another tap on OpenNews must still show nothing a second later.
    game.Play(R"(
        tap CallEventPage
        tap OpenNews
        until txt_Body text~"[version 2]"
        tap btn_Href
        tap NewsModule/Next
        until NewsModule/Count text="2 / 2"
        until btn_Href gone 0
        tap NewsModule/Hide
        tap btn_Close
        tap OpenNews
        wait 1
        until NewsModule gone 0

        tap OpenOffer
        until txt_Question text~"1 Coin"
        tap btn_Yes
        tap LocalAd/Skip
        tap btn_No
        until QuillopVideoAd gone)");
    EXPECT_THAT(game.Log(), ContainsRegex("would open [^ ]*/en/pages/publisher"));
    EXPECT_THAT(game.Log(), HasSubstr("The ad was skipped"));
    EXPECT_THAT(game.Log(), HasSubstr("event=trial&value=1 successfully"));
}
#endif

}
