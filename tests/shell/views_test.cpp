/*
 * Drives popups, screens and the back key by taps and key presses and compares what the journal
 * noted. Ask queues a popup that writes its name when shown, "cancel" when cancelled and its name
 * after a slash when closed, so one string tells the whole order. Popups wait in one shared queue,
 * and actions for the back key are undone from the latest to the earliest. When none is left, the
 * key asks whether to quit. The frames given to Pass decide whether an animation is still running
 * at the next step.
 */
#include "shell/views/views.hpp"
#include "engine/ui/button.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/views/common_popups.hpp"
#include "views_fixture.hpp"

using namespace engine;

class Popups : public ViewsTest {
protected:
    PopupViewModel& Ask(const std::string& name) {
        PopupViewModel& popup = _context.Get<CommonPopups>().ShowInfoText({'=' + name}, {"=text"});
        popup.Owner().Name = name;
        Note(popup.OnShow, name);
        Note(popup.OnCancel, "cancel");
        Note(popup.OnClose, '/' + name);
        return popup;
    }

    PopupHandler& _popups = _context.Get<PopupHandler>();
    Application& _application = _context.Get<Application>();
};

TEST_F(Popups, ComeOneAtATimeWhateverBecomesOfThoseBefore) {
    const Ref a = &Ask("a"), b = &Ask("b"), c = &Ask("c"), d = &Ask("d");
    Ask("e");
    Pass(30);
    EXPECT_EQ(_journal.Read(), "a");
    // Both leave while they wait: the removed b still reports "/b", the destroyed c reports
    // nothing. Neither keeps d from following a.
    _popups.RemovePopup(*b);
    c->Owner().Destroy();
    // The popups come from one template and share their button names, so this button gets a name
    // of its own for Tap to find.
    a->Owner().Find("Close")->Name = "FirstClose";
    Tap("FirstClose");
    Pass(10);
    EXPECT_EQ(_journal.Read(), "/b cancel /a d");
    EXPECT_TRUE(a) << "it is still on its way out";
    // d goes while it is shown, without being closed, and the queue must still let e come.
    d->Owner().Destroy();
    Pass(30);
    PressBack();
    Pass(30);
    EXPECT_EQ(_journal.Read(), "e cancel /e");
    EXPECT_FALSE(_popups.IsBusy());
    EXPECT_THAT(Find("Popups").Children(), testing::IsEmpty());
}

TEST_F(Popups, LetOthersPassWhileTheyAreSetAside) {
    Ask("a");
    Ask("b");
    Pass(30);
    // Create and StartInAnimation go past the queue, so this popup opens while a is still shown
    // and b still waits.
    PopupViewModel& atOnce = _popups.Create(Template<PopupViewModel>{"AdvicePopup"}, Advice::CredentialsWrong);
    atOnce.StartInAnimation();
    Note(atOnce.OnClose, "/at once");

    auto& queue = _context.Get<PopupQueue>();
    queue.SetAside();
    Ask("c");
    Pass(30);
    // The first press closes c. The second writes nothing, so it closes none of the popups set
    // aside. Once they are back, two presses close the one opened last and then a, and b gets its
    // turn.
    PressBack();
    PressBack();
    Pass(30);
    EXPECT_EQ(_journal.Read(), "a c cancel /c");

    queue.BringBack();
    PressBack();
    PressBack();
    Pass(30);
    EXPECT_EQ(_journal.Read(), "/at once cancel /a b");
}

TEST_F(Popups, GetTheServicesOfTheirSceneAndEndWithIt) {
    AddDesign(R"({ "name": "Scene", "ScenePopups": {}, "children": [ { "name": "Own", "use": "Popups" } ] })", "scene");
    Node& scene =
        _world.Make("Scene", _world.Root(), [](Container& context) { context.Instance(Advice::UseInTownHall); });
    // Show is given no advice here. The popup takes it from the scene's own container, so its text
    // is that of UseInTownHall.
    const Ref open = &scene.Context().Get<PopupHandler>().Show(Template<PopupViewModel>{"AdvicePopup"});
    const Ref waiting = &scene.Context().Get<CommonPopups>().ShowAdvice(Advice::CredentialsWrong);
    // This popup belongs to the outer handler but waits behind both of the scene's. When the scene
    // is destroyed they go with it, and only then is "base" shown.
    Ask("base");
    Pass(30);
    EXPECT_THAT(open->Owner().Find("Text")->Get<Label>()->Text, testing::HasSubstr("Enter the town"));
    EXPECT_EQ(_journal.Read(), "") << "there is one queue for all";

    scene.Destroy();
    Pass(30);
    EXPECT_FALSE(open || waiting);
    PressBack();
    EXPECT_EQ(_journal.Read(), "base cancel /base");
}

