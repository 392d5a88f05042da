/*
 * Tests the conditions that lessons can wait for, and parts of the fight's scene that need a
 * design of their own. Each test writes a small design as text, registers it and asks the object
 * made from it. Conditions are driven through Observer or MessagingService, without playing a real
 * fight. The scene parts live in a running fight, where events are often raised by hand and the
 * result is read from fills, positions, sounds or the nodes that are left.
 */
#include <gmock/gmock.h>

#include "clash/field/effects.hpp"
#include "clash/hand/mana.hpp"
#include "clash/scene/timer_views.hpp"
#include "engine/design/register.hpp"
#include "engine/ui/bars.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/conditions/condition.hpp"
#include "test_fight.hpp"
#include "toolkit/layout/screen_positions.hpp"

namespace {

class AFightCondition : public testing::Test, public TestFight {
protected:
    // Makes a condition from the part of a design that describes it. The counter gives each one
    // its own name, so that many can exist side by side in one test.
    Condition& live(const std::string& content) {
        const std::string name = "Condition" + std::to_string(++_conditions);
        AddDesign(R"({ "name": ")" + name + "\", " + content + " }", name);
        return Get<ConditionsData>().At<Condition>(name);
    }

private:
    int _conditions = 0;
};

// Plays one fight step by step. For each condition there is a string with one character for each step: 1 it holds, 0 it
// does not hold, ! it has held for a moment.
TEST_F(AFightCondition, FollowsTheFight) {
    const SFL::Clashes::Card axe = CardOf("SmallAxe");         // costs 1 mana
    const SFL::Clashes::Card rifle = CardOf("SteamRifleman");  // costs 3 mana
    // The position of a step in this list is the position of its character in the expected
    // strings, so a new step needs a new character in each case. Steps add up: what one has set
    // stays until another changes it. The hand has an empty first place, the axe at index 1 and
    // the rifle at index 2.
    const std::vector<std::function<void()>> steps{
        [] {},
        [&] { Observer.CardsInDeck = 0; },
        [&] { Observer.CardHand = {nullptr, axe, rifle}; },
        [&] { Observer.IsInFight = true; },
        [&] { Observer.InvokeOnFightStarted(); },
        [&] { Observer.AvailableMana = 1; },
        [&] { Observer.FightTimePercentile = 0.4f; },
        [&] { Observer.ClashActions.Add(UnitPlayedClashAction(true, axe, 1, false)); },
        [&] { Observer.ClashActions.Add(UnitPlayedClashAction(true, axe, 1, true)); },
        [&] { Observer.ClashActions.Add(UnitDiedClashAction(axe, 1)); },
        [&] { Observer.CardHand = SFL::Clashes::Cards(Rules.ClashMaxCards(), rifle); },
        [&] { Observer.InvokeOnFightWon(); },
        [&] { Observer.IsInFight = false; },
    };
    struct Case {
        std::string Asset, Expected;
    };
    // Some strings in detail. A border of 2 cards is met from step 3 to 9, since the empty place
    // in the hand does not count and nothing holds outside the fight. The affordable unit begins
    // with the first mana in step 5 and ends in step 10, when the hand is filled with rifles for 3
    // mana. The deck conditions also answer outside the fight. A failed attempt holds until the
    // next one succeeds, a played unit holds for a moment, and a death is remembered to the end.
    const std::vector<Case> cases{
        {R"("FightActiveCondition": {})", "0001111111110"},
        {R"("FightActiveCondition": { "_shallBeActive": false })", "1110000000001"},
        {R"("FightStartedCondition": {})", "0000111111110"},
        {R"("FightWonCondition": {})", "0000000000010"},
        {R"("FightTimeCondition": {})", "0000000000000"},
        {R"("FightTimeCondition": { "_less": true })", "0000001111110"},
        {R"("FightTimeCondition": { "_larger": true, "_equals": true, "_fightTimePercentage": 1 })", "0001110000000"},
        {R"("CurrentManaCondition": {})", "0000011111110"},
        {R"("CardsAmountInHandCondition": { "_cardAmountBorder": 2 })", "0001111111000"},
        {R"("CardsAmountInHandCondition": { "_cardAmountBorder": 2, "_equals": false, "_less": true, "_larger": true })",
         "0000000000110"},
        {R"("CardHandFullCondition": {})", "0000000000110"},
        {R"("CardAmountInDeckCondition": {})", "0111111111111"},
        {R"("CardAmountInDeckCondition": { "_notThisAmount": true })", "1000000000000"},
        {R"("NoCardsInDeckCondition": {})", "0111111111111"},
        {R"("UnitAffordableCondition": {})", "0000011111000"},
        {R"("UnitAffordableCondition": { "_targetHandIndex": 1, "_unitID": "SmallAxe" })", "0000011111000"},
        {R"("UnitAffordableCondition": { "_targetHandIndex": 0 })", "0000000000000"},
        {R"("UnitFaildToPlayCondition": {})", "0000000100000"},
        {R"("UnitPlayedCondition": {})", "00000000!0000"},
        {R"("UnitPlayedCondition": { "_unitID": "SmallAxe", "_laneIndex": 1 })", "00000000!0000"},
        {R"("UnitPlayedCondition": { "_laneIndex": 2 })", "0000000000000"},
        {R"("UnitPlayedCondition": { "_playerAction": false })", "0000000000000"},
        {R"("UnitDiedCondition": { "_laneIndex": 1 })", "0000000001111"},
        {R"("UnitDiedCondition": { "_unitID": "Tank" })", "0000000000000"},
    };
    struct Watched {
        Condition* Asked = nullptr;
        bool HasHeld = false;
        std::string Answers;
        engine::Subscription Listening;
    };
    // A deque leaves its elements where they are when it grows. The listeners below keep the
    // address of their element, which a growing vector would make invalid.
    std::deque<Watched> watched;
    for (const Case& each : cases) {
        Watched& one = watched.emplace_back(&live(each.Asset));
        // Catches a condition that is fulfilled during a step and no longer when the step is over;
        // without the listener it would look as if nothing had happened.
        one.Listening =
            one.Asked->OnConditionFulfilledChange([&one] { one.HasHeld |= one.Asked->ConditionFulfilled(); });
    }
    for (const auto& step : steps) {
        // Forgets the moments of the step before, so that a '!' belongs to the step that caused
        // it.
        for (Watched& one : watched) one.HasHeld = false;
        step();
        for (Watched& one : watched) one.Answers += one.Asked->ConditionFulfilled() ? '1' : one.HasHeld ? '!' : '0';
    }
    for (std::size_t index = 0; index < cases.size(); ++index)
        EXPECT_EQ(watched[index].Answers, cases[index].Expected) << cases[index].Asset;
}

