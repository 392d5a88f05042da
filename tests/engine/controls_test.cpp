/*
 * Drives buttons, tabs, sliders, bars, drop-downs and popups with a simulated finger and compares
 * what they tell and where they stand. A test shows nodes from JSON, has events noted in the
 * journal, then taps or drags and lets frames go by with Pass. Effects that take time appear only
 * after enough frames, so the numbers given to Pass are part of what is checked. Reading the
 * journal empties it, which lets several steps follow each other in one test.
 */
#include "engine/ui/bars.hpp"
#include "engine/ui/drop_down.hpp"
#include "engine/ui/show_hide.hpp"
#include "hand_fixture.hpp"

using namespace engine;
using testing::ElementsAre;
using testing::FloatNear;

// The button is 800 wide and its Reach 840, so it takes taps up to 420 from its middle.
class Buttons : public HandTest {
protected:
    Buttons() {
        Show(R"({ "name": "Popup", "CanvasGroup": {}, "children": [
            { "name": "Buy", "Rect": [100, 100, 800, 200], "Button": { "Contents": "#Face", "Reach": 840 },
              "children": [ { "name": "Face" } ] },
            { "name": "Beneath", "Rect": [100, 400, 800, 1400], "Patch": {} } ] })");
        Note(buy().OnClick, "click");
        Note(buy().OnRefused, "refused");
    }
    Button& buy() { return Get<Button>("Buy"); }
};

TEST_F(Buttons, AnswerAtOnceAndClickAfterTheirDipAlsoWhileTheGameStandsStill) {
    Note(buy().OnPress, "press");
    Note(buy().OnTap, "tap");
    // Stops the game's time. What follows shows that a button moves by another clock.
    _world.Clock().Scale = 0;
    Press("Buy");
    EXPECT_EQ(_journal.Read(), "press");
    EXPECT_LT(Find("Face").Motion().Position.y, 0);
    Pass(5);
    EXPECT_FLOAT_EQ(Find("Buy").Motion().Scale.x, 0.96f);

    Lift();
    // The tap is told first, and the click has to wait until the button has come up again, two
    // frames after this.
    Pass(6);
    EXPECT_EQ(_journal.Read(), "tap");
    Pass(2);
    EXPECT_EQ(_journal.Read(), "click");
    EXPECT_EQ(Find("Buy").Motion(), Placement());
    EXPECT_EQ(Find("Face").Motion(), Placement());
}

TEST_F(Buttons, QuickTapsEachCountOnceUntilOneOfThemEndsTheOffer) {
    // A tap during the dip of the one before is kept, not swallowed.
    for (int i = 0; i < 3; ++i) Tap("Buy");
    Pass(30);
    EXPECT_EQ(_journal.Read(), "click click click");

    // The first click switches the button off while the second tap is still waiting. That tap is
    // then dropped without a click and without a refusal.
    buy().OnClick.Add([&] { buy().SetInteractable(false); });
    Tap("Buy");
    Tap("Buy");
    Pass(30);
    EXPECT_EQ(_journal.Read(), "click");
}

TEST_F(Buttons, TakeATapAtTheEdgeOfTheirReachThoughTheyShrinkAwayUnderIt) {
    // The reach ends at 420. Pressed, the button shrinks to 0.96, and a reach that shrank with it
    // would end at 403 and lose the finger at 418 before it lifts.
    for (const auto& [fromMiddle, told] : {std::pair(418.f, "click"), {424, ""}}) {
        Press("Buy", {fromMiddle, 0});
        Pass(10);
        Lift();
        Pass(30);
        EXPECT_EQ(_journal.Read(), told);
    }
}

TEST_F(Buttons, ClickThoughTheWindowChangesItsSizeRightAfterTheTap) {
    Tap("Buy");
    // Comes between the tap and its click, which must survive the new layout.
    _screen.Size *= 2;
    _screen.OnResized();
    Pass(30);
    EXPECT_EQ(_journal.Read(), "click");
}