TEST_F(Popups, TheAdvisorKnowsWhichBossTownHasNoManager) {
    auto& common = _context.Get<CommonPopups>();
    const auto adviceOn = [&](BossTownType town) {
        PopupViewModel& popup = common.ShowNoManagerInBossTown(town);
        Pass(30);
        const std::string text = popup.Owner().Find("Text")->Get<Label>()->Text;
        // The popup must be gone before the next call, or the next one would have to wait behind
        // it in the queue.
        popup.Cancel();
        Pass(30);
        return text;
    };
    EXPECT_NE(adviceOn(BossTownType::GrasSettingBoss), adviceOn(BossTownType::TropicsSettingBoss));
    EXPECT_THAT([&] { common.ShowNoManagerInBossTown(BossTownType::Unset); },
                testing::ThrowsMessage<std::exception>("There is no case defined for BossTownType: Unset"));
}

TEST_F(Popups, CloseOnceHoweverOftenTheyAreTapped) {
    Note(Ask("a").OnDestruct, "gone");
    Pass(30);
    Note(Get<Button>("OK").OnClick, "paid");
    // The first tap on OK closes the popup. The others, the one on Close included, find it on its
    // way out and add neither a second "paid" nor a "cancel".
    for (const char* button : {"OK", "OK", "Close", "OK"}) Tap(button);
    Pass(30);
    EXPECT_EQ(_journal.Read(), "a /a paid gone");
}

TEST_F(Popups, ADoubleTapOpensOne) {
    Show(R"({ "name": "Help", "use": "BlueButton", "width": 400 })");
    Get<Button>("Help").OnClick.Add([this] { Ask("a"); });
    Tap("Help");
    Tap("Help");
    Pass(30);
    EXPECT_THAT(Find("Popups").Children(), testing::SizeIs(1));
}

TEST_F(Popups, AnExplanationOpensOverItsPopupAndClosesBeforeIt) {
    AddDesign(R"([
        { "name": "Help", "use": "Popup", "PopupViewModel": {} },
        { "name": "Offer", "use": "Popup", "PopupViewModel": {}, "children": [
            { "name": "Info", "use": "IconButton", "InfoDisplayer": { "_popup": "Help" }, "click": { "#Info": "ShowPopup" } } ] },
        { "name": "Topmost", "UIAlwaysOnTop": {} } ])",
              "more.json");
    _world.Make("Topmost", Find("Popups"));
    const auto openOnes = [&] {
        Pass(30);
        for (const auto& node : Find("Popups").Children()) _journal.Write(node->Name);
        return _journal.Read();
    };
    Node& offer = _popups.Show(Template<PopupViewModel>{"Offer"}).Owner();
    // Help does not close the offer but makes it invisible through the alpha of its Room, so the
    // offer can return as it was once Help is closed.
    const auto isOfferSeen = [&] { return offer.Find("Room")->Get<CanvasGroup>()->Alpha > 0; };
    Pass(30);
    Tap("Info");
    EXPECT_EQ(openOnes(), "Offer(Clone) Help(Clone) Topmost");
    EXPECT_FALSE(isOfferSeen());
    PressBack();
    EXPECT_EQ(openOnes(), "Offer(Clone) Topmost");
    EXPECT_TRUE(isOfferSeen());
}

TEST_F(Popups, WhileATutorialForbidsGoingBackTheKeyStillLeadsOut) {
    _context.Get<BlockableService>().SetBlockable(GlobalBlockableID::BackAction, true);
    const Subscription sheet = _context.Get<BackActionService>().Hold([this] { _journal.Write("closed"); });
    // The blocked key passes over the held action, so "closed" is not written. The first press
    // asks whether to quit and the second confirms it.
    PressBack();
    EXPECT_FALSE(_application.IsQuitting());
    PressBack();
    EXPECT_TRUE(_application.IsQuitting());
    EXPECT_EQ(_journal.Read(), "");
}

