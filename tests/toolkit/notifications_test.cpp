/*
 * Drives a column of notification tabs with requests, taps and passing frames, and checks which
 * tabs stand there and where. A request in NotificationsData gets a tab if Column allows its type
 * and has room; the helpers then read the living tabs in the column's order. Places are compared
 * exactly, so the checks fall at moments when the tabs stand still.
 */
#include "engine/design/register.hpp"
#include "engine/motion/animator.hpp"
#include "engine/ui/button.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/conditions/celebrations.hpp"
#include "toolkit/notifications/column.hpp"
#include "toolkit/notifications/views.hpp"
#include "toolkit_fixture.hpp"

using testing::ElementsAre, testing::IsEmpty;
using enum NotificationType;

namespace {

// Requests another tab while its own tab is being created.
class Asking : public engine::Component {
public:
    // The request comes while the column is still making this tab, so the column is entered again
    // before its first change is done.
    void Construct(NotificationsData& requests) { requests.Request({BossTown, {"Tab"}}); }

private:
    DESCRIBE(Asking, ())
};

// A column with room for three tabs, each 300 units wide.
class Notifications : public ToolkitTest {
protected:
    Notifications() {
        _design.Register<Asking>();
        _context.Single<MessagingService>();
        _context.Single<NotificationsData>();
        _context.Single<ComponentEnabledSignal>();
        _context.Single<Celebrations>();
        // Way is the part that slides, and its x is what PlacesAfter reads. In TabMotion, Gone can
        // be reached only from Out, so a tab resting in In needs Display before Destroy can take
        // it away; the clip of Gone then calls deconstruct at 0.5.
        _design.Add(R"([
            { "name": "Tab", "Button": {}, "TweenAnimatedNotification": { "_container": "#Way" },
              "children": [ { "name": "Way", "Rect": { "width": 300 } } ] },
            { "name": "LeftTab", "use": "Tab", "TweenAnimatedNotification": { "_animationSide": "Left" } },
            { "name": "OnceTab", "use": "Tab", "TweenAnimatedNotification": { "_destroyAfterActivation": true } },
            { "name": "LeavingTab", "use": "Tab", "TweenAnimatedNotification": { "_leavesWithRequest": true } },
            { "name": "AnimatedTab", "Button": {}, "Animator": { "Controller": "TabMotion" },
              "AnimatorAnimatedNotification": { "_animator": "#AnimatedTab", "_destroyAfterActivation": true } },
            { "name": "TabMotion", "Controller": { "Parameters": { "Display": false, "Destroy": "trigger" }, "States": {
                "In": { "Next": { "Out": "Display" } },
                "Out": { "Next": { "In": "!Display", "Gone": "Destroy" } },
                "Gone": { "Clip": { "Calls": [[0.5, "deconstruct"]] } } } } },
            { "name": "AskingTab", "use": "Tab", "Asking": {} },
            { "name": "LevelUpTapped", "NotificationActivatedCondition": { "_type": "LevelUp" } } ])",
                    "tabs");
        // The types stand in the column in this order, whatever the order of the requests. Shop is
        // missing, so its requests get no tab.
        Show(R"({ "name": "Column", "NotificationContainerViewModel": {
            "_notificationTypesAllowed": ["BossTown", "LevelUp", "Tutorial"] } })");
    }

    NotificationsData& Requests() { return _context.Get<NotificationsData>(); }
    NotificationsData::Entry Add(NotificationType type, const std::string& view = "Tab") {
        const auto request = std::make_shared<NotificationData>(NotificationData{type, {view}});
        Requests().AddDisplayRequestedNotification(request);
        return request;
    }
    std::vector<GameNotification*> Tabs() {
        auto tabs = Find("Column").GetAll<GameNotification>();
        // A destroyed tab can still be among the column's components, and counting it would shift
        // the indexes that Tap uses.
        std::erase_if(tabs, std::mem_fn(&GameNotification::IsDestroyed));
        return tabs;
    }
    std::vector<const NotificationData*> Shown() {
        std::vector<const NotificationData*> shown;
        for (const GameNotification* tab : Tabs()) shown.push_back(&tab->GetNotificationData());
        return shown;
    }
    void Tap(int index) { Tabs().at(index)->Owner().Get<engine::Button>()->OnClick(); }
    std::vector<float> PlacesAfter(double seconds) {
        // Sixty frames make a second, and fractions of a frame are cut off: 1.5 seconds are 90
        // frames.
        Pass(int(seconds * 60));
        std::vector<float> places;
        for (const GameNotification* tab : Tabs())
            places.push_back(tab->Owner().Find("Way")->Get<engine::Rect>()->AnchoredPosition().x);
        return places;
    }
};

TEST_F(Notifications, WaitOutsideUntilACelebrationIsOver) {
    engine::Subscription celebration = _context.Get<Celebrations>().Begin();
    Add(LevelUp);
    EXPECT_THAT(PlacesAfter(2), ElementsAre(75));
    celebration.End();
    EXPECT_THAT(PlacesAfter(1.5), ElementsAre(-280));
}

