/*
 * Checks the moving parts of the interface: coins that fly to a purse, particles shot at a target,
 * overlays that follow other nodes and effects that play once. The tests build a small scene from
 * a JSON design, let frames go by with Pass, and then look at positions, particle counts, sounds
 * and callbacks. A coin flight starts in Coins, goes through the service as a request and shows up
 * as a child of the node Sky, until it ends and raises the count of completions. How many frames
 * pass is part of what is expected, since the effects are timed.
 */
#include "engine/design/design.hpp"
#include "toolkit/effects/icon_animations.hpp"
#include "toolkit/effects/scene_effects.hpp"
#include "toolkit_fixture.hpp"

using engine::ParticleSystem;
using testing::ElementsAre;

static float apart(glm::vec2 a, glm::vec2 b) { return std::hypot(a.x - b.x, a.y - b.y); }

class EffectsTest : public ToolkitTest {
protected:
    // Sky takes one particle type, chosen by the caller. Purse is its sibling and not its child,
    // so Flights does not count it.
    void ShowPurse(const std::string& type = "WorldParticle") {
        Show(R"({ "name": "Sky", "ScreenCenterPositionSetter": {}, "UIParticlesAnimationViewModel": { "_type": ")" +
             type + R"(" } },
                { "name": "Purse", "Rect": [50, 50, 100, 100], "FlyingIconTarget": { "_key": "TownMoneyAmountIcon" } })");
    }
    // A request for coins that fly from the middle to the purse.
    UIParticleRequest Coins(double amount, const std::string& effect = "CollectCoins") {
        // The request holds just a pointer to this template, so the copy has to live in copies
        // until the test ends. Working on a copy also lets a test choose another effect for one
        // request. The cast throws if the asset is of another type.
        auto& look =
            dynamic_cast<UIParticleAnimationTemplate&>(_design.CopyAsset("FlyingMoney", copies.emplace_back()));
        look.EffectPrefab.Name = effect;
        return {.Template = &look, .Amount = amount, .OnAnimationComplete = [this] { ++completed; }};
    }
    std::size_t Flights() { return Find("Sky").Children().size(); }

    UIParticleService& icons = _context.Get<UIParticleService>();
    ScreenPositionsRepository& positions = _context.Get<ScreenPositionsRepository>();
    std::vector<engine::Assets> copies;
    int completed = 0;
};

TEST_F(EffectsTest, OverlaysFollowInTheSameFrameAndDifferWhenNothingIsTold) {
    // With an odd size the two middles differ: the stored "Center" is cut to whole pixels, (270,
    // 480), while an overlay whose key has no position yet stands at the exact (270.5, 480.5).
    _screen.Size = {541, 961};
    Show(
        R"({ "name": "Finger", "OverlayUIToScreenPosition": { "_screenPositionKey": "FightButton", "_offset": [5, -5] } },
            { "name": "Button", "Rect": { "width": 10, "height": 10 }, "ScreenPositionSetter": { "_key": "FightButton" } },
            { "name": "Chest", "OverlayUIToScreenPosition": { "_screenPositionKey": "ChestSlot", "_addition": "3" } },
            { "name": "Town", "OverlayUIToRegionTownPosition": { "_townLocationID": "a", "_offset": [7, 9] },
              "ScreenCenterPositionSetter": {} })");
    EXPECT_EQ(positions.GetPosition("Center").ScreenPosition, glm::vec2(270, 480));
    EXPECT_LT(apart(Find("Chest").Position(), {270.5f, 480.5f}), 0.01);
    EXPECT_LT(apart(Find("Town").Position(), {7, 9}), 0.01);

    // Finger comes before Button in the design, yet a single frame must be enough for it to
    // follow: (100, 200) plus its offset (5, -5) is (105, 195). Chest looks under its key with the
    // addition attached, "ChestSlot3".
    Find("Button").MoveTo({100, 200, 0});
    positions.AddPosition("ChestSlot3", {30, 40});
    positions.AddPosition("RegionTown_a", {50, 60});
    Pass();
    EXPECT_LT(apart(Find("Finger").Position(), {105, 195}), 0.01);
    EXPECT_LT(apart(Find("Chest").Position(), {30, 40}), 0.01);
    EXPECT_LT(apart(Find("Town").Position(), {57, 69}), 0.01);
}