TEST_F(Popups, TheBackKeyRestsWhileASceneLoads) {
    _context.Get<LoadingSceneDataRepository>().Data().ChangingScene = true;
    PressBack();
    EXPECT_FALSE(_popups.IsBusy());
}

TEST_F(Popups, ComeAndGoThoughTheirClipsNeverEnd) {
    AddDesign(
        R"({ "name": "Stuck", "use": "Popup", "PopupViewModel": {}, "ShowHide": { "In": "Turning", "Out": "Turning" } })",
        "more.json");
    const Ref popup = &_popups.Show(Template<PopupViewModel>{"Stuck"});
    Note(popup->OnInAnimationFinished, "there");
    // The clips give no end to wait for, so the popup must count as open within 35 frames and be
    // gone within 65 of starting to leave.
    Pass(35);
    EXPECT_EQ(_journal.Read(), "there");
    popup->StartOutAnimation();
    Pass(65);
    EXPECT_FALSE(popup);
}

TEST_F(Popups, TheBackKeyAsksOnceAndThenLeaves) {
    _input.SetKey(Key::Escape, true);
    Pass(60);
    EXPECT_FALSE(_popups.IsBusy()) << "a held key does nothing";
    _input.SetKey(Key::Escape, false);
    Pass(30);
    Tap("Stay");
    Pass(10);
    // After 10 frames the question answered with Stay is still leaving, so this press asks anew
    // instead of quitting. The next press answers the new question.
    PressBack();
    EXPECT_FALSE(_application.IsQuitting()) << "the first question was on its way out";
    PressBack();
    EXPECT_TRUE(_application.IsQuitting());
}

TEST_F(ViewsTest, BackActionsAreUndoneLatestFirst) {
    auto& back = _context.Get<BackActionService>();
    const auto noting = [&](const char* word) { return Callback<>([this, word] { _journal.Write(word); }); };
    const Callback<> a = noting("a"), b = noting("b"), c = noting("c");
    back.SetDefaultBackAction(noting("default"));
    // c goes on top of these. Assigning to held ends the former hold, so c is there once, and the
    // hold that ends at once leaves nothing. No b may remain although it was added twice: a
    // leftover would take the third press from the default. A press uses up its action, so c does
    // not answer again.
    for (const auto& action : {b, a, b}) back.AddBackAction(action);
    Subscription held = back.Hold(c);
    held = back.Hold(c);
    back.Hold(noting("ended")).End();
    back.RemoveBackAction(b);
    for (int i = 0; i < 3; ++i) PressBack();
    EXPECT_EQ(_journal.Read(), "c a default");
}

TEST_F(ViewsTest, WhatCoversTheGameHasTheBackKeyBeforeAnythingThatOpensBeneathIt) {
    auto& back = _context.Get<BackActionService>();
    const auto noting = [&](const char* word) { return Callback<>([this, word] { _journal.Write(word); }); };
    Subscription page = back.HoldInFront([&] {
        _journal.Write("page");
        page.End();
    });
    Subscription film = back.HoldInFront(noting("film"));
    const Subscription popup = back.Hold(noting("popup"));
    // The film keeps the key although the popup came later, and a press does not use it up. After
    // film.End the page answers once and ends its own hold, which leaves the last press to the
    // popup.
    for (int i = 0; i < 2; ++i) PressBack();
    film.End();
    for (int i = 0; i < 2; ++i) PressBack();
    EXPECT_EQ(_journal.Read(), "film film page popup");
}

TEST_F(ViewsTest, ASheetHasTheBackKeyForAsLongAsItIsShown) {
    Show(R"({ "children": [ { "name": "Sheet", "use": "Sheet", "BackActionRegistrar": {} },
        { "name": "Back", "use": "BackButton", "NavigateBackButton": {}, "click": { "#Back": "GoBack" } } ] })");
    _context.Get<BackActionService>().SetDefaultBackAction([this] { _journal.Write("beneath"); });
    Note(Get<BackActionRegistrar>("Sheet").BackAction, "sheet");
    // The second round proves that the sheet takes the key anew at each showing and gives it back
    // when hidden. The key and the button on the screen lead to the same action.
    for (int round = 0; round < 2; ++round) {
        PressBack();
        Get<ShowHide>("Sheet").Show();
        PressBack();
        Tap("Back");
        Pass(10);
        Get<ShowHide>("Sheet").Hide();
        EXPECT_EQ(_journal.Read(), "beneath sheet sheet");
    }
}

