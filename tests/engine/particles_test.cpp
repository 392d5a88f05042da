/*
 * Checks when a particle system emits and how its particles move, by showing a design and letting
 * time go on with Pass. The expected numbers fit steps of a sixtieth of a second, so Pass(60) is
 * one second.
 */
#include "engine/ui/particles.hpp"

#include "engine/ui/painter.hpp"
#include "interface_fixture.hpp"

using namespace engine;

class ParticlesTest : public InterfaceTest {
protected:
    ParticlesTest() { _world.Root().Context().Single<PictureDecoder>(); }

    ParticleSystem& Make(const std::string& fields) {
        Show(R"({ "name": "Sparks", "ParticleSystem": {)" + fields + "} }");
        return Get<ParticleSystem>("Sparks");
    }
};

TEST_F(ParticlesTest, BurstsAndRateEmitDuringTheDurationAndAgainInEveryLoop) {
    ParticleSystem& sparks = Make(R"("Duration": 1, "Rate": 10.5, "Lifetime": 100, "MaxParticles": 60,
                                     "Bursts": [{ "Count": 3 }, { "At": 0.5, "Count": 4 }])");
    sparks.Play();
    EXPECT_EQ(sparks.Particles.size(), 3);
    // After 0.52 seconds the rate has given 5.4, of which 5 are whole, and the burst at 0.5 has
    // come.
    Pass(31);
    EXPECT_EQ(sparks.Particles.size(), 3 + 5 + 4);
    Pass(200);
    EXPECT_EQ(sparks.Particles.size(), 3 + 10 + 4);

    sparks.Particles.clear();
    EXPECT_FALSE(sparks.IsAlive());
    sparks.Loops = true;
    sparks.Play();
    // In 2.05 seconds three loops have begun and two have passed their middle. The rate gives 21
    // because half a particle is carried into the next loop.
    Pass(123);
    EXPECT_EQ(sparks.Particles.size(), 3 * 3 + 21 + 2 * 4);
    Pass(600);
    EXPECT_EQ(sparks.Particles.size(), 60);
}

TEST_F(ParticlesTest, AParticleFollowsItsCurvesUnlessItIsSteered) {
    ParticleSystem& sparks = Make(R"("Lifetime": 2, "Size": 100, "Speed": 200, "Direction": 90, "VelocityX": 10,
        "VelocityScale": [4, 1], "SpeedOverLife": [[0, 1], [0.5, 0]], "SizeOverLife": [[0, 1], [1, 0]],
        "ColourOverLife": [[0, "#FFFFFF"], [0.4, "#FF0000"]])");
    sparks.Emit(2);
    sparks.Particles[1].IsSteered = true;
    Pass(60);

    Painter painter;
    _world.Root().Context().Get<Interface>().Paint(painter);
    ASSERT_EQ(painter.Corners().size(), 8);
    const Painter::Corner free = painter.Corners()[0], steered = painter.Corners()[4];
    // At half of its life the speed has fallen evenly from 200 to 0, which makes 100 upwards;
    // sideways it is 10 * 4. The size has halved to 50, so the corner lies 25 from the centre.
    EXPECT_NEAR(free.Place.x, (540 + 40 - 25) / 2.f, 0.1);
    EXPECT_NEAR(free.Place.y, (960 + 100 - 25) / 2.f, 0.1);
    EXPECT_EQ(free.Tint, 0xFF0000FF);
    EXPECT_EQ(steered.Place, glm::vec2(540 - 50, 960 - 50) / 2.f);
    EXPECT_EQ(steered.Tint, 0xFFFFFFFF);

    // 121 steps exceed the lifetime of 2 seconds.
    Pass(61);
    ASSERT_EQ(sparks.Particles.size(), 1);
    EXPECT_TRUE(sparks.Particles[0].IsSteered);
}