TEST_F(AFightCondition, HoldsForAFrameWhenTheDeckEditorRefusesACard) {
    MessagingService& messages = Get<MessagingService>();
    // Each condition with the message that has to fulfil it, sent with the same kinds of arguments
    // as its event declares.
    const std::pair<const char*, std::function<void()>> refusals[] = {
        {"TryedDoublingUnitInLaneTriggeredCondition",
         [&] {
             messages.Broadcast(GeneralEvents::ToManyCardsOfUnitType, DeckCardContext::Mandatory, DeckType::Attacker);
         }},
        {"TryedDraggingLockedUnitCondition", [&] { messages.Broadcast(GeneralEvents::CardNotUnlockedYet, true); }},
        {"TryedRemovingManatoryCardTriggeredCondition",
         [&] { messages.Broadcast(GeneralEvents::CannotRemoveMandatoryCard); }}};
    for (const auto& [kind, refuse] : refusals) {
        Condition& condition = live(std::string("\"") + kind + "\": {}");
        // Listens for the whole pass, although the callback has nothing to do, so that the
        // condition is tested while somebody waits for it.
        const engine::Subscription listening = condition.OnConditionFulfilledChange([] {});
        refuse();
        EXPECT_TRUE(condition.ConditionFulfilled()) << kind;
        // The refusal is over after one frame; otherwise a lesson would react to it again later.
        Frame();
        EXPECT_FALSE(condition.ConditionFulfilled()) << kind;
    }
}

// Tests components that only the developer's scenes have, or whose effect the shipped rules never cause.
class SparePartsOfAFight : public testing::Test, public TestFight {
protected:
    SparePartsOfAFight() { Begin(); }

    // Registers a design and puts its node into the scene. The node that is made is always called
    // "Spare", so each design given to this method must contain one of that name.
    engine::Node& add(const std::string& node) {
        AddDesign(node, "spare");
        return World.Make("Spare", *Scene->Find("FullscreenLayer"));
    }
    float fillOf(const std::string& node) { return On<engine::Image>(node).Fill; }
};

