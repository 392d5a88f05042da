/*
 * Checks how conditions wake, combine and report changes, and how buttons and views obey them.
 * Tests add conditions as design entries, fetch them by name with Live, and flip levers or change
 * nodes to see what follows. Much depends on timing: whether somebody listened before the change,
 * and whether a frame has passed since.
 */
#include "conditions_fixture.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/messaging_service.hpp"
#include "foundation/setup.hpp"
#include "shell/conditions/blockable_buttons.hpp"
#include "shell/views/setup.hpp"
#include "shell/views/views.hpp"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

TEST_F(ConditionsTest, SetsTellOnlyRealChangesAndWatchTheirMembersOnlyWhileHeard) {
    // Holds when A holds together with B or C.
    Add(R"({ "name": "Set", "ConditionSet": { "_set": ["A", { "OrConditionSet": { "_set": ["B", "C"] } }] } })");
    std::vector<bool> heard;
    auto first = Live("Set").OnConditionFulfilledChange([&] { heard.push_back(Live("Set").ConditionFulfilled()); });
    // This second listener does nothing but keep the set awake after the first one has left.
    auto second = Live("Set").OnConditionFulfilledChange([] {});

    // B alone changes nothing, A makes the set true, and C adds nothing new. When B goes, C still
    // carries the inner set. So one change is heard, until C goes as well.
    for (const char* lever : {"B", "A", "C"}) Set(lever);
    Set("B", false);
    EXPECT_THAT(heard, ElementsAre(true));
    Set("C", false);
    EXPECT_THAT(heard, ElementsAre(true, false));

    first.End();
    // The nested members stay active as long as one listener of the outer set remains, and go to
    // sleep with the last.
    EXPECT_TRUE(Live<Lever>("C").IsActive);
    second.End();
    EXPECT_FALSE(Live<Lever>("C").IsActive);
}

TEST_F(ConditionsTest, AListenerMayLeaveWhileTheConditionWakes) {
    Add(R"({ "name": "Set", "OrConditionSet": { "_set": ["A", "B"] } })");
    // A holds before anybody listens, so the set finds itself fulfilled while it wakes up.
    Set("A");
    // The listener adds another watcher and ends it at once, in the middle of the waking. That
    // must not put the members to sleep, since the outer subscription still stands.
    auto listening = Live("Set").OnConditionFulfilledChange([&] { Live("Set").Watch([] {}).End(); });
    EXPECT_TRUE(Live<Lever>("B").IsActive);
    listening.End();
    EXPECT_FALSE(Live<Lever>("B").IsActive);
}

TEST_F(ConditionsTest, EmptySetsAndMissingNames) {
    Add(R"({ "name": "All", "ConditionSet": {} }, { "name": "Any", "OrConditionSet": {} },
           { "name": "Broken", "ConditionSet": { "_set": ["Alll"] } })");
    // With no members, "all of them" is true and "one of them" is false.
    EXPECT_TRUE(Live("All").ConditionFulfilled());
    EXPECT_FALSE(Live("Any").ConditionFulfilled());
    // The second attempt must fail like the first, so a failed creation may not leave a half-made
    // condition behind under its name. The message suggests the closest known name, All for Alll.
    for (int attempt = 0; attempt < 2; ++attempt)
        EXPECT_THAT([&] { Live("Broken"); }, ThrowsMessage<std::exception>(HasSubstr("is it All?")));
}

TEST_F(ConditionsTest, PopupsAreCountedAlsoBeforeAnybodyAsksAndNamedNodesOnlyAfter) {
    Add(R"({ "name": "NoPopup", "PopupViewEnabledCondition": { "_shouldBeEnabled": false } },
           { "name": "OneIsOn", "SceneObjectWithNameEnabledCondition": { "_objectName": "One" } })");
    Show(R"({ "name": "One", "PopupViewEnabledSignaler": {}, "SceneObjectEnabledSignaler": {} },
            { "name": "Two", "PopupViewEnabledSignaler": {}, "SceneObjectEnabledSignaler": {} })");
    // One is switched on, but it appeared before this condition was first asked for, so the
    // condition has not noticed it.
    EXPECT_FALSE(Live("OneIsOn").ConditionFulfilled());
    Find("One").SetActive(false);
    // This condition is asked for the first time as well, yet it knows that Two is still open.
    EXPECT_FALSE(Live("NoPopup").ConditionFulfilled());
    // The named condition exists by now and hears of this change.
    Find("One").SetActive(true);
    Find("Two").Destroy();
    Pass();
    EXPECT_TRUE(Live("OneIsOn").ConditionFulfilled());
    // Two was destroyed and not switched off, and must have left the count all the same. With One
    // off, no popup remains.
    Find("One").SetActive(false);
    EXPECT_TRUE(Live("NoPopup").ConditionFulfilled());
}

