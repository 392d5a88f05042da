/*
 * Plays visits to a town through mouse, wheel and back key and checks what the player would see
 * and hear. Each test gets a fresh kingdom from TestTown, prepares economy or unlock conditions,
 * calls Enter, and lets frames pass where taps, camera moves and effects need time. Results are
 * read from active nodes, from the selected ID in the town's data, from the announcements and from
 * the sounds recorded by Ear. The town's data outlives a visit, while its nodes and view models do
 * not.
 */
#include <gmock/gmock.h>
#include <malloc.h>

#include <glm/geometric.hpp>

#include "economy/blueprints.hpp"
#include "economy/town_building.hpp"
#include "economy/towns.hpp"
#include "economy/wallets.hpp"
#include "engine/design/register.hpp"
#include "engine/motion/animator.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/scenery/views.hpp"
#include "engine/ui/label.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/conditions/unlocks.hpp"
#include "shell/views/back_actions.hpp"
#include "test_town.hpp"
#include "toolkit/camera/camera_handler.hpp"
#include "toolkit/camera/focus_points.hpp"
#include "toolkit/layout/screen_positions.hpp"
#include "toolkit/selection.hpp"
#include "town_view/buildings.hpp"

using testing::Contains, testing::ElementsAre, testing::Not, testing::StartsWith;
using enum ProducerType;

namespace {

// A condition that the test sets, in place of what the player must do first.
struct Lesson : Condition {
    using Condition::setFulfilled;
    // Nothing is watched here, so the condition changes only when a test calls setFulfilled, which
    // the using line makes public.
    void Activate() override {}
    DESCRIBE(Lesson, (), Condition)
};

class TownScene : public testing::Test, public TestTown {
protected:
    TownScene() {
        _announcements = Get<MessagingService>().Subscribe(TownEvents::BuildingSelected,
                                                           [this](const std::string& id) { _announced.push_back(id); });
    }

    void Mouse(glm::vec2 pixel, bool isDown) {
        Seen<engine::Input>().MoveMouse(pixel);
        Seen<engine::Input>().SetButton(engine::MouseButton::Left, isDown);
        Frames(1);
    }
    // Press and release each get a frame of their own, and the place is projected anew for each.
    // The 70 frames after them, a little over a second, give the camera time to reach a selected
    // building.
    void Tap(const glm::vec3& place) {
        for (const bool isDown : {true, false}) Mouse(*Seen<engine::Camera>().ToScreen(place), isDown);
        Frames(70);
    }
    void Tap(const std::string& lot) { Tap(Lot(lot).Position() + glm::vec3(0, 0.5f, 0)); }
    void TapMarket() { Tap(Visit->Find("Fountain")->Position()); }

    // Returns which gestures the camera follows: a drag, a turn of the wheel, or both.
    std::string Follows() {
        // Any difference from these two values counts as following, so the camera must be at rest
        // when this is called.
        const glm::vec3 target = Target();
        const float zoom = Zoom();
        // The last position comes twice, so the pointer rests for a frame before the button is
        // released.
        for (const float x : {500, 520, 540, 540}) Mouse({x, 900}, true);
        Mouse({540, 900}, false);
        Seen<engine::Input>().TurnWheel(-1);
        Frames(60);
        return std::string(Target() != target ? "drag" : "") + (Zoom() != zoom ? "wheel" : "");
    }
    glm::vec3 Target() { return Seen<LookAtTarget>().Node->Position(); }
    float Zoom() { return Seen<CameraHandler>().CurrentCameraZoom(); }

    // Returns 0 while the building site shows. Exactly one of building and site may be active, and
    // the 30 frames let a change of look finish first.
    int Look(const std::string& lot) {
        Frames(30);
        engine::Node& building = *Lot(lot).Find("Building");
        EXPECT_NE(building.IsActive(), Shows(lot, "Site"));
        return building.IsActive() ? building.Get<engine::ModelView>()->Look() : 0;
    }
    bool IsThere(const std::string& node) { return Visit->Find(node)->IsActive(); }
    bool Shows(const std::string& lot, const std::string& part) { return Lot(lot).Find(part)->IsActive(); }
    // Takes the sounds out of the list, so a call returns those since the call before, including
    // the frame it runs itself.
    std::vector<std::string> Heard() {
        Frames(1);
        return std::exchange(Ear->Started, {});
    }
    void SetLevel(int level) { Get<TownLevelService>().SetLevel(First, level); }