TEST_F(Buttons, RefuseVisiblyWhenNotInteractableAndSilentlyWithinAGroupThatIsNot) {
    buy().SetInteractable(false);
    Tap("Buy");
    Pass();
    // Buy has no CanvasGroup in its data; one is there once the button has turned grey.
    EXPECT_TRUE(Get<CanvasGroup>("Buy").IsGrey);
    // A place off the middle means that the button is shaking, and it has to be back exactly when
    // that is over.
    EXPECT_NE(Find("Buy").Motion().Position.x, 0);
    Pass(30);
    EXPECT_EQ(Find("Buy").Motion(), Placement());
    EXPECT_EQ(_journal.Read(), "refused");

    buy().SetInteractable(true);
    // Now the group around the button refuses. The button neither turns grey nor tells of a
    // refusal.
    Get<CanvasGroup>("Popup").IsInteractable = false;
    Tap("Buy");
    Pass(30);
    EXPECT_FALSE(Get<CanvasGroup>("Buy").IsGrey);
    EXPECT_EQ(_journal.Read(), "");
}

TEST_F(Buttons, AreGreyWhileBlockedAndShakeWhenTapped) {
    // Being blocked looks like not being interactable, grey and shaking, but OnRefused stays
    // silent.
    buy().SetBlocked(true);
    EXPECT_TRUE(Get<CanvasGroup>("Buy").IsGrey);
    Tap("Buy");
    Pass();
    EXPECT_NE(Find("Buy").Motion().Position.x, 0);
    Pass(30);
    EXPECT_EQ(Find("Buy").Motion(), Placement());
    EXPECT_EQ(_journal.Read(), "");

    buy().SetBlocked(false);
    EXPECT_FALSE(Get<CanvasGroup>("Buy").IsGrey);
}

TEST_F(Buttons, DoNotStayDownWhenTheyAreSwitchedOffUnderTheFinger) {
    Press("Buy");
    // The finger is lifted when the button can no longer hear it, so switching off has to undo the
    // dip of button and face.
    Find("Popup").SetActive(false);
    Lift();
    Pass(30);
    EXPECT_EQ(Find("Buy").Motion(), Placement());
    EXPECT_EQ(Find("Face").Motion(), Placement());
}

// A button that costs something, on a popup of its own.
class CostlyButtons : public Buttons {
protected:
    CostlyButtons() {
        buy().IgnoresEarlyTaps = true;
        // Lets the rest after the first appearance pass, so that a test starts with a button that
        // takes taps.
        Pass(60);
    }
    // The frames in between matter: switched off and on within one frame, a button does not count
    // as new.
    void hideAndShow() {
        Find("Popup").SetActive(false);
        Pass(30);
        Find("Popup").SetActive(true);
    }
};

TEST_F(CostlyButtons, RestUntilTapsByHabitHaveStoppedButNeverForLong) {
    // A tap counts after about one second of calm, and an early tap starts that second again: 0.4
    // and then 1.4 clicks, while gaps of 0.81 never do. The last case shows the limit, for at 3.05
    // seconds a tap is taken although the one before was only 0.55 earlier.
    const struct {
        const char* Habit;
        std::vector<double> Taps;  // seconds after the button has appeared
        const char* Told;
    } cases[] = {{"a calm tap", {1}, "click"},
                 {"the next of quick taps", {0.4}, ""},
                 {"the next of slow taps", {0.95}, ""},
                 {"quick taps", {0.2, 0.4, 0.6, 0.8, 1, 1.2, 1.4, 1.6, 1.8}, ""},
                 {"a calm tap after an early one", {0.4, 1.4}, "click"},
                 {"steady taps", {0.6, 1.41, 2.22}, ""},
                 {"taps that never stop", {0.5, 1, 1.5, 2, 2.5, 3.05}, "click"}};
    for (const auto& [habit, taps, told] : cases) {
        SCOPED_TRACE(habit);
        hideAndShow();
        // Real time, as the taps are given in seconds since the button came back. The 0.001 in the
        // loop below keeps a rounding error from costing another frame.
        const double start = _world.Clock().Real;
        for (const double tap : taps) {
            while (_world.Clock().Real < start + tap - 0.001) Pass();
            Tap("Buy");
        }
        Pass(30);
        EXPECT_EQ(_journal.Read(), told);
    }
}

