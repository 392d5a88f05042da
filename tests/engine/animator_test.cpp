/*
 * Plays small clips on a lantern and its flame and checks light, scale and a written trail as the
 * world steps. JSON templates given to the Design become nodes through World::Make, and an
 * animator acts on its parameters and triggers when Step is called, so tests set first and step
 * afterwards. Lantern writes down the calls that clips make, Diary the states entered and left.
 * Both write to one static journal whose Read() hands out what came since the last reading, so a
 * test reads it once to drop what it does not compare.
 */
#include "engine/motion/animator.hpp"

#include <gmock/gmock.h>

#include "engine/core/application.hpp"
#include "engine/design/register.hpp"
#include "engine/motion/timeline.hpp"
#include "engine/setup.hpp"
#include "journal.hpp"

using namespace engine;

static Journal journal;

class Lantern : public Component {
public:
    // Tracks reach this as "light", the name that fill() gives to Design.Animated.
    float Light = 0;
    void Ring() { journal.Write("ring"); }
    // Clips call this by name, and the third value of the entry is the text: [0, "Say", "flares"]
    // writes "flares".
    void Say(std::string text) { journal.Write(text); }
    DESCRIBE(Lantern, (Light, Ring, Say))
};

class Diary : public StateBehaviour {
    void OnEntered(Animator& animator) override { journal.Write("+" + animator.State()); }
    // State() still names the old state here, which is why a change reads "-Dark +Flares".
    void OnLeft(Animator& animator) override { journal.Write("-" + animator.State()); }
    DESCRIBE(Diary, (), StateBehaviour)
};

class AnimatorTest : public testing::Test {
protected:
    // Runs after world has been built, so the templates arrive later than the world does, but
    // before the first make().
    AnimatorTest() { fill(design); }

    // Static and given its design, so that TellsMistakesInItsData can fill a fresh one for each
    // case.
    static void fill(Design& design) {
        engine::Register(design);
        design.Register<Lantern, Diary>();
        design.Animated.Add<Lantern>("light", &Lantern::Light);
        // A controller begins in the state listed first, here Dark. Flare's scale has a single key
        // at second 1, so it starts from the scale the node has at that moment. Under Next, "end"
        // waits for the clip to be over, a list is met by either of its conditions, and Any leads
        // to Flares from the present state, even if that is Flares itself.
        design.Add(R"([
            { "name": "Flare", "Clip": { "Tracks": { "#Flame.light": [[0, 0], [1, 8]], "scale": [[1, 2]] },
                                         "Calls": [[0, "Say", "flares"], [0.5, "Ring"]] } },
            { "name": "Flicker", "Clip": { "Loops": true, "Tracks": { "#Flame.light": [[0, 8], [1, 4], [2, 8]] },
                                           "Calls": [[1, "Say", "flick"]] } },
            { "name": "Spark", "Clip": { "Seconds": 0.5, "Tracks": { "#Flame.light": 1 } } },
            { "name": "Lamp", "Controller": {
                "Parameters": { "Lit": false, "Wind": 1, "Tap": "trigger" },
                "States": {
                    "Dark": { "Clip": { "Tracks": { "#Flame.light": 0, "scale": 1 } }, "Next": { "Flares": "Lit" } },
                    "Flares": { "Clip": "Flare", "Next": { "Burns": "end" } },
                    "Burns": { "Clip": "Flicker", "Speed": "Wind", "Next": { "Dark": ["!Lit", "Wind >= 5"] } },
                    "Any": { "Next": { "Flares": "Tap" } } } } },
            { "name": "Lantern", "Animator": { "Controller": "Lamp" }, "Lantern": {}, "Diary": {},
              "children": [ { "name": "Flame", "Lantern": {} } ] } ])",
                   "lamp.json");
    }
    // The template must have an Animator at its top node, since the result of Get is dereferenced
    // unchecked.
    Animator& make(const std::string& name) { return *world.Make(name, world.Root()).Get<Animator>(); }
    static float lightOf(Animator& animator) { return animator.Owner().Find("Flame")->Get<Lantern>()->Light; }

    // Declared before world, which takes it by reference and is therefore destroyed first.
    Design design;
    World world{design, [](Container& context) {
                    context.Single<Screen>();
                    engine::Bind(context);
                }};
};