TEST_F(ConditionsTest, ACopyOfATemplateIsNoticedFromItsFirstFrameOn) {
    Add(R"({ "name": "Card", "SceneObjectEnabledSignaler": {} },
           { "name": "ACardIsThere", "PrefabInstanceEnabledCondition": { "_template": "Card" } })");
    // This first question also creates the condition, before the copy exists.
    EXPECT_FALSE(Live("ACardIsThere").ConditionFulfilled());
    engine::Node& card = engine::Template<engine::Node>{"Card"}.Create(_world.Root());
    // The new copy counts after a frame, while switching it off and on below takes effect at once.
    Pass();
    EXPECT_TRUE(Live("ACardIsThere").ConditionFulfilled());
    card.SetActive(false);
    EXPECT_FALSE(Live("ACardIsThere").ConditionFulfilled());
    card.SetActive(true);
    EXPECT_TRUE(Live("ACardIsThere").ConditionFulfilled());
}

TEST_F(ConditionsTest, ATapOnAPopupsButtonHoldsForHalfASecond) {
    foundation::Register(_design);
    MessagingService messages;
    _context.Instance(messages);
    _context.Single<AsyncProcessor>();
    Add(R"({ "name": "Collected", "PopupCollectButtonTapedCondition": {} },
           { "name": "Closed", "PopupCloseButtonTapedCondition": {} })");
    // Both subscriptions are kept to the end of the test, so the conditions are listening when the
    // taps come.
    const auto collecting = Live("Collected").OnConditionFulfilledChange([] {});
    const auto closing = Live("Closed").OnConditionFulfilledChange([] {});
    const auto state = [&] {
        return std::pair(Live("Collected").ConditionFulfilled(), Live("Closed").ConditionFulfilled());
    };
    messages.Broadcast(GeneralEvents::PopupCollectButtonTaped);
    // Taps on collect come at frames 0 and 18, the one on close at 18. At frame 24 both hold. At
    // 34 the first half second is over, and the second tap has not prolonged it. At 54 the close
    // button's has run out too.
    Pass(18);
    messages.Broadcast(GeneralEvents::PopupCollectButtonTaped);
    messages.Broadcast(GeneralEvents::PopupCloseButtonTaped);
    Pass(6);
    EXPECT_EQ(state(), std::pair(true, true));
    Pass(10);
    EXPECT_EQ(state(), std::pair(false, true)) << "the first tap's half second is over";
    Pass(20);
    EXPECT_EQ(state(), std::pair(false, false));
}

TEST_F(ConditionsTest, ButtonsFollowTheirBlocksAndUnlocks) {
    // Military depends on A. Wonder is listed without a condition, which is different from not
    // being listed.
    Add(R"({ "name": "UnlockConditionTemplates",
             "UnlockConditionTemplates": { "Conditions": { "Military": "A", "Wonder": null } } })");
    Show(R"({ "name": "Mill", "Button": {}, "BlockableButton": { "_blockableID": { "SelectProducer": "Mill" } } },
            { "name": "Padlock", "DestroyOnConditionTrue": { "_conditionTemplate": "A" } },
            { "name": "Army", "Button": {}, "BlockAndUnlockableButton": { "_blockableID": "SideMenuMilitaryButton",
                                                                         "_unlockConditionType": "Military" } })");
    const auto usable = [&] {
        return std::pair(Get<engine::Button>("Mill").CanBeUsed(), Get<engine::Button>("Army").CanBeUsed());
    };
    auto& blockables = _context.Get<BlockableService>();
    // Nothing is blocked yet, but Army still lacks its unlock condition.
    EXPECT_EQ(usable(), std::pair(true, false));
    // Being spared from the block is not enough for Army as long as A does not hold.
    blockables.BlockAllBut({GlobalBlockableID::SideMenuMilitaryButton});
    EXPECT_EQ(usable(), std::pair(false, false));
    Set("A");
    // The unlock and the removal of the padlock are checked after a frame.
    Pass();
    EXPECT_EQ(usable(), std::pair(false, true));
    EXPECT_FALSE(_world.Root().Find("Padlock"));
    blockables.BlockAllBut({SelectProducerID(ProducerType::Mill)});
    EXPECT_EQ(usable(), std::pair(true, false));

    auto& unlocks = _context.Get<UnlockConditionsTemplateRepository>();
    // A null entry counts as unlocked, while a type without an entry is an error.
    EXPECT_TRUE(unlocks.IsUnlocked(UnlockConditionType::Wonder));
    EXPECT_THAT([&] { unlocks.IsUnlocked(UnlockConditionType::TownZoom); },
                ThrowsMessage<std::exception>("There is no condition for unlockConditionType TownZoom"));
}