TEST_F(EffectsTest, CoinsDriftThenFlyOneByOneWithoutJumpingAndLandInOrder) {
    ShowPurse();
    icons.Request(Coins(3));
    const auto& coins = Get<ParticleSystem>("Icons").Particles;
    ASSERT_EQ(coins.size(), 3);
    // A copy, not a reference, because the size at the start is needed after the coin has shrunk.
    const engine::Particle last = coins.back();

    std::vector<double> landings;
    const double began = _world.Clock().Now;
    const auto listening = icons.OnIconLanded.Subscribe([&](auto) { landings.push_back(_world.Clock().Now - began); });
    engine::Particle seen = last;
    for (int frame = 0; frame < 300 && !completed; ++frame) {
        // Both reads come before Pass. When a frame completes the flight, the loop ends without
        // touching the particles again, and seen still holds the last coin just before it landed.
        EXPECT_LT(apart(coins.back().Position, seen.Position), 50) << frame;
        seen = coins.back();
        Pass();
    }
    using testing::DoubleNear;
    EXPECT_THAT(landings, ElementsAre(DoubleNear(3.3, 0.04), DoubleNear(3.4, 0.04), DoubleNear(3.5, 0.04)));
    // The middle of the purse, (100, 100), becomes (-440, 860) here, because particles are
    // measured from the screen's middle (540, 960) with y pointing up.
    EXPECT_LT(apart(seen.Position, {100 - 540, 960 - 100}), 50);
    EXPECT_NEAR(seen.Size / last.Size, 0.2, 0.05);
    EXPECT_THAT(_speaker.Started,
                ElementsAre(testing::StartsWith("coins_fly"), "coin_lands_1", "coin_lands_2", "coin_lands_3"));
    EXPECT_GT(Find("Purse").Motion().Scale.x, 1.1);

    // The extra second shows that completion is reported once and not per coin, and that the purse
    // shrinks back to its normal size.
    Pass(60);
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(Flights(), 0);
    EXPECT_EQ(Find("Purse").Motion().Scale.x, 1);
}

TEST_F(EffectsTest, AmountsAreCappedAndEveryKindOfFlightCleansUp) {
    ShowPurse();
    // The columns are effect, amount, particles shown at once, and completions. A count of -1
    // stands for no particle system at all, as with amount 0, whereas 0.5 makes a system without
    // particles that still completes.
    const std::tuple<const char*, double, int, int> cases[] = {{"CollectCoins", 1e30, 10, 1},
                                                               {"CollectCoins", 0.5, 0, 1},
                                                               {"CollectCoins", 0, -1, 0},
                                                               {"ClaimIcons", 1, 6, 0},
                                                               {"StreamIcons", 9, 1, 1}};
    for (const auto& [effect, amount, count, completions] : cases) {
        SCOPED_TRACE(effect + (" " + std::to_string(amount)));
        completed = 0;
        icons.Request(Coins(amount, effect));
        int shown = -1;
        for (const ParticleSystem* system : Find("Sky").GetAll<ParticleSystem>())
            if (system->Sprite.Name == "icons/money") shown = system->Particles.size();
        EXPECT_EQ(shown, count);
        Pass(300);
        EXPECT_EQ(completed, completions);
        EXPECT_EQ(Flights(), 0);
    }
}

TEST_F(EffectsTest, NothingIsLeftHangingOnAHiddenCanvas) {
    ShowPurse();
    icons.Request(Coins(5));
    Find("Sky").SetActive(false);
    // The first request was in flight when Sky was hidden, and this one arrives afterwards.
    // Neither may leave a child behind.
    icons.Request(Coins(5));
    Pass();
    EXPECT_EQ(Flights(), 0);
}

TEST_F(EffectsTest, AStreamIsTurnedAndScaledToMeetItsTarget) {
    ShowPurse();
    // Seen from the middle (540, 960), the targets lie about 289, 547 and 925 pixels away and in
    // different directions, so a wrong angle or a wrong length would show.
    for (const glm::vec2 target : {glm::vec2(470, 680), glm::vec2(70, 680), glm::vec2(200, 100)}) {
        Find("Purse").MoveTo({target, 0});
        Pass();
        icons.Request(Coins(1, "StreamIcons"));
        Pass(119);
        const engine::Node& stream = *Find("Sky").Children().at(0);
        const glm::vec2 first = stream.Get<ParticleSystem>()->Particles.at(0).Position;
        EXPECT_LT(apart(engine::Rect::Of(stream)->ToPixels() * glm::vec3(first, 1), target), 25) << target.x;
        // Lets this stream end, so that the first child of Sky is the new stream in the next
        // round.
        Pass(60);
    }
}