TEST_F(AnimatorTest, GoesThroughItsStates) {
    EXPECT_EQ(design.Check(), Names());
    Animator& lamp = make("Lantern");
    EXPECT_EQ(journal.Read(), "+Dark");

    lamp.Set("Lit", true);
    // The step that enters Flares makes the call at 0 but does not move the clip yet. So the next
    // 0.5 seconds end at 0.5, with the light at 4 of 8 and the scale at 1.5.
    world.Step(0.25);
    EXPECT_EQ(journal.Read(), "-Dark +Flares flares");
    world.Step(0.5);
    EXPECT_EQ(lightOf(lamp), 4);
    EXPECT_EQ(lamp.Owner().Motion().Scale, glm::vec3(1.5f));
    EXPECT_EQ(journal.Read(), "ring");

    lamp.Trigger("Tap");  // starts the present state again
    // The old run first goes on from 0.5 to 0.75, where the scale is 1.75. The new run then sets
    // the light to 0 by its key at 0, but has no such key for the scale and takes it from where it
    // stands.
    world.Step(0.25);
    EXPECT_EQ(lightOf(lamp), 0);
    EXPECT_EQ(lamp.Owner().Motion().Scale, glm::vec3(1.75f));
    // A trigger is used up by the change it causes, unlike Lit, which stays true.
    EXPECT_FALSE(lamp.Get("Tap"));
    EXPECT_EQ(journal.Read(), "-Flares +Flares flares");

    lamp.Set("Wind", 2);
    world.Step(1);
    EXPECT_EQ(journal.Read(), "ring -Flares +Burns");
    // Flicker lasts 2 seconds and Wind is its speed, so at 2 it takes 1 second.
    EXPECT_EQ(lamp.StateSeconds(), 1);
    // At speed 2 this is 2.5 seconds of the clip, or 0.5 into its second round: the light is
    // halfway from 8 to 4. The call at 1 has been passed once.
    world.Step(1.25);
    EXPECT_EQ(lightOf(lamp), 6);
    EXPECT_EQ(journal.Read(), "flick");

    lamp.Set("Wind", 5);
    // Lit is still true, so "Wind >= 5" alone leads to Dark, whose clip puts the scale back to 1.
    world.Step(0);
    EXPECT_EQ(lamp.State(), "Dark");
    EXPECT_EQ(lamp.Owner().Motion(), Placement());
}

TEST_F(AnimatorTest, BeginsAnewWhenItIsSwitchedOn) {
    Animator& lamp = make("Lantern");
    lamp.Trigger("Tap");
    lamp.Owner().SetActive(false);
    world.Step(0);
    EXPECT_EQ(lamp.State(), "Dark");
    // Set while the node is off, and still there for the first step after it is switched on.
    lamp.Trigger("Tap");
    lamp.Owner().SetActive(true);
    // Drops what making and switching have written, so that the change below stands alone.
    journal.Read();
    world.Step(0);
    EXPECT_EQ(journal.Read(), "-Dark +Flares flares");
    // Quiet, because the trigger is spent and Flares has not ended.
    world.Step(0);
    EXPECT_EQ(journal.Read(), "");
}

