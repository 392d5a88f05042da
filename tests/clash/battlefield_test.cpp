/*
 * Runs a fight together with its scene and checks that what is seen and heard agrees with what
 * happens in the battle. Send puts a unit of a kind into a lane, Frame and Wait move fight and
 * scene on together, and the tests then look at nodes, clips, bars and the number of sounds heard.
 * Sounds are counted from the beginning of a test, so several tests remember the count before they
 * wait for a new one. Crowd spacing and the choice of hit effects are tested without a fight.
 */
#include <gmock/gmock.h>

#include "clash/field/buildings.hpp"
#include "clash/field/units.hpp"
#include "journal.hpp"
#include "test_fight.hpp"

namespace {

using enum UnitAllegiance;

class ABattlefield : public testing::Test, public TestFight {
protected:
    ABattlefield() {
        // Has to be set before Begin, which starts the fight with these parameters.
        Parameters.CastleDamageModifier = 0.001f;
        Begin();
    }

    engine::Node& lookOf(const Unit& unit) { return Seen<AttackTargetViews>().Find(unit)->Owner(); }
    engine::Node& layer() { return *Scene->Find("Units"); }
    // The look of each part of the castle, in the order of the scene; a higher number means more
    // damage.
    std::vector<int> castle() {
        std::vector<int> looks;
        for (const auto* part : Scene->Find("Castle")->GetAll<engine::ModelView>()) looks.push_back(part->Look());
        return looks;
    }
};

TEST_F(ABattlefield, ShowsEveryKindWalkStrikeAndDieAndThenNothingOfIt) {
    const LogCapture log;
    for (const UnitData& kind : Get<UnitSettings>().Units) {
        SCOPED_TRACE(kind.Id);
        Unit& unit = Send(kind.Id, 1, ATTACKER);
        // A Ref rather than a plain reference, because the model is destroyed in the course of the
        // test.
        const engine::Ref<engine::ModelView> body = lookOf(unit).GetActive<engine::ModelView>();
        Wait(1);
        EXPECT_THAT(body->Clip(), testing::AnyOf("walk", "fly"));

        const long attackSounds = Heard("attack_");
        const float health = Fight().Defender.Health();
        // No defender is in the way, so the first blow falls on the castle and changes its health.
        // The limit of 1800 frames ends the loop for a kind that never strikes, and the checks
        // below then fail.
        for (int frame = 0; frame < 1800 && Fight().Defender.Health() == health; ++frame) Frame();
        Frame();
        EXPECT_EQ(body->Clip(), "attack");
        EXPECT_EQ(Heard("attack_"), attackSounds + 1);

        unit.Kill();
        // Soon after the death the body still plays its clip; three seconds later the body and its
        // health bar have to be gone, so that the next kind finds an empty field.
        Wait(0.3);
        EXPECT_EQ(body->Clip(), "death");
        Wait(3);
        EXPECT_TRUE(layer().Children().empty());
        EXPECT_TRUE(Scene->Find("Healthbars")->Children().empty());
    }
    // Leaves out the first letter to find both "Error" and "error".
    EXPECT_THAT(log.Text(), testing::Not(testing::HasSubstr("rror")));
}

TEST_F(ABattlefield, LetsBlowSoundAndHealthBarFallInOneFrame) {
    Unit& victim = Send("ShieldCarrier", 0, DEFENDER);
    Send("SteamRifleman", 0, ATTACKER);
    const engine::Image& bar = On<engine::Image>("Health");
    bool sawBullet = false;
    // Each pass looks at the state after the last frame, so as long as the victim is unhurt there
    // may be no hit sound and no shortened bar. The loop ends with the frame of the blow, and the
    // checks after it allow no further frame for sound, bar and bullet to catch up.
    while (victim.Health() == victim.MaxHealth()) {
        ASSERT_EQ(Heard("hit_"), 0);
        ASSERT_EQ(bar.Fill, 1);
        sawBullet |= layer().GetActive<ProjectileAttackEffectControl>() != nullptr;
        Frame();
    }
    EXPECT_TRUE(sawBullet);
    EXPECT_EQ(layer().GetActive<ProjectileAttackEffectControl>(), nullptr);
    EXPECT_EQ(Heard("hit_soldier"), 1);
    EXPECT_FLOAT_EQ(bar.Fill, victim.Health() / victim.MaxHealth());
}

TEST_F(ABattlefield, EndsAProjectileWithoutABurstWhenItsTargetDies) {
    Unit& victim = Send("Balloon", 0, DEFENDER);
    Send("Flak", 0, ATTACKER);
    while (!layer().GetActive<ProjectileAttackEffectControl>()) Frame();
    // The shell is in the air at this moment. It has to vanish with the next frame, and the wait
    // after that gives a late burst time to be heard.
    victim.Kill();
    Frame();
    EXPECT_EQ(layer().GetActive<ProjectileAttackEffectControl>(), nullptr);
    Wait(0.6);
    EXPECT_EQ(Heard("flak_burst"), 0);
}

TEST_F(ABattlefield, ShowsByTheBurstWhoseShellHasHit) {
    const struct {
        UnitAllegiance Side, Other;
        const char *Burst, *OthersBurst;
    } sides[] = {{ATTACKER, DEFENDER, "BombBurst(Clone)", "EnemyBombBurst(Clone)"},
                 {DEFENDER, ATTACKER, "EnemyBombBurst(Clone)", "BombBurst(Clone)"}};
    for (const auto& [side, other, burst, othersBurst] : sides) {
        SCOPED_TRACE(burst);
        Unit& victim = Send("ShieldCarrier", 0, other);
        Unit& tank = Send("Tank", 0, side);
        // The count goes on over both sides, so the second one needs its own starting value.
        const long bursts = Heard("bomb");
        for (int frame = 0; frame < 1800 && Heard("bomb") == bursts; ++frame) Frame();
        EXPECT_TRUE(layer().Find(burst));
        EXPECT_FALSE(layer().Find(othersBurst));
        victim.Kill();
        tank.Kill();
        // Lets bodies and burst disappear, or the first side's burst could be found while the
        // second is checked.
        Wait(4);
    }
}

TEST(ACrowd, KeepsEachUnitBehindThoseThatAreInItsWay) {
    std::vector<CrowdMember> crowd;
    for (int number = 0; number < 4; ++number) crowd.emplace_back(number, 0.6f);
    // Lets the members react one after another, so a later one already sees the new setbacks of
    // those before it.
    const auto setbacks = [&] {
        std::vector<float> all;
        for (CrowdMember& member : crowd) {
            std::vector<const CrowdMember*> others;
            for (const CrowdMember& other : crowd)
                if (&other != &member) others.push_back(&other);
            member.KeepBehind(others);
            all.push_back(member.Setback());
        }
        return all;
    };
    crowd[1].Place = {1.2f, 0};  // beside the first, with just enough room
    crowd[3].Place = {0, 3.5f};  // far ahead
    // The first and third share a place, and the third falls back by a whole depth of 1.5. The
    // second is 1.2 to the side, twice the 0.6 of a member, and the fourth is 3.5 ahead, so
    // neither is in the way.
    EXPECT_THAT(setbacks(), testing::ElementsAre(0, 0, 1.5f, 0)) << "the third is behind the first by its depth";
    crowd[2].Place.y = 1;
    crowd[2].Fields = 1;
    // The first is asked while the third still has its old setback of 1.5, so one round is not
    // enough. In the second round the third stands 1 ahead, and the first needs 0.5 more to be a
    // depth of 1.5 behind it.
    setbacks();  // each reacts to where the others were before
    EXPECT_THAT(setbacks(), testing::ElementsAre(0.5f, 0, 0, 0)) << "the third has overtaken the first";
}

TEST_F(ABattlefield, KeepsFourAgainstFourApartAndMovesThemSmoothly) {
    std::vector<engine::Node*> looks;
    for (const UnitAllegiance side : {ATTACKER, DEFENDER})
        for (int count = 0; count < 4; ++count) looks.push_back(&lookOf(Send("ShieldCarrier", 1, side)));
    for (int frame = 0; frame < 8 * 60; ++frame) {
        // A copy, since the frame changes the position. The fourth attacker is followed as an
        // example; a step of 0.2 or more would be seen as a jump.
        const glm::vec3 before = looks[3]->Position();
        Frame();
        ASSERT_LT(glm::distance(before, looks[3]->Position()), 0.2f) << frame;
    }
    for (const engine::Node* one : looks)
        for (const engine::Node* other : looks)
            EXPECT_TRUE(one == other || glm::distance(one->Position(), other->Position()) > 1.1f);
}

TEST_F(ABattlefield, KeepsTheHealthBarsOfACrowdApart) {
    std::vector<Unit*> units;
    for (const char* id : {"ShieldCarrier", "Balloon", "SteamAxe"})
        for (const UnitAllegiance side : {ATTACKER, DEFENDER}) units.push_back(&Send(id, 1, side));
    Wait(4);
    for (Unit* unit : units) unit->DepleteHealth(1, nullptr);
    Wait(0.5);
    std::vector<glm::vec2> bars;
    for (const auto& bar : Scene->Find("Healthbars")->Children()) bars.emplace_back(bar->Position());
    ASSERT_EQ(bars.size(), units.size());
    // Two bars may overlap in one direction if they are far enough apart in the other: more than
    // 10 in height or more than 20 in width.
    for (const glm::vec2& one : bars)
        for (const glm::vec2& other : bars)
            EXPECT_TRUE(&one == &other || std::abs(one.y - other.y) > 10 || std::abs(one.x - other.x) > 20);

    const LogCapture log;
    // One unit falls in each frame, so bars and looks are removed while their neighbours are still
    // being arranged.
    for (Unit* unit : units) {
        unit->Kill();
        Frame();
    }
    EXPECT_THAT(log.Text(), testing::Not(testing::HasSubstr("rror")));
}

TEST_F(ABattlefield, CrumblesTheCastleOnTheAttackedSideWithoutTouchingWhatStands) {
    const auto standing = [&] {
        // Counts the props of the scenery that are not figures; crumbling must not remove any of
        // them.
        return std::ranges::count(Seen<engine::Scenery>().Current()->Props, false, &engine::Prop::IsFigure);
    };
    const long before = standing();
    Unit& attacker = Send("SmallAxe", 0, ATTACKER);
    Fight().Defender.DepleteHealth(499, &attacker);
    EXPECT_THAT(castle(), testing::ElementsAre(1, 1, 1));
    // Together with the 499 from before this makes 500, where the look changes. The attacker is in
    // lane 0, so just the first part is damaged, while the huge blow afterwards ruins all three.
    Fight().Defender.DepleteHealth(1, &attacker);
    EXPECT_THAT(castle(), testing::ElementsAre(2, 1, 1)) << "by the damage before the modifier";
    Fight().Defender.DepleteHealth(1e7, &attacker);
    EXPECT_THAT(castle(), testing::ElementsAre(4, 4, 4));
    Wait(2);
    EXPECT_EQ(standing(), before);
    EXPECT_EQ(lookOf(attacker).GetActive<engine::ModelView>()->Clip(), "cheer");
}

TEST_F(ABattlefield, OutlinesTheCastleWhileALessonAsksForIt) {
    engine::Node& step = Scene->AddChild("Step");
    step.Add<ObjectLifetimeCastleBlink>();
    // The outline pulses: it is almost fully visible after 0.7 seconds and almost gone 0.62
    // seconds later. When the step is destroyed, it is switched off in the next frame.
    Wait(0.7);
    EXPECT_GT(On<engine::CanvasGroup>("Outline").Alpha, 0.9f);
    Wait(0.62);
    EXPECT_LT(On<engine::CanvasGroup>("Outline").Alpha, 0.1f);
    step.Destroy();
    Frame();
    EXPECT_FALSE(Scene->Find("Outline")->IsActive());
}

TEST_F(ABattlefield, LetsTheAddedPartsOfAnEffectPlayOutAfterIt) {
    AddDesign(R"([ { "name": "Trail", "ModelEffect": { "_model": "fx_smoke" } },
        { "name": "Rocket", "InstantiateAfterStart": { "_toBeInstantiated": { "_template": "Trail" } } } ])",
              "rocket");
    engine::Node& rocket = World.Make("Rocket", layer());
    Wait(0.1);
    rocket.Destroy();
    Wait(0.1);
    // The rocket is gone, so the one child left is its smoke, which ends by itself within the next
    // second.
    EXPECT_EQ(layer().Children().size(), 1);
    Wait(1);
    EXPECT_TRUE(layer().Children().empty());
}

TEST(ChooseHitEffect, TakesTheLastThresholdThatWasReachedOrTheFirst) {
    const std::vector<CastleDamageEffect> effects{{0.05f, {}}, {0.2f, {}}, {1, {}}};
    // 0.03 reaches no threshold and gets the first effect, 0.25 has passed 0.2 but not 1, and
    // exactly 1 counts as reached. Addresses are compared because the function returns an element
    // of the given list.
    for (const auto& [blow, index] : {std::pair{0.03f, 0}, {0.1f, 0}, {0.25f, 1}, {1.f, 2}, {3.f, 2}})
        EXPECT_EQ(&ChooseHitEffect(effects, blow), &effects[index]) << blow;
}

}