TEST_F(Notifications, TheFirstThatFitAreShownInTheColumnsOrderAndTheOthersMoveUp) {
    const auto foreign = Add(Shop), viewless = Add(LevelUp, "");
    // Task, first and second come before boss and fill the three places. When the tab of first is
    // destroyed its request goes too, and boss moves up to the front because of its type. With
    // room for one, task stays as the oldest request that can be shown.
    const auto task = Add(Tutorial), first = Add(LevelUp), second = Add(LevelUp), boss = Add(BossTown);
    // Adding the same request again leaves a single entry.
    Requests().AddDisplayRequestedNotification(task);
    EXPECT_THAT(Shown(), ElementsAre(first.get(), second.get(), task.get()));

    Tabs()[0]->deconstruct();
    EXPECT_THAT(Shown(), ElementsAre(boss.get(), second.get(), task.get()));
    EXPECT_THAT(Requests().RequestedDisplayNotifications(), ElementsAre(foreign, viewless, task, second, boss));

    auto& column = Get<NotificationContainerViewModel>("Column");
    column.SetMaximalDisplayedNotifications(1);
    EXPECT_THAT(Shown(), ElementsAre(task.get()));
    column.SetMaximalDisplayedNotifications(3);
    EXPECT_THAT(Shown(), ElementsAre(boss.get(), second.get(), task.get()));
}

TEST_F(Notifications, ATabMayAskForAnotherWhileItIsMade) {
    const auto asking = Add(LevelUp, "AskingTab");
    EXPECT_THAT(Shown(), ElementsAre(Requests().Find(BossTown).get(), asking.get()));
}

TEST_F(Notifications, SlideOutRestAndLeaveAStripOnEitherSide) {
    Add(LevelUp);
    Add(Tutorial, "LeftTab");
    // On the right a tab of 300 units is out at 20 - 300 = -280 and rests at -75. On the left it
    // is out at 0 and rests at 75 - 300 = -225, so both leave a strip of 75.
    EXPECT_THAT(PlacesAfter(1.5), ElementsAre(-280, 0));
    EXPECT_THAT(PlacesAfter(2), ElementsAre(-75, -225));
    Tap(0);
    Tabs()[1]->KeepOut(true);
    EXPECT_THAT(PlacesAfter(1.5), ElementsAre(-280, 0));
    EXPECT_THAT(PlacesAfter(5), ElementsAre(-75, 0));
    Tabs()[1]->KeepOut(false);
    EXPECT_THAT(PlacesAfter(1.5), ElementsAre(-75, -225));
}

TEST_F(Notifications, StayAtTheEdgeWhenTheyAreResizedWhileTheyAreShown) {
    Add(LevelUp);
    for (const float width : {500.f, 200.f}) {
        Tap(0);
        Pass(30);
        Tabs()[0]->Owner().Find("Way")->Get<engine::Rect>()->SetSizeDelta({width, 0});
        EXPECT_THAT(PlacesAfter(0.1), ElementsAre(20 - width));
    }
    EXPECT_THAT(PlacesAfter(5), ElementsAre(-75));
}

TEST_F(Notifications, OneForASingleUseGoesAfterItsTapUnlessItsExitIsInterrupted) {
    Add(LevelUp, "OnceTab");
    EXPECT_THAT(PlacesAfter(4), ElementsAre(-75));
    Tap(0);
    Pass(150);
    // This tap comes 2.5 seconds after the first and interrupts the exit, so the tab slides out
    // once more and is gone 3.5 seconds later.
    Tap(0);
    EXPECT_THAT(PlacesAfter(1.5), ElementsAre(-280));
    EXPECT_THAT(PlacesAfter(2), IsEmpty());
    EXPECT_FALSE(Requests().ContainsNotificationOfType(LevelUp));
}

TEST_F(Notifications, AnAnimatorShowsHidesAndRemovesItsTab) {
    Add(LevelUp, "AnimatedTab");
    const engine::Animator& animator = *Tabs().at(0)->Owner().Get<engine::Animator>();
    Pass(60);
    EXPECT_EQ(animator.State(), "Out");
    Pass(120);
    EXPECT_EQ(animator.State(), "In");
    Tap(0);
    Pass(180);
    EXPECT_THAT(Tabs(), IsEmpty());
}

TEST_F(Notifications, AWithdrawnRequestTakesOnlyATabThatLeavesWithIt) {
    const auto staying = Add(LevelUp);
    Add(LevelUp, "LeavingTab");
    const auto task = Add(Tutorial), waiting = Add(Tutorial);
    Pass(90);
    // The tab of staying keeps its place without a request, the LeavingTab goes in spite of the
    // tap, and so there is room for waiting, the fourth in line.
    Requests().RemoveAllNotifications(LevelUp);
    Pass(10);
    Tap(1);
    Pass(60);
    EXPECT_THAT(Shown(), ElementsAre(staying.get(), task.get(), waiting.get()));
}

TEST_F(Notifications, EveryTapPulsesTheConditionOfItsType) {
    Add(LevelUp);
    Add(Tutorial);
    ConditionsData conditions(_design, _context);
    Condition& tapped = conditions.At<Condition>("LevelUpTapped");
    std::vector<bool> values;
    const auto listening = tapped.OnConditionFulfilledChange([&] { values.push_back(tapped.ConditionFulfilled()); });
    // Tab 0 is the LevelUp and pulses twice, giving true and false each time; the tap on the
    // Tutorial at 1 adds nothing.
    for (const int tab : {0, 1, 0}) Tap(tab);
    EXPECT_THAT(values, ElementsAre(true, false, true, false));
}

}