TEST_F(CostlyButtons, RestAfterAllThatMakesThemNewToThePlayerAndAfterNothingElse) {
    // Leaves five frames between off and on, enough for the change to count as a new appearance.
    const auto whileOff = [&](const std::function<void(bool)>& turn) {
        turn(false);
        Pass(5);
        turn(true);
    };
    const struct {
        const char* Change;
        std::function<void()> Do;
        bool Rests;
    } cases[] = {{"switched on", [&] { whileOff([&](bool isOn) { Find("Popup").SetActive(isOn); }); }, true},
                 {"faded in", [&] { whileOff([&](bool isOn) { Get<CanvasGroup>("Popup").Alpha = isOn; }); }, true},
                 {"got a price", [&] { whileOff([&](bool isOn) { buy().SetInteractable(isOn); }); }, true},
                 {"sells something else", [&] { buy().AppearAnew(); }, true},
                 {"a slow machine skips time",
                  [&] {
                      hideAndShow();
                      Pass();
                      // Time that is skipped in one leap does not count as waiting. The tap is
                      // still early, though five seconds lie behind it by the clock.
                      _world.Clock().Real += 5;
                  },
                  true},
                 {"unblocked by a lesson", [&] { whileOff([&](bool isOn) { buy().SetBlocked(!isOn); }); }, false},
                 {"rebuilt by a layout",
                  [&] {
                      // No frame passes in between, so the player has not seen the button go.
                      Find("Popup").SetActive(false);
                      Find("Popup").SetActive(true);
                  },
                  false},
                 {"the screen turned",
                  [&] {
                      std::swap(_screen.Size.x, _screen.Size.y);
                      _screen.OnResized();
                  },
                  false}};
    for (const auto& [change, makeIt, rests] : cases) {
        SCOPED_TRACE(change);
        makeIt();
        Tap("Buy");
        Pass(30);
        EXPECT_EQ(_journal.Read(), rests ? "" : "click");
        // Lets the rest end, also one that an early tap has prolonged, before the next change is
        // tried.
        Pass(120);
    }
}

TEST_F(CostlyButtons, ShakeAtAnEarlyTapAlsoIfItEndsLater) {
    hideAndShow();
    Pass(40);
    // Pressed within the first second and lifted long after it. The moment of the press decides.
    Press("Buy");
    Pass(120);
    Lift();
    Pass();
    EXPECT_NE(Find("Buy").Motion().Position.x, 0);
    EXPECT_FALSE(Find("Buy").Get<CanvasGroup>()) << "it does not turn grey";
    Pass(30);
    EXPECT_EQ(_journal.Read(), "");
}

TEST_F(CostlyButtons, TakeOneOfTwoQuickTapsIfItGivesThemAnotherEffect) {
    // The click itself makes the button new, so the second quick tap falls into the rest that
    // follows and is lost.
    buy().OnClick.Add({&buy(), &Button::AppearAnew});
    Tap("Buy");
    Tap("Buy");
    Pass(30);
    EXPECT_EQ(_journal.Read(), "click");
}

using Controls = HandTest;