// The flame's light goes from 0 to 8 within a second, and the scale from 1 to 2.
TEST_F(AnimatorTest, AClipThatIsLeftEndsAsItWouldHave) {
    // Flares is listed before Fades and so comes first. Fades has a track for the light but none
    // for the scale, which is what the two expectations after the change tell apart.
    design.Add(R"([ { "name": "Gate", "Controller": { "Parameters": { "Hurry": "trigger" }, "States": {
                        "Flares": { "Clip": "Flare", "Next": { "Fades": "Hurry" } },
                        "Fades": { "Clip": { "Tracks": { "#Flame.light": [[1, 0]] } } } } } },
                    { "name": "Beacon", "use": "Lantern", "Animator": { "Controller": "Gate" } } ])",
               "gate.json");
    Animator& hurried = make("Beacon");
    world.Step(0.25);
    hurried.Trigger("Hurry");
    journal.Read();
    world.Step(0);
    // The scale was at 1.25. No track of the next clip takes it over, so it jumps to the end that
    // Flare would have given it.
    EXPECT_EQ(hurried.Owner().Motion().Scale, glm::vec3(2));
    EXPECT_EQ(lightOf(hurried), 2);  // the next clip takes it from where it is
    world.Step(0.5);
    // Fades has its one key at second 1, so it runs from the 2 it found to 0 and is at 1 halfway.
    EXPECT_EQ(lightOf(hurried), 1);
    EXPECT_EQ(journal.Read(), "-Flares +Fades");

    Animator& switchedOff = make("Beacon");
    world.Step(0.25);
    switchedOff.Owner().SetActive(false);
    // With no next clip to take anything over, both tracks go to their ends, and without another
    // step.
    EXPECT_EQ(switchedOff.Owner().Motion().Scale, glm::vec3(2));
    EXPECT_EQ(lightOf(switchedOff), 8);
}

TEST_F(AnimatorTest, CanPlayOtherClipsThanItsController) {
    // Flare is replaced by Spark for this animator alone. The controller still asks for "Flare",
    // so the length and the light are Spark's: 0.5 seconds and 1.
    design.Add(R"({ "name": "Blinker", "use": "Lantern", "Animator": { "Clips": { "Flare": "Spark" } } })", "b.json");
    Animator& lamp = make("Blinker");
    EXPECT_EQ(lamp.ClipSeconds("Flare"), 0.5f);
    // A name without a clip gives 0 and no failure.
    EXPECT_EQ(lamp.ClipSeconds("Nothing"), 0);
    lamp.Set("Lit", true);
    world.Step(0);
    EXPECT_EQ(lightOf(lamp), 1);
}

TEST_F(AnimatorTest, LaysLayersOverEachOther) {
    // Both layers wait for the same trigger, so one Go takes Low and High to Up in the same step.
    design.Add(R"([ { "name": "Two", "Controller": { "Parameters": { "Go": "trigger" }, "Layers": {
                        "Low":  { "Rest": { "Next": { "Up": "Go" } }, "Up": { "Clip": { "Tracks": { "#Flame.light": 4 } } } },
                        "High": { "Rest": { "Next": { "Up": "Go" } },
                                  "Up": { "Clip": { "Tracks": { "#Flame.light": 8 }, "Calls": [[0, "Ring"]] } } } } } },
                    { "name": "Pair", "use": "Lantern", "Animator": { "Controller": "Two" } } ])",
               "two.json");
    // High is mixed over Low by its weight: 4 + (8 - 4) * 0.5 = 6. At weight 0 the light stays at
    // Low's 4 and High's calls are not made either.
    for (const auto& [weight, light, calls] : {std::tuple{1.f, 8, "ring"}, {0.5f, 6, "ring"}, {0.f, 4, ""}}) {
        Animator& lamp = make("Pair");
        lamp.SetWeight("High", weight);
        lamp.Trigger("Go");
        journal.Read();
        world.Step(0);
        EXPECT_EQ(lightOf(lamp), light);
        // Searches for "ring" instead of comparing the whole text, because Diary writes the states
        // as well.
        EXPECT_EQ(journal.Read().find("ring") != std::string::npos, *calls != 0);
    }
}