    // This refers to the town's own data, so it shows the current ID at any time, and an empty
    // text when nothing is selected.
    const std::string& _selected = First.ObjectSelectionData.SelectedObjectSelectableID;
    BlockableService& _blockables = Get<BlockableService>();
    std::vector<std::string> _announced;
    // Declared after _announced and so destroyed before it, because the callback writes to that
    // list.
    engine::Subscription _announcements;
};

TEST_F(TownScene, ATapSelectsAndTheSameBuildingTheGroundOrTheBackKeyClears) {
    // A farm with a level answers a tap with its own sound, while the well, not built yet, sounds
    // like a site.
    Buy(Farm, 1);
    Enter();
    std::vector<ProducerViewModel*> producers;
    const auto listening = Get<MessagingService>().Subscribe(
        ProducerEvents::ProducerSelectionChange, [&](ProducerViewModel* now, TownData&) { producers.push_back(now); });

    Tap("Farm");
    EXPECT_TRUE(Shows("Farm", "Ring"));
    EXPECT_LT(glm::distance(Target(), Lot("Farm").Position()), 1.5);
    EXPECT_THAT(Heard(), Contains("select_farm"));
    Tap("Well");
    EXPECT_FALSE(Shows("Farm", "Ring"));
    EXPECT_THAT(Heard(), Contains("select_site"));
    Tap("Well");
    EXPECT_FALSE(Shows("Well", "Ring"));
    EXPECT_THAT(Heard(), Not(Contains(StartsWith("select"))));
    Tap("Well");
    TapMarket();
    Tap("Well");
    Seen<BackActionService>().PerformBackAction();
    Seen<BackActionService>().PerformBackAction();  // nothing is selected any more, so this does nothing

    // Going straight from farm to well announces only the well, with no empty ID between. The
    // three empty IDs are the three ways to clear: the same building, the ground and the key.
    EXPECT_THAT(_announced, ElementsAre("Farm", "Well", "", "Well", "", "Well", ""));
    auto* const well = Seen<BuildingViewModelHandler>().GetViewModelForLocationID(Well);
    EXPECT_THAT(producers,
                ElementsAre(Lot("Farm").Get<ProducerViewModel>(), well, nullptr, well, nullptr, well, nullptr));
}

TEST_F(TownScene, ATutorialDecidesWhatIsSelectedAndWhatStaysSo) {
    Enter();
    // With all but farm and well blocked, a tap on the mill does nothing, and neither the ground,
    // the key nor a second tap on the farm clears the selection. Only the change from farm to well
    // goes through.
    _blockables.BlockAllBut({SelectProducerID(Farm), SelectProducerID(Well)});
    Tap("Mill");
    Tap("Farm");
    TapMarket();
    Tap("Farm");
    Tap("Well");
    Seen<BackActionService>().PerformBackAction();
    EXPECT_THAT(_announced, ElementsAre("Farm", "Well"));
    _blockables.UnblockEverything();
    Seen<BackActionService>().PerformBackAction();
    EXPECT_THAT(_announced, ElementsAre("Farm", "Well", "")) << "the key still closes what the tutorial has kept open";

    Seen<ObjectSelectionService>().Select(nullptr, First.ObjectSelectionData, ObjectSelectionService::Blocks::Ignored);
    EXPECT_EQ(_selected, "");
}

TEST_F(TownScene, ANodeCanClearTheSelectionForGoodOrUntilTheNextVisit) {
    Design.Add(R"([ { "name": "ForNow", "DeselectProducerOnDestroy": {} },
        { "name": "ForGood", "DeselectBuildingInTownOnStart": {} },
        { "name": "OnFarm", "ProducerSelectedCondition": { "_townID": "GrasSettingTown1", "_selectableID": "Farm" } } ])",
               "steps");
    Enter();
    Condition& onFarm = Get<ConditionsData>().At<Condition>("OnFarm");
    for (const auto& [step, kept] : {std::pair("ForNow", "Farm"), {"ForGood", ""}}) {
        // After the first round the ID is still stored, but the building no longer counts as
        // selected. The tap in the second round therefore selects the farm again instead of
        // clearing it.
        Tap("Farm");
        EXPECT_TRUE(onFarm.ConditionFulfilled()) << step;
        // The node is gone after 0.1 s, well within the 30 frames, so both the step that acts on
        // start and the one that acts on destruction have done their part.
        World.Make(step, *Visit).DestroyAfter(0.1);
        Frames(30);
        EXPECT_FALSE(onFarm.ConditionFulfilled()) << step;
        EXPECT_FALSE(Shows("Farm", "Ring")) << step;
        EXPECT_EQ(_selected, kept);
    }
}