TEST_F(SparePartsOfAFight, ShowATimerAsCircleImageBarAndNumbers) {
    add(R"({ "name": "Spare", "children": [
        { "name": "Circle", "Image": {}, "StopwatchTimerView": { "_fill": "#Circle" } },
        { "name": "Emptying", "Image": {}, "ImagewatchTimerView": { "_fill": "#Emptying", "_reverse": true } },
        { "name": "Slider", "Image": {}, "Bar": { "Fill": "#Slider" }, "SliderTimerView": { "_slider": "#Slider" } },
        { "name": "Numbers", "Image": {}, "Bar": { "Fill": "#Numbers" },
          "EventTimerView": { "timerUpdatedPercentile": { "#Numbers": "SetValueAtOnce" } } } ] })");
    struct Case {
        float Finished, Circle, Emptying, Slider, Numbers;
    };
    // Circle counts up in whole hundredths, cut and not rounded: 0.256 shows 0.25 and 0.999 shows
    // 0.99. Emptying and Slider show the rest, 1 - 0.256 = 0.744. When the timer has finished,
    // these three jump back to their starting values for the next round, while Numbers passes the
    // value on as it is and stays at 1.
    for (const auto& [finished, circle, emptying, slider, numbers] : {Case{0, 0, 1, 1, 0},
                                                                      {0.256f, 0.25f, 0.744f, 0.744f, 0.256f},
                                                                      {0.999f, 0.99f, 0.001f, 0.001f, 0.999f},
                                                                      {1, 0, 1, 1, 1}}) {
        TimerUpdateEventArgs update;
        update.PercentileFinished = finished;
        // The event is raised directly with nothing but the percentage set, so the fight's own
        // clock has no part in the result.
        Fight().GameTimer.TimerUpdated(update);
        EXPECT_NEAR(fillOf("Circle"), circle, 1e-5f);
        EXPECT_NEAR(fillOf("Emptying"), emptying, 1e-5f);
        EXPECT_NEAR(On<engine::Bar>("Slider").Value(), slider, 1e-5f);
        EXPECT_NEAR(On<engine::Bar>("Numbers").Value(), numbers, 1e-5f);
    }
}

TEST_F(SparePartsOfAFight, PauseAWhileAfterTheyAppearedUnlessTheyHaveGone) {
    for (const bool isClosedEarly : {true, false}) {
        engine::Node& hook =
            add(R"({ "name": "Spare", "SendPauseSignalAfterSeconds": {}, "UnpauseFightOnDestroy": {} })");
        // The pause comes at some point between 3 and 5.5 seconds after the node has appeared.
        // Destroying the node after 3 seconds must cancel it; destroying it later must end the
        // pause that has begun.
        Wait(3);
        if (isClosedEarly) hook.Destroy();
        Wait(2.5);
        EXPECT_EQ(Fight().IsPaused(), !isClosedEarly);
        if (!isClosedEarly) hook.Destroy();
        Frame();
        EXPECT_FALSE(Fight().IsPaused());
    }
}

TEST_F(SparePartsOfAFight, HideWhatMustMakeWayAndShowItAgain) {
    add(R"({ "name": "Spare", "CanvasGroup": {}, "HideInFight": { "_canvasGroup": "#Spare" } })");
    Frame();
    const engine::CanvasGroup& group = On<engine::CanvasGroup>("Spare");
    for (const bool isInFight : {false, true}) {
        // The group reacts to the change itself, so no frame is needed before the checks. It must
        // stop catching the pointer as well, or an invisible group would block what lies below it.
        Observer.IsInFight = isInFight;
        EXPECT_EQ(group.Alpha, isInFight ? 0 : 1);
        EXPECT_EQ(group.CatchesPointer, !isInFight);
    }
}

TEST_F(SparePartsOfAFight, SendGearsFromALaneThatSlowsTheMana) {
    // The fight is paused and the malus events are raised by hand, so the test decides when they
    // come.
    Seen<PauseFightSignal>()(true);
    Fight().Malus.OnMalusChanged(true);
    EXPECT_TRUE(Scene->Find("Malus")->IsActive());
    Fight().Malus.OnLaneMalusChanged(0, true);
    const engine::Node& layer = *Scene->Find("FullscreenLayer");
    ASSERT_EQ(layer.Children().size(), 1);
    // The gear starts above the lane that caused it: lane 0 is the left one, and a pixel of
    // difference is allowed for rounding.
    EXPECT_NEAR(layer.Children()[0]->Position().x, PixelOf("LeftLane").x, 1);
    Wait(1);
    EXPECT_EQ(Heard("mana_missing"), 1) << "the bar flashes when the gear arrives";
    // The gear removes itself when it arrives, within the second that has passed.
    EXPECT_TRUE(layer.Children().empty());
    Fight().Malus.OnMalusChanged(false);
    EXPECT_FALSE(Scene->Find("Malus")->IsActive());
}

TEST_F(SparePartsOfAFight, PublishWhereObjectsOfTheWorldAreSeenOnceOrInEveryFrame) {
    AddDesign(R"([ { "name": "Still", "TransformScreenPositionSetter": { "_key": "ChestSlot" } },
                    { "name": "Followed", "TransformScreenPositionSetter": { "_key": "RegionTown", "_update": true } } ])",
              "spare");
    const auto& positions = Seen<ScreenPositionsRepository>();
    for (const auto& [name, key] : {std::pair{"Still", "ChestSlot"}, {"Followed", "RegionTown"}}) {
        engine::Node& object = World.Make(name, *Scene->Find("Units"));
        Frame();
        // Taken after the first frame, when both objects have published their position once.
        const glm::vec2 before = PixelOf(name);
        EXPECT_EQ(positions.GetPosition(key).ScreenPosition, before) << name;
        object.MoveTo({3, 1, -2});
        Frame();
        // Makes sure that the move can be seen on the screen at all; if the pixel stayed the same,
        // the checks below could not tell the two objects apart.
        EXPECT_NE(PixelOf(name), before);
        // The name is a plain character pointer, so one side has to be a string for the text to be
        // compared and not the address.
        const bool isFollowed = name == std::string("Followed");
        EXPECT_EQ(positions.GetPosition(key).ScreenPosition, isFollowed ? PixelOf(name) : before) << name;
        EXPECT_EQ(positions.GetPosition(key).WorldPosition, glm::vec3(isFollowed ? glm::vec3(3, 1, -2) : glm::vec3(0)));
    }
}