TEST_F(AnimatorTest, TellsMistakesInItsData) {
    // Each mistake is paired with a part of the message expected for it. The last clip names a
    // path below a node, so its case also needs a template whose animator plays it.
    const std::pair<const char*, const char*> cases[] = {
        {R"({ "name": "C", "Controller": { "States": { "A": { "Next": { "B": "end" } } } } })", "there is no state B"},
        {R"({ "name": "C", "Controller": { "Parameters": { "Lit": 0 }, "States": { "A": { "Next": { "A": "Lot" } } } } })",
         "there is no parameter Lot; is it Lit?"},
        {R"({ "name": "C", "Controller": { "States": { "A": { "Next": { "A": "B is 3" } } } } })", "a condition is"},
        {R"({ "name": "C", "Clip": { "Tracks": { "scale": [[1, 0], [0.5, 0]] } } })", "not in order"},
        {R"({ "name": "C", "Clip": { "Tracks": { "scale": [[1, 0, "Bouncy"]] } } })", "there is no value Bouncy"},
        {R"([{ "name": "K", "Clip": { "Tracks": { "#Flame.lihgt": 1 }, "Calls": [[0, "Rang"]] } },
             { "name": "C", "use": "Lantern", "Animator": { "Clips": { "Flare": "K" } } }])",
         "there is no property lihgt; is it light?"},
    };
    for (const auto& [data, mistake] : cases) {
        Design wrong;
        fill(wrong);
        wrong.Add(data, "wrong.json");
        EXPECT_THAT(wrong.Check(), testing::Contains(testing::HasSubstr(mistake)));
    }
}

TEST_F(AnimatorTest, TimelinesPlayPauseAndSeek) {
    design.Add(R"({ "name": "Show", "use": "Lantern", "Timeline": { "Clip": "Flare", "PlaysAtOnce": true,
                                                                    "OnEnd": { "#Flame": "Ring" } } })",
               "show.json");
    Timeline& show = *make("Show").Owner().Get<Timeline>();
    const auto light = [&] { return lightOf(*show.Owner().Get<Animator>()); };
    // PlaysAtOnce starts the clip without a call to Play(), so this step already moves it to 0.25.
    world.Step(0.25);
    EXPECT_EQ(light(), 2);
    show.Pause();
    world.Step(1);
    EXPECT_EQ(light(), 2);
    // Seek shows the new place at once, without a step and while still paused.
    show.Seek(0.75);
    EXPECT_EQ(light(), 6);
    show.Resume();
    // After this the clip runs from 0.75 past its end. Its own call to Ring at 0.5 lies behind, so
    // the one ring that follows comes from OnEnd.
    journal.Read();
    world.Step(0.5);
    EXPECT_EQ(light(), 8);
    EXPECT_EQ(show.State(), Timeline::Stage::Stopped);
    EXPECT_EQ(journal.Read(), "ring");
}

TEST_F(AnimatorTest, ATimelineThatIsLeftEndsAsItWouldHave) {
    design.Add(R"([ { "name": "Show", "use": "Lantern",
                      "Timeline": { "Clip": "Flare", "OnEnd": { "#Flame": "Ring" } } },
                    { "name": "Glimmer", "use": "Lantern", "Timeline": { "Clip": "Flicker" } } ])",
               "show.json");
    // Flare has reached 2 when it is left. Being switched off or destroyed takes it to its end at
    // 8, while Stop() leaves it where it is. Flicker has gone from 8 to 7 and stays there.
    const std::tuple<const char*, void (*)(Timeline&), float> cases[] = {
        {"Show", [](Timeline& show) { show.Owner().SetActive(false); }, 8},
        {"Show", [](Timeline& show) { show.Destroy(); }, 8},
        {"Show", [](Timeline& show) { show.PlayClip(*show.Clip); }, 0},  // begins again
        {"Show", [](Timeline& show) { show.Stop(); }, 2},
        {"Glimmer", [](Timeline& show) { show.Owner().SetActive(false); }, 7},  // loops, so it has no end
    };
    for (const auto& [name, leave, light] : cases) {
        Animator& lamp = make(name);
        Timeline& show = *lamp.Owner().Get<Timeline>();
        show.Play();
        world.Step(0.25);
        journal.Read();
        // From here on the test uses lamp and not show, since one of the cases destroys the
        // timeline.
        leave(show);
        world.Step(0);
        EXPECT_EQ(lightOf(lamp), light);
        // Neither OnEnd nor the clip's own call at 0.5 is carried out when a clip is cut short.
        EXPECT_EQ(journal.Read().find("ring"), std::string::npos);
    }
}
