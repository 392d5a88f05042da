/*
 * Runs scripts of driver commands against a small canvas and checks both the answers and what
 * reaches the world. The fixture is also the driver's host: Say hands a script to a new Driver,
 * and each call of Frame passes one frame and notes where the left button went down. The world
 * outlives a single Say, so a script that ends the game leaves it ended for the next one.
 */
#include "engine/driver/driver.hpp"

#include <sstream>

#include "engine/core/input.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"
#include "interface_fixture.hpp"

using namespace engine;

class Drivers : public InterfaceTest, public Driver::Host {
protected:
    // Rects are in canvas units, two to a pixel, counted down from the top. Buried spans 400 to
    // 500 and lies under Cover, which comes later and spans 380 to 580. The label in Buy catches
    // no pointer, so a tap in the middle goes through to the button.
    Drivers() {
        _world.Root().Context().Single<PictureDecoder>();
        Show(R"({ "name": "Row", "Rect": [0, 0, 200, 100], "Patch": {} },
                { "name": "Row", "Rect": [0, 200, 200, 100], "Patch": {}, "children": [
                    { "name": "Price", "Label": { "Text": "12 coins", "CatchesPointer": false } } ] },
                { "name": "Buy", "Rect": [0, 700, 200, 100], "Button": {}, "children": [
                    { "name": "Costs", "Label": { "Text": "5", "CatchesPointer": false } } ] },
                { "name": "Grey", "Rect": [0, 900, 200, 100], "Button": { "_isInteractable": false } },
                { "name": "Buried", "Rect": [0, 400, 200, 100], "Patch": {}, "Button": {} },
                { "name": "Cover", "Rect": [0, 380, 400, 200], "Patch": {} },
                { "name": "Faded", "CanvasGroup": { "Alpha": 0, "CatchesPointer": false }, "children": [
                    { "name": "Secret", "Label": { "Text": "unseen", "CatchesPointer": false } } ] })");
    }

    void Frame() override {
        Pass();
        if (const Input& input = _world.Root().Context().Get<Input>(); input.WasPressed(MouseButton::Left))
            _presses.push_back(input.Mouse());
    }
    void Shot(const std::string&) override {}
    void StartFilm(const std::string&, int) override {}
    void EndFilm() override {}
    void Resize(glm::ivec2) override {}
    void MoveClock(double) override {}

    std::string Say(const std::string& script) {
        std::istringstream lines(script);
        std::ostringstream answers;
        _isFine = Driver(_world, *this).Run(lines, answers);
        return answers.str();
    }

    bool _isFine = false;
    std::vector<glm::vec2> _presses;
};

TEST_F(Drivers, TapWhereAPlayerWould) {
    // Blank lines and comments get no answer, so seven lines give five.
    EXPECT_EQ(Say("tap Row\n\n# the second one\ntap Row[1]\ntap 7,10\ntext Row/Price\nuntil Price text=\"12 coins\""),
              "ok\nok\nok\n12 coins\nok\n");
    EXPECT_TRUE(_isFine);
    // Scripts count pixels from the top, Input from the bottom of a window 960 high. The middle of
    // the first Row is 50 units or 25 pixels down, hence 935, and the 10 in the last tap becomes
    // 950.
    EXPECT_THAT(_presses, testing::ElementsAre(glm::vec2(50, 935), glm::vec2(50, 835), glm::vec2(7, 950)));
}

TEST_F(Drivers, TapANamedButtonAsCalmlyAsItAsksForAndAPixelAtOnce) {
    Button& buy = Get<Button>("Buy");
    int taps = 0;
    buy.IgnoresEarlyTaps = true;
    buy.OnTap.Add([&] { ++taps; });
    // This is the middle of Buy, as 750 units are 375 pixels. The place is right, so only the
    // moment of the tap can keep it from counting.
    Say("tap 50,375");
    EXPECT_EQ(taps, 0);
    Say("tap Buy");
    EXPECT_EQ(taps, 1);
}

TEST_F(Drivers, ScrollToWhatLiesBeyondTheEdgesOfAList) {
    std::string rows;
    for (int row = 0; row < 40; ++row)
        rows += (row ? ", " : "") + std::string(R"({ "name": "Line)") + std::to_string(row) + R"(", "Rect": [0, )" +
                std::to_string(row * 100) + R"(, 200, 100], "Button": {} })";
    Show(
        R"({ "name": "List", "Rect": [300, 0, 200, 150], "Patch": {}, "ScrollView": { "Content": "#Lines" }, "children": [
                { "name": "Lines", "Rect": { "top": 0, "height": 4000 }, "children": [)" +
        rows + "] } ] }");
    // Line39 begins 3900 units down in a view 150 high, Line7 then needs the way back, and
    // scrolling to a line already in view must succeed too.
    EXPECT_EQ(Say("scroll Line39\ntap Line39\nscroll Line7\ntap Line7\nscroll Line7"), "ok\nok\nok\nok\nok\n");
    EXPECT_THAT(Say("scroll Buy"), testing::HasSubstr("Buy is in no list that scrolls"));
}

// Grey is not interactable and Buried is covered, which leaves Buy.
TEST_F(Drivers, ListWhatATapReaches) { EXPECT_EQ(Say("targets"), "[50,375 Canvas/Buy \"5\"]\n"); }

TEST_F(Drivers, TellWhatTheyFoundInsteadAndGoOn) {
    const std::pair<const char*, const char*> cases[] = {{"tap Buried", "a tap there goes to Canvas/Cover"},
                                                         {"tap Covr", "is it Cover?"},
                                                         {"until Faded shown 1", "faded out"},
                                                         {"until Cover gone 1", "still shown"},
                                                         {"until Price text~13 1", "it says \"12 coins\""},
                                                         {"until Faded text~unseen 1", "not shown"},
                                                         {"tap 9999,9999", "outside the window"},
                                                         {"resize 0x0", "540x960"},
                                                         {"drag Row 5", "a number is missing"},
                                                         {"tpa Row", "there is no command tpa"}};
    for (const auto& [command, answer] : cases) {
        // The wait must still be answered with ok after the failed command, though the run as a
        // whole counts as failed.
        EXPECT_THAT(Say(command + std::string("\nwait 0")),
                    testing::AllOf(testing::HasSubstr(answer), testing::EndsWith("\nok\n")));
        EXPECT_FALSE(_isFine);
    }
    EXPECT_TRUE(_presses.empty());
}

TEST_F(Drivers, FailWhenTheGameEndsBeforeTheScript) {
    // A quit ends the run well, and the wait behind it gets no answer. A later script fails at its
    // first command and does not try the second.
    EXPECT_EQ(Say("tree Canvas/Row[1] 0\nquit\nwait 1"), "Row { ... }\nok\n");
    EXPECT_TRUE(_isFine);
    EXPECT_EQ(Say("# a comment\nwait 1\nwait 2"), "failed: wait 1: the game has ended\n");
    EXPECT_FALSE(_isFine);
}