TEST_F(EffectsTest, ARequestThatCannotBeShownIsRefusedWithoutHarmToItsCaller) {
    ShowPurse();
    UIParticleRequest nowhere = Coins(1), unanswered = Coins(1);
    nowhere.EndPosition = "Nowhere";
    unanswered.Action = UIActionKey::TownLevelIconAnimation;
    // One request has an unknown end position, one an action that nobody has registered, and one
    // is empty. The loop works on copies, so unanswered can be sent again below.
    for (const UIParticleRequest& request : {nowhere, unanswered, UIParticleRequest()})
        EXPECT_FALSE(icons.Request(request));
    EXPECT_EQ(Flights(), 0);

    int answers = 0;
    const auto answering = _context.Get<UIActionsRepository>().AddAction(*unanswered.Action, [&] { ++answers; });
    EXPECT_TRUE(icons.Request(unanswered));
    Pass(300);
    EXPECT_EQ(answers, 1);
}

TEST_F(EffectsTest, IconsWithoutTheirCanvasHoldUpTheLineUntilItComes) {
    ShowPurse("MenuParticle");
    UIParticleRequest inMenu = Coins(1);
    inMenu.Type = UIParticleType::MenuParticle;
    icons.Request(Coins(1));
    // Sky takes menu particles here, so this request could be shown at once, but it has to wait
    // behind the first one, whose canvas does not exist yet.
    icons.Request(inMenu);
    EXPECT_EQ(Flights(), 0);

    const engine::Node& overTown = _world.Make("FlyingIcons", _world.Root());
    icons.Request(inMenu);
    // One child means that the coins at the head of the line went to the new node and the menu
    // icons did not.
    EXPECT_EQ(overTown.Children().size(), 1);
}

TEST_F(EffectsTest, SpawnedParticlesReachTheirTargetAsTheyDie) {
    Show(R"({ "name": "Gun", "ParticleSystem": {}, "ParticleSpawner": {} })");
    Get<ParticleSpawner>("Gun").Spawn({-200, 0}, {300, 400}, 3);
    const auto& shots = Get<ParticleSystem>("Gun").Particles;
    ASSERT_EQ(shots.size(), 1);
    EXPECT_LE(apart(shots[0].Position, {-200, 0}), 100);
    // After 59 frames the first shot is still alive, as the count of three shows, and has nearly
    // covered its 640 units.
    Pass(59);
    ASSERT_EQ(shots.size(), 3);
    EXPECT_LT(apart(shots[0].Position, {300, 400}), 15);
}

TEST_F(EffectsTest, AnAnimationEmitsWholeParticlesWhileItMoves) {
    _design.Add(R"({ "name": "Saw", "Controller": { "Parameters": { "Pace": 1 },
                     "States": { "Saws": { "Clip": { "Seconds": 1, "Loops": true }, "Speed": "Pace" } } } })",
                "saw");
    Show(
        R"({ "name": "Mill", "Animator": { "Controller": "Saw" }, "EmitParticlesAtPredifinedPositions": {}, "children": [
        { "name": "Dust", "ParticleSystem": {}, "AnimationBasedParticleEmission": { "_emissionCurve": 2.7 } },
        { "name": "Chips", "ParticleSystem": {}, "AnimationBasedParticleEmission": { "_emissionCurve": 0.9 } }] })");
    auto& dust = Get<ParticleSystem>("Dust").Particles;
    // Drops what was emitted while the scene was being shown, so that the count covers exactly the
    // next frames.
    dust.clear();
    Pass(5);
    Get<engine::Animator>("Mill").Set("Pace", 0);
    Pass(5);
    // The fraction is lost in each frame and not carried over: 2.7 gives 2 particles, so five
    // moving frames give 10 and not 13, and 0.9 gives none. The five frames at Pace 0 add nothing.
    EXPECT_EQ(dust.size(), 10);
    EXPECT_EQ(Get<ParticleSystem>("Chips").Particles.size(), 0);
}

TEST_F(EffectsTest, AOneTimeAnimationIsGoneWhenItTellsOfItsEnd) {
    auto& all = *_world.Make("OneTimeUIAnimations", _world.Root()).Get<OneTimeUIAnimations>();
    const engine::Ref potion = &all.Create(OneTimeUIAnimation::ConstructionOption::PotionEffect);
    // The reference turns empty when its object is gone, so this adds 1 only if the animation was
    // already destroyed when the callback ran.
    potion->OnFinished.Add([&] { completed += !potion; });
    Pass(118);
    EXPECT_TRUE(potion);
    Pass(5);
    EXPECT_EQ(completed, 1);
    EXPECT_THAT(_speaker.Started, ElementsAre("potion"));
}