TEST(Blockables, AnExclusiveBlockHoldsForIDsSeenLaterButSparesTheDefaults) {
    BlockableService blockables;
    // Gives the first letters of the blocked ids, so "TSO" means that only BackAction is free.
    const auto blocked = [&] {
        std::string names;
        for (const char* id : {"BackAction", "TownCameraMove", "Spared", "Other"})
            if (blockables.IsBlockableIDBlocked(id)) names += id[0];
        return names;
    };
    blockables.BlockAllBut({"Spared"});
    // BackAction and TownCameraMove are spared by default, although the call does not name them.
    EXPECT_EQ(blocked(), "O");
    // Removing a default leaves the current block as it is. It shows from the next block on.
    blockables.RemoveDefaultUnblockID({"TownCameraMove"});
    EXPECT_EQ(blocked(), "O");
    blockables.BlockAllBut({});
    EXPECT_EQ(blocked(), "TSO");
    // Here the defaults are blocked too, so only the named id stays free.
    blockables.BlockAllBut({"Other"}, BlockableService::Defaults::BlockedToo);
    EXPECT_EQ(blocked(), "BTS");
    blockables.UnblockEverything();
    EXPECT_EQ(blocked(), "");
    EXPECT_FALSE(blockables.IsBlockableIDBlocked("New"));
}

TEST_F(ConditionsTest, ViewsOpenByThemselvesOneAFrameAndConditionsFollowThem) {
    shell::views::Register(_design);
    _context.Single<ViewService>();
    _context.Single<BackActionService>();
    Add(R"({ "name": "Shop", "ViewActiveCondition": { "_viewType": "ShopScreen" } },
           { "name": "NoScreen", "ViewActiveCondition": { "_shouldBeActive": false } }, { "name": "Page", "View": {} })");
    const auto state = [&] {
        return std::pair(Live("Shop").ConditionFulfilled(), Live("NoScreen").ConditionFulfilled());
    };
    EXPECT_EQ(state(), std::pair(false, true));
    // C holds before the displayer appears. The first entry uses it both for showing and for not
    // showing any more, and the latter wins.
    Set("C");
    Show(
        R"({ "ViewStack": { "_type": "ScreenStack", "_templates": { "ShopScreen": "Page", "SettingsScreen": "Page" } } },
            { "ConditionalViewDisplayer": { "_entries": [
              { "_viewType": "ShopScreen", "_showCondition": "C", "_dontShowAnymoreCondition": "C" },
              { "_viewType": "ShopScreen", "_showCondition": "A", "_dontShowAnymoreCondition": "B" },
              { "_viewType": "SettingsScreen", "_showCondition": "A", "_dontShowAnymoreCondition": "B" } ] } })");
    Pass(3);
    EXPECT_EQ(state(), std::pair(false, true));
    // A flickers within a single frame. This must not line the shop up twice.
    for (const bool isOn : {true, false, true}) Set("A", isOn);
    Pass(2);
    EXPECT_EQ(state(), std::pair(true, false));
    // The settings screen has opened over the shop and stays in front. A second request for the
    // shop would show in one of these frames.
    for (int frame = 0; frame < 3; ++frame) {
        Pass();
        EXPECT_EQ(state(), std::pair(false, false));
    }
}