TEST_F(SparePartsOfAFight, ShowAGearThatPulsatesWhileItFills) {
    // The controller is a small stand-alone one: from any state a trigger leads to the state named
    // after it in "Next", so the order of states shows the order of the triggers that the view has
    // sent.
    engine::Node& gear = add(R"([ { "name": "Spare", "Animator": { "Controller": "Pulse" },
                                    "RotatingManaGearView": { "_animator": "#Spare" } },
        { "name": "Pulse", "Controller": {
            "Parameters": { "Unlock": "trigger", "Lock": "trigger", "Fill": "trigger", "Deplete": "trigger",
                            "StartPulsating": "trigger", "CanUse": false, "CannotUse": false, "FillAmount": 0 },
            "Layers": { "All": { "Locked": {}, "Empty": {}, "Filling": {}, "Full": {}, "Any": { "Next": {
                "Empty": ["Unlock", "Deplete"], "Filling": "StartPulsating", "Full": "Fill", "Locked": "Lock" } } } } } } ])");
    ManaPoolViewModel& pool = Fight().Attacker.ManaPool;
    // The second crystal is full at first and is the one that loses its mana when one crystal is
    // depleted.
    ManaGearModel& crystal = pool.ManaCrystals()[1];
    gear.Get<RotatingManaGearView>()->BindTo(crystal);
    const engine::Animator& animator = On<engine::Animator>("Spare");
    Frame();
    EXPECT_EQ(animator.State(), "Full");

    pool.DepleteManaCrystals(1);
    float fill = 0;
    std::string states;
    for (int frame = 0; frame < 600 && states != "Empty Filling Full "; ++frame) {
        Frame();
        fill = std::max(fill, animator.Get("FillAmount"));
        // Adds a state when it differs from the last one written, so a state that lasts many
        // frames appears once. The space after each name keeps the names apart in the comparison.
        if (!states.ends_with(animator.State() + ' ')) states += animator.State() + ' ';
    }
    EXPECT_EQ(states, "Empty Filling Full ");
    // Shows that the view has also passed on the growing amount and not just the triggers.
    EXPECT_GT(fill, 0.9f);
}

TEST_F(SparePartsOfAFight, DestroyTheirNodeAWhileAfterTheyWerePrimed) {
    // The Ref becomes empty when the node is destroyed, so the node's end can be checked without
    // touching it.
    const engine::Ref<engine::Node> effect = &add(R"({ "name": "Spare", "DestroyAfterSeconds": { "_seconds": 0.5 } })");
    // Twice the given time passes without effect, because the countdown begins with Prime. After
    // that the node is still there at 0.4 seconds and gone at 0.6.
    Wait(1);
    ASSERT_TRUE(effect);
    effect->Get<DestroyAfterSeconds>()->Prime();
    Wait(0.4);
    EXPECT_TRUE(effect);
    Wait(0.2);
    EXPECT_FALSE(effect);
}

}