TEST_F(TownScene, SelectionAndCameraAreAsThePlayerHasLeftThem) {
    Enter();
    Seen<CameraFocusPointsRepository>().Focus(CameraFocusPointID::TownOverview, {});
    Frames(1);
    const glm::vec3 target = Target();
    const float zoom = Zoom();
    Leave();

    // After the town was left, these calls must do nothing.
    Seen<CameraService>().MoveTo({9, 0, 9}, 0);
    // With the visit destroyed, Seen asks the device's container, whose services live on without a
    // town to act on.
    Seen<CameraFocusPointsRepository>().Focus(CameraFocusPointID::FarmMillTutorial, {});
    EXPECT_EQ(Seen<BuildingViewModelHandler>().GetViewModelForLocationID(Farm), nullptr);
    EXPECT_FALSE(Seen<ScreenPositionsRepository>().HasKey("Farm"));

    Enter();
    // The two frames of Enter are too few to bring the zoom back; the camera glides to where it
    // was left within the next second.
    EXPECT_NE(Zoom(), zoom);
    Frames(60);
    EXPECT_LT(glm::distance(Target(), target), 0.01);
    EXPECT_FLOAT_EQ(Zoom(), zoom);

    Tap("Bakery");
    Leave();
    Heard();
    // Everything is blocked, yet the bakery must be selected again, so restoring a selection may
    // not depend on what the player is allowed to select.
    _blockables.BlockAllBut({});
    Enter();
    Frames(2);
    EXPECT_EQ(First.ObjectSelectionData.SelectedObject->Get(), Lot("Bakery").Get<ISelectableObject>());
    EXPECT_TRUE(Shows("Bakery", "Ring"));
    EXPECT_THAT(Heard(), Not(Contains(StartsWith("select"))));

    _blockables.UnblockEverything();
    Seen<ObjectSelectionService>().Select(Lot("Well").Get<ISelectableObject>(), First.ObjectSelectionData);
    EXPECT_THAT(Heard(), Contains("select_site")) << "only its return is silent";
}

TEST_F(TownScene, WithoutAConditionTheCameraStaysWhenABuildingIsSelected) {
    // With null in place of a condition set, a building is still selected, but the camera does not
    // go to it.
    LockUntil(R"("TownScrolling": null, "TownZoom": null, "ProducerFocusOnSelection": null)");
    Enter();
    const glm::vec3 start = Target();
    Tap("Farm");
    EXPECT_EQ(_selected, "Farm");
    EXPECT_EQ(Target(), start);
}

TEST_F(TownScene, GesturesWaitForTheirUnlockingAndPauseWhileBlocked) {
    // The type must be registered before designs that name it are added.
    Design.Register<Lesson>();
    Design.Add(R"([ { "name": "First", "Lesson": {} }, { "name": "Second", "Lesson": {} } ])", "lessons");
    LockUntil(R"("TownScrolling": "First", "TownZoom": "Second", "ProducerFocusOnSelection": "Second")");
    const auto learn = [&](const char* name, bool is) { Get<ConditionsData>().At<Lesson>(name).setFulfilled(is); };
    Enter();
    const glm::vec3 start = Target();
    Tap("Farm");
    EXPECT_EQ(Target(), start);
    EXPECT_EQ(Follows(), "");
    learn("First", true);
    EXPECT_EQ(Follows(), "drag");
    // Taking the first condition back does not lock scrolling again: what was once unlocked stays
    // unlocked.
    learn("First", false);
    learn("Second", true);
    EXPECT_EQ(Follows(), "dragwheel");

    _blockables.SetBlockable(TownBlockableID::TownCameraMove, true);
    EXPECT_EQ(Follows(), "wheel");
    _blockables.SetBlockable(TownBlockableID::TownCameraZoom, true);
    EXPECT_EQ(Follows(), "");
    // The blocks hold back gestures only; a zoom asked for by code still takes place at once.
    Seen<CameraService>().ZoomTo(0.9f, 0);
    EXPECT_FLOAT_EQ(Zoom(), 0.9f);
}

