#ifdef DEVELOPMENT
#include "game.hpp"

// Window sizes: a narrow phone, the size for which the screens are designed, and a tablet.
class TheGallery : public testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(On, TheGallery, testing::Values("432x960", "540x960", "720x960"));

TEST_P(TheGallery, CanBeTappedThrough) {
    const Scratch machine;
    Game game(machine, {"--scene", "Gallery", "--size", GetParam()});
    game.Play(R"(
        tap Locked
        wait 0.5
        tap Earn
        until Money/Number text=8425

        tap ControlsTab
        until ButtonsPage gone
        tap BarsSwitch
        until Bars gone
        tap Towns
        tap Copperford
        until Towns/Caption text=Copperford
        tap Message
        type It <grows> fast
        key Enter
        until GalleryBubble(Clone)/Text text="It <grows> fast"

        tap FramesTab
        tap OpenSettings
        tap Settings/Close
        until Settings gone
        tap OpenGift
        tap Gift/Collect
        until Money/Number text=8450
        until Gift gone
        tap OpenAdvisor
        tap Advisor/Owl
        until Advisor gone
        tap OpenSheet
        tap CloseSheet
        until Bakery gone
        tap Notify
        until Task shown

        tap CardsTab
        until Covered/Front gone
        tap Covered
        until Covered/Front shown

        tap MotionTab
        tap Work
        until Busy shown

        tap PicturesTab
        drag PicturesPage 0 -400
        wait 5)");
    EXPECT_THAT(game.Ask("text Money/Number"), testing::EndsWith("8450"));  // the locked button has not added anything
}

TEST(TheGallerysLists, ScrollWithALevelNumberOfNodesAndPickersComeToRest) {
    const Scratch machine;
    Game game(machine, {"--scene", "Gallery"});
    game.Play("tap ListsTab\nuntil ListsPage/Status text~\"100 values\"\ntap Numbers");
    const std::string status = game.Ask("text ListsPage/Status");
    const std::string nodes = status.substr(status.rfind(','));
    for (int values = 200; values <= 600; values += 100)
        game.Play("wheel -100\nuntil ListsPage/Status text=\"" + std::to_string(values) + " values" + nodes + '"');

    game.Play(R"(
        tap WheelsTab
        until PickedText text=Millbrook
        tap TextPicker
        wheel 0.4
        until PickedText text=Gearwick
        tap TurnCard/Front
        until TurnCard/Rear shown
        tap Sparks
        until GallerySpark(Clone) shown
        until GallerySpark(Clone) gone
        tap Range)");
}

TEST(TheGallerysLists, FollowAFingerAgainOnceTheMouseHasThrownThem) {
    const Scratch machine;
    Game game(machine, {"--scene", "Gallery", "--size", "540x960"});
    const struct {
        const char *Tab, *Item;
        int Right, Down;  // along the list
    } lists[] = {{"WheelsTab", "Tiles/GalleryCarouselItem[4]", 1, 0}, {"ListsTab", "\"ITEM Number 6\"", 0, 1}};
    for (const auto& [tab, item, right, down] : lists) {
        game.Play(std::string("tap ") + tab + "\nwait 2");
        const auto at = [&](int way) {
            return std::to_string(270 + way * right) + ',' + std::to_string(514 + way * down);
        };
        const auto place = [&] {
            const std::string pixel = game.Ask(std::string("where ") + item);
            return std::stoi(right ? pixel : pixel.substr(pixel.find(',') + 1));
        };
        game.Play("touch " + at(0) + "\ntouch " + at(-20));
        game.Play("press " + at(30) + "\npress " + at(0) + "\npress " + at(-50) + "\nrelease " + at(-50));
        game.Play("touch " + at(0));
        const int before = place();
        game.Play("touch " + at(40));
        EXPECT_EQ(place(), before + 40) << tab;
        game.Play("lift " + at(40));
    }
}

TEST(TheGallerysTurningThings, FollowTheWindow) {
    const Scratch machine;
    Game(machine, {"--scene", "Gallery"}).Play(R"(
        tap MotionTab
        drag MotionPage 0 -900
        until UprightRow text="1 2 3"
        until UprightPlace/Moving shown
        resize 1280x720
        until WideRow text="1 2 3"
        until WidePlace/Moving shown
        until UprightRow text="")");
}

TEST(AScene, ThatIsOnlyLookedAtLeavesThePlayersTutorials) {
    const Scratch machine;
    Game(machine, {"--scene", "MainRegion"}, Game::Player::New).Play("until Spots shown 30");
    Game(machine, {}, Game::Player::New).Play("until Tutorial/Owl shown 30");
}

TEST(TheDesktopsStore, KeepsWhatWasPaidUntilItIsFinished) {
    const Scratch machine;
    const std::string data = machine / "game";
    const std::vector<std::string> gallery{"--data", data, "--scene", "Gallery"};
    const auto expect = [](Game& game, const std::string& choice, const std::string& answer) {
        game.Play("tap OpenStore\nuntil LocalStore(Clone)/Price text=\"9.99 €\"\ntap LocalStore(Clone)/" + choice +
                  "\nuntil LocalStore(Clone) gone\nuntil Platform/Answer text=\"" + answer + '"');
    };
    Game first(machine, gallery);
    first.Play("tap FramesTab");
    expect(first, "Close", "Cancelled, unfinished purchases: 0");
    expect(first, "Refuse", "Failed, unfinished purchases: 0");
    expect(first, "Silent", "Unanswered, unfinished purchases: 1");
    first.Kill();

    Game second(machine, gallery);
    second.Play("tap FramesTab");
    expect(second, "Buy", "Paid, unfinished purchases: 1");
    second.End();

    Game kingdom(machine, {"--data", data});  // the game confirms the purchase, grants it, and saves
    kingdom.Play("until Lots shown\nwait 3");
    kingdom.Kill();
    Game(machine, gallery).Play("tap FramesTab\nuntil Platform/Answer text~\"purchases: 0\"");
}

TEST(TheDesktopsFilm, IsSkippedOrWatchedToItsEnd) {
    const Scratch machine;
    Game game(machine, {"--scene", "Gallery"});
    game.Play(R"(
        tap FramesTab
        tap OpenFilm
        tap LocalAd(Clone)/Collect
        wait 1
        tap LocalAd(Clone)/Skip
        until Platform/Answer text="Skipped, unfinished purchases: 0"
        tap OpenFilm
        wait 6
        tap LocalAd(Clone)/Collect
        until Platform/Answer text="Finished, unfinished purchases: 0"
    )");
}
#endif
