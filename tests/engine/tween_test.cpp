#include "engine/motion/tween.hpp"
#include "engine/core/application.hpp"
#include "engine/core/describe.hpp"
#include "engine/design/register.hpp"
#include "engine/motion/curve.hpp"
#include "engine/setup.hpp"
#include "journal.hpp"

using namespace engine;

TEST(Eases, LeadFromTheirBeginningToTheirEnd) {
    struct Case {
        Ease By;
        float Quarter, Half, ThreeQuarters;
    };
    const Case cases[] = {
        {Ease::Linear, 0.25f, 0.5f, 0.75f},
        {Ease::SineOut, 0.3827f, 0.7071f, 0.9239f},
        {Ease::SineIn, 0.0761f, 0.2929f, 0.6173f},
        {Ease::SineInOut, 0.1464f, 0.5f, 0.8536f},
        {Ease::QuadIn, 0.0625f, 0.25f, 0.5625f},
        {Ease::QuadInOut, 0.125f, 0.5f, 0.875f},
        {Ease::BackOut, 0.8174f, 1.0877f, 1.0641f},
        {Ease::BackInOut, -0.0438f, 0.5f, 1.0438f},
        {Ease::ElasticOut, 0.9116f, 1.0156f, 1.0055f},
        {Ease::BounceOut, 0.4727f, 0.7656f, 0.9727f},
    };
    for (const auto& [ease, quarter, half, threeQuarters] : cases) {
        SCOPED_TRACE(NameOf(ease));
        EXPECT_NEAR(Eased(ease, 0), 0, 1e-5);
        EXPECT_NEAR(Eased(ease, 0.25f), quarter, 1e-4);
        EXPECT_NEAR(Eased(ease, 0.5f), half, 1e-4);
        EXPECT_NEAR(Eased(ease, 0.75f), threeQuarters, 1e-4);
        EXPECT_NEAR(Eased(ease, 1), 1, 1e-5);
    }
}

class Gauge : public Component {
public:
    float Level = 0;
    void Rise() { Level += 100; }
    DESCRIBE(Gauge, (Level))
};

class TweenTest : public testing::Test {
protected:
    Gauge& makeGauge() {
        design.Register<Gauge>();
        return world.Root().AddChild("Gauge").Add<Gauge>();
    }
    // The level after each quarter of a second.
    std::string levels(int steps) {
        std::ostringstream text;
        for (int i = 0; i < steps; ++i) {
            world.Step(0.25);
            text << (i ? " " : "") << gauge.Level;
        }
        return text.str();
    }
    Tween to(float level, float seconds) { return ChangeTo(gauge, &Gauge::Level, level, seconds).By(Ease::Linear); }
    Callback<> write(const std::string& entry) {
        return [this, entry] { journal.Write(entry); };
    }

    Journal journal;
    Design design;
    World world{design, [](Container& context) {
                    context.Single<Screen>();
                    engine::Bind(context);
                }};
    Tweens& tweens = world.Root().Context().Get<Tweens>();
    Gauge& gauge = makeGauge();
};

TEST_F(TweenTest, GoesFromWhereItIsWhenItsDelayIsOver) {
    tweens.Start(to(8, 1).After(0.5f).OnStep(write("step")).Then(write("end")));
    gauge.Level = 4;
    EXPECT_EQ(levels(7), "4 4 5 6 7 8 8");
    EXPECT_EQ(journal.Read(), "step step step step step end");
}

TEST_F(TweenTest, CanBeSlowedSoughtRepeatedAndKilled) {
    Tween filling = to(4, 1).Repeat(Tween::Endless, write("full"));
    tweens.Start(filling);
    EXPECT_EQ(levels(5), "1 2 3 0 1");
    filling.SetSpeed(0);
    EXPECT_EQ(levels(2), "1 1");
    filling.Seek(0.5f);
    EXPECT_EQ(gauge.Level, 2);
    filling.SetSpeed(2);
    EXPECT_EQ(levels(2), "0 2");
    filling.Kill();
    EXPECT_EQ(levels(1), "2");
    EXPECT_EQ(journal.Read(), "full full");
    tweens.Start(to(4, 0.25f).Repeat(2).Then(write("end")));
    EXPECT_EQ(levels(3), "2 4 4");
    EXPECT_EQ(journal.Read(), "end");
}

TEST_F(TweenTest, SequencesLoseNoTimeBetweenTheirSteps) {
    Tween sequence = Sequence({to(3, 0.375f).Then(write("there")), to(0, 0.375f).After(0.25f).Then(write("back"))});
    tweens.Start(sequence.After(0.25f).Then(write("end")));
    EXPECT_EQ(levels(5), "0 2 3 2 0");
    EXPECT_EQ(journal.Read(), "there back end");

    tweens.Start(sequence);
    EXPECT_EQ(levels(2), "0 2");
    sequence.Kill();
    EXPECT_EQ(levels(3), "2 2 2");
    EXPECT_EQ(journal.Read(), "");
}

TEST_F(TweenTest, EndsQuietlyWithItsTargetAndWithAnError) {
    Node& other = world.Root().AddChild("Other");
    tweens.Start(Sequence({MoveTo(other, {1, 0, 0}, 0.5f), to(9, 1)}).Then(write("end")));
    tweens.Start(Progress(gauge, [](Gauge&, float) { throw std::runtime_error("stuck"); }, 1).Then(write("end")));
    LogCapture log;
    world.Step(0.25);
    other.Destroy();
    EXPECT_EQ(levels(8), "0 0 0 0 0 0 0 0");
    EXPECT_EQ(journal.Read(), "");
    EXPECT_EQ(log.Text().find("stuck"), log.Text().rfind("stuck"));
}

TEST_F(TweenTest, RunsInGameTimeOrRealTime) {
    world.Clock().Scale = 0;
    tweens.Start(to(4, 1));
    EXPECT_EQ(levels(2), "0 0");
    tweens.Start(to(4, 1).InRealTime());
    EXPECT_EQ(levels(2), "1 2");
}

TEST_F(TweenTest, WalksEquallyFastAndLooksAhead) {
    Node& walker = world.Root().AddChild("Walker");
    const std::vector<glm::vec3> corners{{0, 0, 4}, {4, 0, 4}, {4, 0, 0}};
    tweens.Start(WalkAlong(walker, corners, 4));
    const std::map<int, float> turns{{0, 0}, {13, 90}, {23, -180}};
    for (int i = 0; i < 28; ++i) {
        const glm::vec3 before = walker.Position();
        world.Step(0.1);
        EXPECT_NEAR(glm::distance(before, walker.Position()), 0.4f, 0.012f) << i;
        if (turns.contains(i)) {
            EXPECT_NEAR(walker.Local().Turn.y, turns.at(i), 10) << i;
        }
    }
    world.Step(0.5);
    EXPECT_EQ(walker.Position(), corners.back());

    tweens.Start(MoveAlong(walker, {{8, 0, 0}, {8, 0, 4}}, 1).By(Ease::Linear));
    world.Step(0.75);
    EXPECT_EQ(walker.Position(), glm::vec3(8, 0, 2));
}