TEST_F(TownScene, AProducerLooksAndSoundsLikeItsLevel) {
    Enter();
    // The levels add up: the farm goes to 1, 14, 15 and 55. Its second look comes at 15, so the 13
    // levels before change nothing and one more does. The mill leaps from 0 to 20, which sounds
    // like building and upgrading but not like a new look.
    const struct {
        ProducerType Type;
        int Levels, Look;
        std::vector<std::string> Sounds;
    } purchases[] = {{Farm, 1, 1, {"build_done"}},
                     {Farm, 13, 1, {"upgrade"}},
                     {Farm, 1, 2, {"upgrade", "new_look"}},
                     {Farm, 40, 2, {"upgrade"}},  // the third look needs the blueprint
                     {Mill, 20, 2, {"upgrade", "build_done"}}};
    EXPECT_EQ(Look("Farm"), 0);
    for (const auto& [type, levels, look, sounds] : purchases) {
        SCOPED_TRACE(levels);
        // Drops the sounds of entering and of the frames that Look has run, so only the next
        // purchase is heard.
        Heard();
        Buy(type, levels);
        const std::vector<std::string> heard = Heard();
        // The matcher gives true or false and the count 1 or 0, so the comparison catches a
        // missing sound as well as one that does not belong.
        for (const std::string sound : {"build_done", "upgrade", "new_look"})
            EXPECT_EQ(testing::Value(heard, Contains(StartsWith(sound))), std::ranges::count(sounds, sound)) << sound;
        EXPECT_THAT(heard, Contains(StartsWith("money_spent")));
        EXPECT_EQ(Look(engine::NameOf(type)), look);
    }

    // The farm is still at level 55, so the claimed blueprint alone brings the third look. A reset
    // of the town takes the building away again.
    BluePrint& plan = *Get<ProducerBluePrintService>().FindByProducerType(Farm);
    plan.State = BluePrintState::Assembled;
    Get<BluePrintService>().Claim(plan);
    EXPECT_EQ(Look("Farm"), 3);
    Get<TownService>().Reset(First);
    EXPECT_EQ(Look("Farm"), 0);
}

TEST_F(TownScene, MarkersShowWhatCanBeBought) {
    Enter();
    const auto markers = [&](const std::string& lot) {
        return std::string(Shows(lot, "Hammer") ? "hammer" : "") + (Shows(lot, "Arrow") ? "arrow" : "");
    };
    auto& wallet = Get<SoftCurrencyService>();
    // No frame is run here between a change and its check, so the markers have to follow wallet
    // and purchases directly.
    wallet.AddCurrency(First, SoftCurrency::Money, 1e12);
    EXPECT_EQ(markers("Farm"), "hammer");
    EXPECT_EQ(markers("Bakery"), "") << "it needs a mill";
    EXPECT_FALSE(Shows("Mill", "Staked"));
    Buy(Farm, 5);
    EXPECT_EQ(markers("Farm"), "arrow");
    EXPECT_TRUE(Shows("Mill", "Staked"));
    // This spends all the money there is, and with nothing left to pay for an upgrade the arrow
    // goes.
    wallet.RequestCurrency(First, SoftCurrency::Money, First.Currencies.Money);
    EXPECT_EQ(markers("Farm"), "");
}