TEST_F(Controls, OneTabOfAGroupIsCheckedWhoeverChooses) {
    Show(R"({ "name": "Tabs", "ToggleGroup": {}, "children": [
        { "name": "A", "Rect": [0, 0, 200, 100], "Toggle": { "_isChecked": true, "WhenChecked": "#PageA" } },
        { "name": "B", "Rect": [200, 0, 200, 100], "Toggle": { "WhenChecked": "#PageB" } } ] },
        { "name": "PageA" }, { "name": "PageB" })");
    Note(Get<Toggle>("A").OnChanged, "a=");
    Note(Get<Toggle>("B").OnChanged, "b=");
    Note(Get<ToggleGroup>("Tabs").OnChosen, "tab");
    // An unchecked toggle switches its page off from the start, without a tap.
    EXPECT_FALSE(Find("PageB").IsActive());

    Tap("B");
    // Tapping the chosen tab again neither unchecks it nor tells anything.
    Tap("B");
    EXPECT_EQ(_journal.Read(), "a=false b=true tab1");
    EXPECT_FALSE(Find("PageA").IsActive());
    EXPECT_TRUE(Find("PageB").IsActive());

    Get<Toggle>("A").SetChecked(true);
    // Moves the choice back to B without a word, so the journal ends with "tab0" although Chosen()
    // is 1.
    Get<Toggle>("B").SetCheckedSilently(true);
    EXPECT_EQ(_journal.Read(), "b=false a=true tab0");
    EXPECT_EQ(Get<ToggleGroup>("Tabs").Chosen(), 1);
}

TEST_F(Controls, TheKnobOfASwitchStandsRightAtFirstAndRunsLater) {
    AddDesign(R"([ { "name": "On", "Clip": { "Tracks": { "#Knob.position": [[0.15, [90, 0]]] } } },
                     { "name": "Off", "Clip": { "Tracks": { "#Knob.position": [[0.15, [0, 0]]] } } } ])",
              "clips");
    Show(R"({ "name": "Music", "Toggle": { "_isChecked": true, "Checking": "On", "Unchecking": "Off" },
              "children": [ { "name": "Knob" } ] })");
    // At first the end of the clip is taken at once, without the 0.15 seconds of movement.
    EXPECT_EQ(Find("Knob").Motion().Position.x, 90);
    Tap("Music");
    Pass(4);
    // Still on its way from 90 to 0. The ten frames after this are more than the clip has left.
    EXPECT_NEAR(Find("Knob").Motion().Position.x, 45, 15);
    Pass(10);
    EXPECT_EQ(Find("Knob").Motion().Position.x, 0);
}

TEST_F(Controls, ASliderFollowsTheFingerAndKeepsBetweenItsEnds) {
    Show(
        R"({ "name": "Slider", "Rect": [0, 0, 1000, 100], "Slider": { "_min": 10, "_max": 20, "IsWhole": true, "Knob": "#Knob" },
              "children": [ { "name": "Knob", "Rect": { "width": 100 } } ] })");
    Slider& slider = Get<Slider>("Slider");
    Note(slider.OnChanged, "");
    // 210 right of the middle is 710 of 1000, so the value is 10 + 0.71 * 10 = 17.1, made whole as
    // 17. The knob's middle then stands at 700 and its left edge at 650.
    Tap("Slider", {210, 0});
    EXPECT_THAT(Frame("Knob"), ElementsAre(FloatNear(650, 0.1), 0, 100, 100));
    // Straight up or down changes nothing, so no value is written for this.
    Drag("Slider", {0, -200});
    Press("Slider");
    // Runs far beyond the left end and stops at 10.
    Slide({-900, 0});
    Lift();
    // Values from code are held to the range too: 99 becomes 20, the new range pulls that down to
    // 5, and NAN gives the lower end, 0.
    slider.SetValue(99);
    slider.SetRange(0, 5);
    slider.SetValue(NAN);
    EXPECT_EQ(_journal.Read(), "17 10 20 5 0");
}

