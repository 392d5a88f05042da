/*
 * Tests three development tools on small scenes described in JSON: a terminal, a switch for the
 * verbose log and keys that control a timeline. The fixture registers the tools with the design,
 * then each test shows or makes an object, feeds it keys or calls, and lets passes go by before it
 * looks at the result. Key presses and releases get separate passes, since the tools react to one
 * or the other.
 */
#include "devtools/features/terminal.hpp"
#include "devtools/features/setup.hpp"

#include "devtools/features/view_tests.hpp"
#include "engine/core/verbose.hpp"
#include "engine/design/design.hpp"
#include "engine/hand_fixture.hpp"

void devtools::features::Register(engine::Design& design);

namespace {

class FeatureTools : public HandTest {
protected:
    FeatureTools() { devtools::features::Register(_design); }

    void StrikeF1() {
        // A pass follows both the press and the release, so the tools can see the two states one
        // after the other.
        for (const bool isDown : {true, false}) {
            _input.SetKey(engine::Key::F1, isDown);
            Pass();
        }
    }
};

TEST_F(FeatureTools, TheTerminalFollowsItsKeyAndRepeatsWhatItIsTold) {
    // The names with # refer to objects of this scene, so the fields of the terminal and the
    // children further down have to agree.
    Show(R"({ "name": "Console", "Rect": {},
        "Terminal": { "text": "#Lines", "input": "#Command", "canvas": "#Board", "_scroll": "#Log" }, "children": [
            { "name": "Board", "Rect": {}, "children": [
                { "name": "Log", "Rect": {}, "ScrollView": { "Content": "#Lines" }, "children": [ { "name": "Lines", "Rect": {}, "Label": { "Style": "plain" } } ] },
                { "name": "Command", "Rect": {}, "TextInput": { "Line": "#Typed" }, "children": [ { "name": "Typed", "Rect": {}, "Label": { "Style": "plain" } } ] }
            ] } ] })");
    EXPECT_TRUE(Find("Board").IsActive());
    StrikeF1();
    EXPECT_FALSE(Find("Board").IsActive());
    // The board stays hidden through five passes with the key held, and appears with the release.
    // A terminal that reacted to the press would fail here.
    _input.SetKey(engine::Key::F1, true);
    Pass(5);
    EXPECT_FALSE(Find("Board").IsActive()) << "only the release counts";
    _input.SetKey(engine::Key::F1, false);
    Pass();
    EXPECT_TRUE(Find("Board").IsActive());

    // One command comes directly and one through the input field. Both are just repeated in the
    // log, each after a line break and "> ", so the expected text begins with a line break.
    Get<Terminal>("Console").Execute("quit");
    Get<engine::TextInput>("Command").SetText("help");
    Get<Terminal>("Console").ExecuteInput();
    EXPECT_EQ(Get<engine::Label>("Lines").Text, "\n> quit\n> help");
}

TEST_F(FeatureTools, TheLogFollowsTheKindOfBuild) {
    const struct {
        bool HasCheats;
        const char* Fields;
        bool IsVerbose;
    } cases[] = {{true, "{}", true},
                 {false, "{}", false},
                 {true, R"({ "_logInCheatBuild": false })", false},
                 {false, R"({ "_logInNonCheatBuild": true })", true}};
    int number = 0;
    for (const auto& [hasCheats, fields, isVerbose] : cases) {
        // Every case adds its own design, so each needs a name of its own.
        const std::string name = "Logger" + std::to_string(++number);
        _design.Add(R"({ "name": ")" + name + R"(", "LoggerController": )" + fields + " }", name);
        // Starts from the opposite of the expected value, so that the case passes only if the
        // controller sets it.
        engine::SetVerbose(!isVerbose);
        _world.Make(name, _world.Root(), [cheats = hasCheats](engine::Container& context) {
            context.Instance(ApplicationSettings{.CheatsEnabled = cheats});
        });
        Pass();
        EXPECT_EQ(engine::IsVerbose(), isVerbose) << fields;
    }
    // The setting is global and would otherwise reach the tests that follow.
    engine::SetVerbose(false);
}

TEST_F(FeatureTools, KeysPlayPauseAndRewindATimeline) {
    _design.Add(R"({ "name": "Turn", "Clip": { "Tracks": { "turn": [[0, [0, 0, 0]], [9, [0, 0, 90]]] } } })", "clip");
    Show(R"({ "name": "Cog", "Rect": {}, "Timeline": { "Clip": "Turn" }, "TimeLineKeyboardInputStarter": {} })");
    // Reports the state after both press and release, so one strike stands for one complete key
    // stroke.
    const auto strike = [&](engine::Key key) {
        for (const bool isDown : {true, false}) {
            _input.SetKey(key, isDown);
            Pass();
        }
        return Get<engine::Timeline>("Cog").State();
    };
    using enum engine::Timeline::Stage;
    EXPECT_EQ(strike(engine::Key::Plus), Playing);
    // The same key plays and pauses. The time above zero shows that the timeline ran in between,
    // which gives the rewind below something to do.
    EXPECT_EQ(strike(engine::Key::Plus), Paused);
    EXPECT_GT(Get<engine::Timeline>("Cog").Seconds(), 0);
    EXPECT_EQ(strike(engine::Key::Minus), Paused);
    EXPECT_EQ(Get<engine::Timeline>("Cog").Seconds(), 0);
    EXPECT_EQ(strike(engine::Key::Plus), Playing);
}

}