TEST_F(TownScene, ARisingTextShowsWhatWasEarnedSinceTheLastOne) {
    Enter();
    ProducerData& farm = Producer(Farm);
    // A reference, so that each round reads the label's present text.
    const std::string& text = Lot("Farm").Find("MoneyText")->Get<engine::Label>()->Text;
    // A row gives the seconds to wait, the money of the tick and the text then shown. The ticks of
    // 20 and 30 come too soon after the first text and are saved up; two seconds after it, 20 + 30
    // + 40 make +90. The 163,900 is cut to +163K, not rounded up.
    const std::tuple<double, double, std::string> ticks[] = {
        {5, 10, "+10"}, {0.5, 20, "+10"}, {0.5, 30, "+10"}, {1, 40, "+90"}, {2, 163'900, "+163K"}};
    for (const auto& [after, money, shown] : ticks) {
        Play(after);
        farm.TotalMoneyPerTick = money;
        farm.OnTickFinished();
        EXPECT_EQ(text, shown);
    }
    // The last text is still rising after 10 frames and has gone two seconds later.
    Frames(10);
    EXPECT_TRUE(Shows("Farm", "Earnings"));
    Play(2);
    EXPECT_FALSE(Shows("Farm", "Earnings"));
}

TEST_F(TownScene, TheTownGrowsWithItsLevelAlsoInLeaps) {
    Enter();
    // The town hall cannot be selected until it is unlocked, which is a flag of its own beside the
    // town level.
    Tap("TownHall");
    EXPECT_EQ(_selected, "");
    EXPECT_EQ(Look("Workers"), 0);
    EXPECT_FALSE(IsThere("Bench") || IsThere("Resident5"));

    // The level leaps to 16 in one step, so what is due at the levels between must appear as well.
    SetLevel(16);
    First.TownHallUnlocked = true;
    Play(3);
    EXPECT_TRUE(IsThere("Bench") && IsThere("Resident10") && IsThere("Pond"));
    EXPECT_FALSE(IsThere("Statue"));
    // The second column of the matrix is the node's up axis, and its length is the scale in
    // height. A value of 1 means that growing has ended at full size.
    EXPECT_NEAR(glm::length(Visit->Find("Bench")->ToWorld()[1]), 1, 1e-4);
    EXPECT_EQ(Look("Workers"), 3);
    Tap("TownHall");
    EXPECT_EQ(_selected, "TownHall");
    Tap("Workers");
    EXPECT_EQ(_selected, "WorkerBuildingWorkers");

    Get<TownService>().Reset(First);
    // Look gives 0 for a lot without a building, so a sum of 0 means that both are gone. Its
    // waiting frames also give the bench time to vanish.
    EXPECT_EQ(Look("Workers") + Look("TownHall"), 0);
    EXPECT_FALSE(IsThere("Bench") || Shows("Workers", "Ring"));
}

TEST_F(TownScene, DecorShrinksAwayOrLeavesThatToItsAnimator) {
    // The flag's animator is told through Display when to show and hide, and its states do the
    // rest. The bench is scaled instead.
    Design.Add(R"({ "name": "Flag", "TownClutterObject": { "RequiredTownLevel": 2, "_animator": "#Flag" },
        "Animator": { "Controller": { "Controller": { "Parameters": { "Display": false }, "States": {
            "Hidden": { "Next": { "Displayed": "Display" } }, "Displayed": { "Next": { "Hidden": "!Display" } } } } } } })",
               "flag");
    Enter();
    const engine::Animator& flag = *World.Make("Flag", *Visit).Get<engine::Animator>();
    const auto sizeOfBench = [&] { return glm::length(Visit->Find("Bench")->ToWorld()[1]); };
    SetLevel(2);
    Play(2);
    EXPECT_EQ(flag.State(), "Displayed");

    SetLevel(1);
    // At 0.9 s the bench has shrunk but is still active, and at 1.9 s it is gone: it may be
    // switched off only after shrinking.
    Play(0.9);
    EXPECT_EQ(flag.State(), "Hidden");
    EXPECT_TRUE(IsThere("Bench"));
    EXPECT_LT(sizeOfBench(), 0.9);
    Play(1);
    EXPECT_FALSE(IsThere("Bench"));

    // No time passes between these levels, so growing and shrinking are started on top of each
    // other. The last one must win and end at full size.
    for (const int level : {2, 1, 2}) SetLevel(level);
    Play(2);
    EXPECT_TRUE(IsThere("Bench"));
    EXPECT_NEAR(sizeOfBench(), 1, 1e-4);
}