TEST_F(ViewsTest, AScreenOpensWithItsTabAndTheBackKeyClosesIt) {
    AddDesign(R"({ "name": "Shop", "View": {}, "children": [
        { "ViewStack": { "_type": "ShopTabStack", "_placed": { "ShopPremiumTab": "#Premium", "ShopDiamandsTab": "#Diamonds" } } },
        { "name": "Premium", "View": { "_takesBackKey": false } }, { "name": "Diamonds", "View": { "_takesBackKey": false } } ] })",
              "more.json");
    Show(R"({ "ViewStack": { "_type": "ScreenStack", "_templates": { "ShopScreen": "Shop" } } })");
    auto& views = _context.Get<ViewService>();
    auto& navigation = _context.Get<NavigationService>();
    navigation.OpenShopWithPremiumTab();
    navigation.OpenShopWithDiamondTab();
    views.OnViewStackUnregistered.Add([&](ViewStackType type) { _journal.Write(NameOf(type)); });
    Pass();
    EXPECT_TRUE(Find("Diamonds").IsActive());
    EXPECT_FALSE(Find("Premium").IsActive());
    // The stack has no template for this screen. The failed call must leave the shop as the active
    // view.
    EXPECT_THROW(navigation.OpenAccount(), std::logic_error);
    EXPECT_EQ(views.GetStack(ViewStackType::ScreenStack).GetActiveViewType(), ViewType::ShopScreen);
    EXPECT_EQ(_journal.Read(), "") << "the second shop's tabs have taken the place of the first one's";

    // The tabs do not take the back key, so one press closes the whole shop together with its tab
    // stack, and the question about quitting does not appear.
    PressBack();
    EXPECT_TRUE(views.GetStack(ViewStackType::ScreenStack).IsEmpty());
    EXPECT_EQ(_journal.Read(), "ShopTabStack");
    EXPECT_FALSE(_context.Get<PopupHandler>().IsBusy());
}

TEST_F(ViewsTest, TheWayBackFromTheShopLeadsToTheScreenThatLackedSomething) {
    AddDesign(R"([ { "name": "Shop", "View": {}, "children": [
        { "ViewStack": { "_type": "ShopTabStack", "_templates": { "ShopDiamandsTab": "Diamonds" } } } ] },
        { "name": "Diamonds", "View": { "_takesBackKey": false } }, { "name": "Settings", "View": {} } ])",
              "more.json");
    Show(
        R"({ "ViewStack": { "_type": "ScreenStack", "_templates": { "ShopScreen": "Shop", "SettingsScreen": "Settings" } } })");
    ViewStack& screens = _context.Get<ViewService>().GetStack(ViewStackType::ScreenStack);
    auto& navigation = _context.Get<NavigationService>();
    navigation.OpenSettings();
    // With a need the shop opens over the settings, so the first press leads back to them and the
    // second closes them.
    navigation.OpenShopWithDiamondTab({"need", [] { return 70; }});
    EXPECT_EQ(screens.GetActiveViewType(), ViewType::ShopScreen);
    EXPECT_TRUE(_context.Get<ShopNeed>().Missing);
    PressBack();
    EXPECT_EQ(screens.GetActiveViewType(), ViewType::SettingsScreen);
    PressBack();
    EXPECT_TRUE(screens.IsEmpty());

    navigation.OpenSettings();
    navigation.OpenShopWithDiamondTab({"need", [] { return 70; }});
    // Opened without a need, the shop clears the earlier one and drops the settings beneath it, so
    // a single press now empties the stack.
    navigation.OpenShop();
    EXPECT_FALSE(_context.Get<ShopNeed>().Missing);
    PressBack();
    EXPECT_TRUE(screens.IsEmpty()) << "the menu's entry replaces all screens";
}