TEST_F(Controls, ABarRunsToItsValueAndRoundTheEndForANewLevel) {
    Show(R"({ "name": "Bar", "active": false, "Image": {}, "Bar": {} })");
    Bar& bar = Get<Bar>("Bar");
    // A reference, so that it shows the present fill after each Pass.
    const float& fill = Get<Image>("Bar").Fill;
    bar.SetValue(0.5f);
    EXPECT_EQ(fill, 0.5f) << "nobody has seen it yet";
    Find("Bar").SetActive(true);
    Pass();

    bar.SetValue(0.8f);
    Pass(6);
    EXPECT_NEAR(fill, 0.65f, 0.1f);
    // The way to 0.4 leads up to 1 and then on from 0, not straight down from where the bar is.
    bar.WrapTo(0.4f);
    Pass(16);
    EXPECT_GT(fill, 0.95f);
    Pass(4);
    EXPECT_LT(fill, 0.2f);
    Pass(20);
    EXPECT_EQ(fill, 0.4f);
}

TEST_F(Controls, ADropDownOpensWhereThereIsRoomAndClosesWithAChoiceOrATapBesideIt) {
    // The list's height of 700 is only what the template says. Opened with three rows of 100 it is
    // 300 high.
    AddDesign(R"([ { "name": "List", "Rect": { "height": 700 }, "children": [
                         { "name": "Rows", "Rect": { "top": 0, "height": 0 }, "VerticalGroup": {}, "ContentSize": {} } ] },
                     { "name": "Row", "Rect": { "height": 100 }, "Toggle": {}, "Label": { "Style": "plain" } } ])",
              "list");
    Show(
        R"({ "name": "Mask", "Rect": [100, 1700, 400, 100], "Mask": {}, "children": [ { "name": "Fruit", "Label": { "Style": "plain" },
              "DropDown": { "List": "List", "Row": "Row", "_options": ["Apple", "Pear", "Plum"] } } ] })");
    Note(Get<DropDown>("Fruit").OnChanged, "");
    Tap("Fruit");
    // There is no room beneath, so the list lies above: it ends at 1392 + 300 = 1692, 8 short of
    // the field's top at 1700.
    EXPECT_THAT(Frame("List(Clone)"), ElementsAre(100, 1392, 400, 300));
    // Anchored positions count upwards and frames downwards, so this lifts the field to 1500. Its
    // lower edge is at 1600, and the open list moves to 8 beneath it.
    RectOf("Mask").SetAnchoredPosition(RectOf("Mask").AnchoredPosition() + glm::vec2(0, 200));
    Pass(2);
    EXPECT_THAT(Frame("List(Clone)"), ElementsAre(100, 1608, 400, 300));
    // The rows bear the names of their options.
    Tap("Plum");
    EXPECT_EQ(Get<Label>("Fruit").Text, "Plum");

    Tap("Fruit");
    EXPECT_TRUE(Get<Toggle>("Plum").IsChecked());
    // A tap beside the list closes it without a choice, so the journal holds the one change to 2.
    Tap("Canvas");
    EXPECT_FALSE(_world.Root().Find("Plum"));
    EXPECT_EQ(_journal.Read(), "2");
}

class Showing : public HandTest {
protected:
    Showing() {
        AddDesign(R"([
            { "name": "In", "Clip": { "Tracks": { "opacity": [[0, 0], [0.5, 1]] } } },
            { "name": "Out", "Clip": { "Tracks": { "opacity": [[0, 1], [0.5, 0]], "scale": [[0.5, 0.9]] } } } ])",
                  "clips");
        Show(R"({ "name": "Popup", "ShowHide": { "In": "In", "Out": "Out", "IsHiddenAtFirst": true },
                  "children": [ { "name": "Ok", "Button": {} } ] })");
        Note(popup().OnShowing, "showing");
        Note(popup().OnShown, "shown");
        Note(popup().OnHiding, "hiding");
        Note(popup().OnHidden, "hidden");
    }
    ShowHide& popup() { return Get<ShowHide>("Popup"); }
};