TEST_F(TownScene, NoBuildingOfAnyGrownTownIsOutOfReachBehindAnother) {
    for (TownData* town : Get<KingdomData>().GetTownDatas()) {
        // Scenes of boss towns need services of the map.
        if (town->Template->bossTownType != BossTownType::Unset) continue;
        Get<RegionTownsService>().FinishBuildingTownWithDiamonds(*town);
        // From level 15 on the farm has its second look, so the towns are checked in a grown state
        // and not as new.
        for (ProducerData* producer : town->GetProducerDatas()) producer->OutputLevel = 15;
        Get<TownLevelService>().SetLevel(*town, 30);
        Enter(*town);
        Seen<CameraService>().ZoomTo(0.5f, 0);
        for (const BuildingViewModel* building : Visit->GetAll<BuildingViewModel>()) {
            engine::Node& lot = building->Owner();
            // Selecting a building can move the camera, so the next one is brought to the middle
            // anew before its tap.
            Seen<CameraService>().MoveTo(lot.Position(), 0);
            Frames(2);
            // The tap aims four fifths of the way from ground to roof: with a roof 5 above the
            // ground, at a height of 4. If another building stood in front there, its ID would be
            // selected and the check would fail.
            Tap(glm::mix(lot.Position(), lot.Find("Roof")->Position(), 0.8f));
            EXPECT_EQ(town->ObjectSelectionData.SelectedObjectSelectableID, building->GetSelectableID())
                << town->LocationID;
        }
        Leave();
    }
}

TEST_F(TownScene, SomeThingsAreOnlyInOneTownOrWaitForAnother) {
    // The visited town is GrasSettingTown1, so of the two things tied to a town only the first
    // shows. The signpost waits for the second town, which is built while the visit goes on.
    Design.Add(R"({ "name": "Things", "children": [
        { "name": "Ours", "TownDifferentiatorObject": { "_townIDWithinObjectIsDisplayed": "GrasSettingTown1" } },
        { "name": "Theirs", "TownDifferentiatorObject": { "_townIDWithinObjectIsDisplayed": "GrasSettingTown2" } },
        { "name": "Signpost", "DisplayOnTownBuild": { "_townLocationID": "GrasSettingTown2" } } ] })",
               "things");
    Enter();
    World.Make("Things", *Visit);
    EXPECT_TRUE(IsThere("Ours"));
    EXPECT_FALSE(IsThere("Theirs") || IsThere("Signpost"));
    Build("GrasSettingTown2");
    EXPECT_TRUE(IsThere("Signpost"));
}

TEST_F(TownScene, AFingerStaysOnItsBuildingWhileTheCameraMoves) {
    Design.Add(R"({ "name": "Hints", "Canvas": {}, "children": [
        { "name": "OnHall", "OverlayUIToTownHallPosition": {} },
        { "name": "OnMill", "OverlayUIToProducerPosition": { "_producer": "Mill" } } ] })",
               "hints");
    Enter();
    engine::Node& hints = World.Make("Hints", *Visit);
    Seen<CameraService>().MoveTo({8, 0, 8}, 0.5f);
    // Ten frames are about a third of the half second the camera needs, so the fingers are
    // measured in mid-move. A finger placed by the camera of the frame before would lag behind its
    // building.
    Frames(10);
    for (const auto& [finger, lot] : {std::pair("OnHall", "TownHall"), {"OnMill", "Mill"}}) {
        const glm::vec2 building = *Seen<engine::Camera>().ToScreen(Lot(lot).Position());
        EXPECT_LT(glm::distance(glm::vec2(hints.Find(finger)->Position()), building), 1) << lot;
    }
}

TEST_F(TownScene, FiftyVisitsLeaveNothingBehind) {
    Buy(Farm, 1);
    std::size_t afterTen = 0;
    for (int visit = 1; visit <= 50; ++visit) {
        Enter();
        Seen<ObjectSelectionService>().Select(Lot("Farm").Get<ISelectableObject>(), First.ObjectSelectionData);
        Buy(Farm, 1);  // the player leaves while its effects still run
        Frames(5);
        Leave();
        // Effects that outlive the visit get three seconds to end before memory is measured.
        Play(3);
        // These records grow with the visits by the test's own doing and would otherwise pass for
        // memory left behind.
        _announced.clear();
        Server.Sent.clear();
        Ear->Started.clear();
        Ear->Pitches.clear();
        Ear->Voices.clear();
        // What the first ten visits load and keep does not count. From there the allowed 20,000
        // bytes spread over 40 visits, so a steady loss of more than about 500 bytes a visit
        // fails.
        if (visit == 10) afterTen = mallinfo2().uordblks;
    }
    EXPECT_TRUE(Device->Children().empty());
    EXPECT_LT(mallinfo2().uordblks, afterTen + 20'000) << "the allocator wavers by a few thousand bytes";
}

}