TEST_F(Showing, EveryOrderOfWishesEndsAsTheLastOneSays) {
    // Small letters run the clip and capitals do it at once.
    const std::map<char, void (ShowHide::*)()> wishes{
        {'s', &ShowHide::Show}, {'h', &ShowHide::Hide}, {'S', &ShowHide::ShowAtOnce}, {'H', &ShowHide::HideAtOnce}};
    // A wish that is already being met tells nothing. One that is turned round before its end
    // leaves out the closing word, so "sh" has no "shown".
    const std::pair<std::string, const char*> cases[] = {{"hH", ""},
                                                         {"ss", "showing shown"},
                                                         {"sSS", "showing shown"},
                                                         {"sh", "showing hiding hidden"},
                                                         {"Shh", "showing shown hiding hidden"},
                                                         {"ShH", "showing shown hiding hidden"},
                                                         {"Shs", "showing shown hiding showing shown"},
                                                         {"ShS", "showing shown hiding showing shown"},
                                                         {"SHs", "showing shown hiding hidden showing shown"}};
    for (const auto& [order, told] : cases) {
        SCOPED_TRACE(order);
        for (const char wish : order) {
            (popup().*wishes.at(wish))();
            // Far shorter than the clips of half a second, so the next wish comes while the last
            // is still running.
            Pass(5);
        }
        Pass(40);
        const bool isVisible = std::tolower(order.back()) == 's';
        EXPECT_EQ(_journal.Read(), told);
        EXPECT_EQ(popup().IsVisible(), isVisible);
        EXPECT_EQ(Find("Ok").IsActive(), isVisible);
        EXPECT_EQ(popup().Alpha, isVisible);
        // Asked of a visible popup only, because Out leaves the scale at 0.9.
        EXPECT_TRUE(!isVisible || Find("Popup").Motion() == Placement());
        // Hides the popup and drops what that tells, so that each case starts alike.
        popup().HideAtOnce();
        _journal.Read();
    }
}

TEST_F(Showing, ASheetThatWasNeverShownIsOutOfSightToo) {
    AddDesign(R"([ { "name": "Lowering", "Clip": { "Tracks": { "#Slide.shift": [[0.5, [0, -1]]] } } } ])", "sheet");
    Show(R"({ "name": "Sheet", "ShowHide": { "Out": "Lowering", "IsHiddenAtFirst": true, "StaysActive": true },
              "children": [ { "name": "Slide", "Rect": { "bottom": 0, "height": 200 } } ] })");
    // A shift of 1 is the node's own height, so -1 moves Slide down by 200. Being hidden at first
    // takes the end of the Out clip without playing it.
    EXPECT_EQ(Find("Slide").Motion().Position.y, -200);
    Get<ShowHide>("Sheet").Show();
    // With no In clip, Show() has to undo the lowering at once.
    EXPECT_EQ(Find("Slide").Motion(), Placement());
    EXPECT_EQ(Get<ShowHide>("Sheet").Alpha, 1);
}

TEST_F(Showing, TurningRoundMakesNoJump) {
    popup().Show();
    // Half of the In clip, so the opacity is about 0.5. Out starts at 1 in its own keys, and
    // hiding must join it where the opacity is the same.
    Pass(15);
    popup().Hide();
    Pass();
    EXPECT_NEAR(popup().Alpha, 0.5f, 0.05f);
}

TEST_F(Showing, WhatHidesTakesNoTapsNotEvenOneThatIsUnderWay) {
    popup().ShowAtOnce();
    // Added before the note, so "hiding" is written ahead of "ok". The clicks of the other taps
    // are dropped, as the popup is hiding by then.
    Get<Button>("Ok").OnClick.Add({&popup(), &ShowHide::Hide});
    Note(Get<Button>("Ok").OnClick, "ok");
    for (int i = 0; i < 8; ++i) Tap("Ok");
    Pass(40);
    EXPECT_EQ(_journal.Read(), "showing shown hiding ok hidden");
}
