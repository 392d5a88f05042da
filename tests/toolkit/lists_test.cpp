/*
 * Tests the scrolling lists, wheels, grids and small visuals with simulated fingers, wheel notches
 * and a scripted server. Open builds a canvas with its own services and runs three frames, so a
 * list has begun to load when a test takes over. Helpers such as Scroll and PlaceOf then drive the
 * list and read back where its rows stand. Expected positions are mostly sums of row heights, gaps
 * and frame counts, so a change in spacing or timing has to be carried through to them.
 */
#include <thread>

#include "backend/test_backend.hpp"
#include "engine/design/register.hpp"
#include "engine/hand_fixture.hpp"
#include "engine/ui/painter.hpp"
#include "foundation/portraits.hpp"
#include "foundation/quillop_config.hpp"
#include "test_lists.hpp"
#include "toolkit/effects/small_visuals.hpp"
#include "toolkit/lists/grid.hpp"
#include "toolkit/lists/wheel_picker.hpp"
#include "toolkit/lists/wheels.hpp"
#include "toolkit/setup.hpp"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Each picture file contains only a number: the width of the picture.
struct WidthDecoder : engine::PictureDecoder {
    engine::Pixels Decode(const std::string& bytes) override {
        // A body that is not a number makes std::stoi throw, which is how a test gets a broken
        // picture.
        const int width = std::stoi(bytes);
        return {width, 1, std::vector<std::uint8_t>(4 * width)};
    }
};

class Lists : public HandTest {
protected:
    Lists() {
        toolkit::Register(_design);
        _design.Register<PortraitDatabase, NumberRow, NumberSource, NumberList>();
        _design.Add(NumberListDesign, "lists");
    }

    void Open(const std::string& children) {
        _design.Add(R"({ "name": "Canvas", "Canvas": {}, "children": [)" + children + "] }", "test");
        // The services belong to the canvas and not to the world. Each Open therefore starts with
        // a new server script and a new picture cache, and Web has to look them up through the
        // canvas.
        _world.Make("Canvas", _world.Root(), [](engine::Container& context) {
            context.Instance(QuillopConfig());
            context.Single<ScriptedHttp, engine::HttpClient>();
            context.Single<WidthDecoder, engine::PictureDecoder>();
            context.Single<engine::Pictures>();
            context.Asset<PortraitDatabase>("Portraits");
            context.Single<PictureKeys>();
            context.Single<LoadedWebImagesData>();
        });
        Pass(3);
    }
    // The pointer is moved over the node before the wheel turns. With few frames the next call
    // arrives while the list is still moving, which some tests want.
    void Scroll(const std::string& name, float notches, int frames = 60) {
        MoveOver(name);
        _input.TurnWheel(notches);
        Pass(frames);
    }

    std::vector<NumberRow*> Rows() {
        std::vector<NumberRow*> rows = Find("List").GetAll<NumberRow>();
        // Sorted by value so that neighbours can be compared, whatever order the nodes have in the
        // tree.
        std::ranges::sort(rows, {}, &NumberRow::Value);
        return rows;
    }
    float PlaceOf(int value) {
        for (NumberRow* row : Rows())
            if (row->Value() == value) return engine::Rect::In(row->Owner()).AnchoredPosition().y;
        // NAN equals nothing, not even itself, so an expectation about a value that no row shows
        // fails instead of passing by chance.
        return NAN;
    }
    NumberList& List() { return Get<NumberList>("List"); }
    NumberSource& Source() { return Get<NumberSource>("List"); }
    ScriptedHttp& Web() { return Find("Canvas").Context().Get<ScriptedHttp>(); }
};

TEST_F(Lists, APagedListReachesBothEndsExactlyWithTwentyRows) {
    for (const float down : {1, -1}) {
        Open(R"({ "use": "List", "NumberList": { "_direction": ")" + std::string(down > 0 ? "Down" : "Up") + "\" } }");
        for (int turn = 0; turn < 200; ++turn) {
            Scroll("List", -100 * down, 12);
            const std::vector<NumberRow*> rows = Rows();
            ASSERT_EQ(rows.size(), 20);
            // Asking for the places by value also proves that the rows show consecutive values,
            // since a gap would give NAN. Multiplying by down makes the distance positive in both
            // directions: the height of the upper row plus a gap of 5.
            for (int i = 1; i < 20; ++i)
                ASSERT_NEAR(down * (PlaceOf(rows[0]->Value() + i - 1) - PlaceOf(rows[0]->Value() + i)),
                            rows[i - 1]->Height() + 5, 0.01);
        }
        EXPECT_EQ(Source().Asked.size(), 101);  // after an empty page no further one is requested
        EXPECT_TRUE(Find("Done").IsActive());
        EXPECT_NEAR(RectOf("End(Clone)").AnchoredPosition().y, -950 * down, 0.01);

        Scroll("List", 10000 * down);
        EXPECT_NEAR(PlaceOf(0), 0, 0.01);
        // The next round opens another node called Canvas, so this one has to be gone at once for
        // Find to meet the right one.
        Find("Canvas").DestroyNow();
    }
}

TEST_F(Lists, APagedListFollowsTheFingerAndGlidesOnUnlessItsRowsFit) {
    Open(R"({ "use": "List" })");
    // A drag that ends at rest leaves no speed behind, so the list is still at 60 after 30 frames.
    Drag("List", {0, 60});
    Pass(30);
    EXPECT_NEAR(PlaceOf(0), 60, 0.1);
    Press("List");
    // 300 units in 10 frames leave 30 units per frame at the lift. The glide then adds 30 × (0.85
    // + 0.85² + ...) = 170, the last term of the sum below, and 60 comes from the first drag.
    Slide({0, 300}, 10);
    Lift();
    Pass(60);
    // The list begins with 30 units per frame, and loses 15 % of its speed in each frame.
    EXPECT_NEAR(PlaceOf(5), -515 + 60 + 300 + 170, 40);

    // Five rows fit into the window, so the same drag must not move them at all.
    Source().Total = 5;
    List().Reload();
    Pass(2);
    Drag("List", {0, 60});
    EXPECT_EQ(PlaceOf(0), 0);
    EXPECT_FALSE(Find("Empty").IsActive());

    Source().Total = 0;
    List().Reload();
    Pass(2);
    EXPECT_TRUE(Find("Empty").IsActive());
    EXPECT_FALSE(Find("End(Clone)").IsActive());
}

TEST_F(Lists, AFailedPageIsAskedForAgainAfterASecondAndAnOutdatedOneIsIgnored) {
    const LogCapture log;
    Open(R"({ "use": "List", "NumberSource": { "Failures": 1 } })");
    // Together with the three frames of Open this makes 53, just short of a second, so the page
    // was requested once. The next 20 frames go past the second and bring the retry.
    Pass(50);
    EXPECT_THAT(Source().Asked, ElementsAre(0));
    EXPECT_TRUE(Find("Loading").IsActive());
    EXPECT_THAT(log.Text(), HasSubstr("Initial Load failed 1"));
    Pass(20);
    EXPECT_FALSE(Find("Loading").IsActive());

    Source().Failures = 1;
    Scroll("List", -100, 90);
    // The numbers are the offsets of the pages. Each page failed once and was requested again at
    // the same offset, and no page was skipped.
    EXPECT_THAT(Source().Asked, ElementsAre(0, 0, 100, 100));
    EXPECT_EQ(List().Count(), 200);

    List().Reload();
    // The second call makes the first one's page outdated. If both were taken, the count would be
    // 200.
    List().Reload();
    Pass(2);
    EXPECT_EQ(List().Count(), 100);
}

TEST_F(Lists, ANewFirstValueMovesNoRowThatThePlayerHasScrolledTo) {
    Open(R"({ "use": "List" })");
    // The flag tells whether the list should jump to the new value. Here the list is at its start,
    // so the value shows at place 0 even without it.
    List().AddInBeginning(-1, false);
    EXPECT_EQ(PlaceOf(-1), 0);

    Scroll("List", -10);
    // Row 25 has to be in view here, or both this and the later place would be NAN and the
    // comparison would fail.
    const float before = PlaceOf(25);
    List().AddInBeginning(-2, false);
    EXPECT_EQ(PlaceOf(25), before);
    Scroll("List", 100);
    EXPECT_NEAR(PlaceOf(-2), 0, 0.01);

    Scroll("List", -10);
    // With the flag set, the list leaves its place and goes to the new first value.
    List().AddInBeginning(-3, true);
    Pass();
    EXPECT_EQ(PlaceOf(-3), 0);

    Source().Total = 11;  // only a little more than fits into the window, so the new value needs an additional row
    List().Reload();
    Pass(2);
    Scroll("List", -10);
    List().AddInBeginning(-1, false);
    Scroll("List", 10);
    EXPECT_EQ(Rows().size(), 12);
}

TEST_F(Lists, NoRowEverShowsAnotherRowsPictureAndABrokenOneLeavesThePlaceholder) {
    const LogCapture log;
    // The list starts inactive because the server script exists only once the canvas does. The
    // replies must be in place before the first row asks for its picture.
    Open(R"({ "use": "List", "active": false, "NumberList": { "_prefab": "PictureRow" } })");
    for (int width = 1; width <= 50; ++width)
        Web().Replies["GET /pictures/" + std::to_string(width)] = {{std::to_string(width)}};
    Web().Replies["GET /pictures/3"] = {{"no picture"}};
    Web().Replies["GET /pictures/4"] = {{"", 404}};
    Find("List").SetActive(true);

    const auto countPictures = [&] {
        int count = 0;
        for (const NumberRow* row : Rows())
            if (const WebPicture& picture = row->Picture->Shown()) {
                // The value picks the picture, and the picture's width tells which one arrived:
                // value 52 must show width 3. A late answer for a row's former value would have
                // another width.
                EXPECT_EQ(picture->Size.x, row->Value() % 50 + 1);
                ++count;
            }
        return count;
    };
    for (int turn = 0; turn < 100; ++turn) {
        // One frame per turn reuses the rows while their pictures are still on the way.
        Scroll("List", -5, 1);
        countPictures();
    }
    Scroll("List", 1000);
    // The slash and the bar keep the search for 3 from matching 13 or 30.
    const auto hasFailed = [&](const char* path) { return log.Text().find(path) != std::string::npos; };
    // Back at the start, the 20 rows show values 0 to 19. Values 2 and 3 ask for the broken
    // pictures 3 and 4, so 18 can appear. The limit on the rounds ends the wait if they never do.
    for (int wait = 0; wait < 10000 && (countPictures() < 18 || !hasFailed("/3 | ") || !hasFailed("/4 | ")); ++wait) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));  // pictures are decoded on another thread
        Pass();
    }
    EXPECT_EQ(countPictures(), 18);
    EXPECT_THAT(log.Text(), HasSubstr("Failed to load texture from URL http://127.0.0.1:8470/pictures/3 | "));
    // Many rows wanted picture 1 during the scrolling, but it was loaded once and then came from
    // the cache.
    EXPECT_EQ(std::ranges::count(Web().Sent, "http://127.0.0.1:8470/pictures/1", &engine::HttpRequest::Address), 1);
}

TEST(PictureKeys, LeadNowhereButToPortraitsAndTheServersPictures) {
    PortraitDatabase portraits;
    portraits.Portraits = {{"ada", {"portraits/ada"}}};
    const QuillopConfig publisher = QuillopConfig::ServedBy("http://127.0.0.1:8470");
    const PictureKeys keys(portraits, publisher);
    // The columns are the key, the expected sprite and the expected address. Only a known portrait
    // and a path below the server's pictures lead anywhere. Other paths, ports and hosts give
    // neither.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"ada", "portraits/ada", ""},
        {"/pictures/baron.png", "", "http://127.0.0.1:8470/pictures/baron.png"},
        {"/time", "", ""},
        {"http://127.0.0.1:22/", "", ""},
        {"https://far.example/pictures/a.png", "", ""},
        {"", "", ""},
    };
    for (const auto& [key, sprite, address] : cases) {
        EXPECT_EQ(keys.Resolve(key).Sprite.Name, sprite) << key;
        EXPECT_EQ(keys.Resolve(key).URL, address) << key;
    }
}

TEST(LoadedWebImagesData, ForgetsTheOldestPicturesBeyondItsBudget) {
    LoadedWebImagesData cache;
    const WebPicture half = engine::Pictures::SpriteOf({1, 1, std::vector<std::uint8_t>(cache.MaxBytes / 2)});
    // Two halves fill the budget, so "c" pushes out "a". Setting "b" twice must count once:
    // counted double, it would push out "a" by itself, and "c" would then push out "b" too.
    for (const char* address : {"a", "b", "b", "c"}) cache.SetTexture(address, half);
    EXPECT_FALSE(cache.RequestTexture("a"));
    EXPECT_TRUE(cache.RequestTexture("b"));
}

TEST_F(Lists, AWheelStartsOnItsValueAndComesToRestOnAnotherByDragFlickNotchAndTap) {
    _design.Add(R"({ "name": "Item", "Rect": { "width": 100, "height": 100 }, "Image": { "CatchesPointer": false },
                     "WheelItemImage": {} })",
                "item");
    Open(R"({ "name": "Wheel", "Rect": { "width": 300, "height": 400 },
              "LerpSnap": { "onSnap": { "#Wheel": "OnSelectionChangeEnd" } },
              "Carousel": { "_lerpSnap": "#Wheel", "_direction": "Vertical" },
              "WheelControl": { "_carousel": "#Wheel", "_itemPrefab": "Item" } })");
    WheelControl& wheel = Get<WheelControl>("Wheel");
    Note(wheel.OnValueChanged, "");
    const auto places = [&] {
        std::string all;
        for (const auto& item : Get<Carousel>("Wheel").Items())
            all += item->Owner().Get<WheelItem>()->GetValue() +
                   std::to_string(std::lround(item->AnchoredPosition().y)) + ' ';
        return all;
    };
    wheel.InitializeWheel({"a", "b", "c", "d"}, "");
    // Items stand 110 apart, their height of 100 and a gap of 10. An even number cannot be centred
    // exactly, so "b" starts 5 off the middle.
    EXPECT_EQ(places(), "d-215 c-105 b5 a115 ");
    EXPECT_EQ(wheel.SelectedValue, "b");
    wheel.InitializeWheel({"a", "b", "c", "d", "e"}, "e");
    Pass(30);
    // The starting value changes places with the middle one: "e" is at 0 and "c" at the end, where
    // "e" would have been. Setting up the wheel reports no change.
    EXPECT_EQ(places(), "c-220 d-110 e0 b110 a220 ");
    EXPECT_EQ(_journal.Read(), "");

    Drag("Wheel", {0, 130});
    Pass(15);
    // The drag takes "d" from -110 to 20, and the wheel snaps it back to 0. "a" leaves at the top
    // and comes in again at the bottom.
    EXPECT_EQ(places(), "c-110 d0 e110 b220 a-220 ");
    Scroll("Wheel", 1, 1);
    Scroll("Wheel", 1);  // while the list still moves because of the first notch
    // After two notches "b" is in the middle and "a" stands 110 above it, so the tap selects "a".
    Tap("Wheel", {0, 110});
    Pass(15);
    EXPECT_EQ(_journal.Read(), "d e b a");

    Press("Wheel");
    Slide({0, 100}, 5);
    Lift();
    Pass(10);
    EXPECT_EQ(_journal.Read(), "");  // it is still gliding
    Pass(90);
    // The reported value must be the one at place 0. An empty journal would match as well, so the
    // next line checks that the wheel has left "a".
    EXPECT_THAT(places(), HasSubstr(_journal.Read() + "0 "));
    EXPECT_NE(wheel.SelectedValue, "a");
}

TEST_F(Lists, APickerTurnsPastItsEndsAndReportsOnceWhereItRests) {
    _design.Add(
        R"({ "name": "Item", "Rect": { "height": 1 }, "Label": { "Style": "plain" }, "WheelStringPickerItem": {} })",
        "item");
    Open(R"({ "name": "Picker", "Rect": { "width": 300, "height": 300 }, "ScrollView": { "Content": "#Rows" },
              "WheelPickerMotion": { "selection": "#Band", "paddingRows": 1 },
              "WheelStringPicker": { "content": "#Rows", "viewPrefab": "Item" },
              "children": [ { "name": "Band", "Rect": {} },
                  { "name": "Rows", "Rect": { "top": 0, "height": 0 }, "VerticalGroup": {}, "ContentSize": {} } ] })");
    WheelStringPicker& picker = Get<WheelStringPicker>("Picker");
    Note(picker.OnSelected, "");
    picker.Add({"a", "b", "c", "d", "e"});
    Pass(5);
    // Two copies are added at each end so that the picker can turn past them: d e a b c d e a b.
    EXPECT_EQ(picker.Count(), 9);
    EXPECT_EQ(picker.Child(0).Value(), "d");
    // Three rows of 100 fill the window, so nine rows leave 600 to scroll. Centring "a", the third
    // row, scrolls by 100, and 1 - 100 / 600 is 5/6.
    EXPECT_NEAR(Get<engine::ScrollView>("Picker").Position().y, 5 / 6.0, 1e-4);
    EXPECT_EQ(_journal.Read(), "0a");

    // 180 is nearest to two rows, so the picker goes from "a" back past "e" to "d", which is
    // reported with its index in the list and not that of the copy.
    Drag("Picker", {0, -180});
    Pass(120);
    EXPECT_EQ(_journal.Read(), "3d");
    picker.ScrollTo(1, true);
    Pass(180);
    // An index of -1 wraps round to the last value, "e".
    picker.ScrollTo(-1, false);
    Pass(5);
    EXPECT_EQ(_journal.Read(), "1b 4e");

    // Adding starts a new list: "only" gets index 0 and not 5.
    picker.Add({"only"});
    Pass(5);
    EXPECT_EQ(_journal.Read(), "0only");
}

TEST_F(Lists, AGridFillsTheFirstRowWithRoomAndDropsRowsThatBecomeEmpty) {
    _design.Add(R"([ { "name": "GridRow", "Rect": {}, "UIGridRow": {} },
                     { "name": "Element", "LayoutElement": {}, "UIGridElement": {} } ])",
                "grid");
    Open(R"({ "name": "Grid", "UIGrid": { "_rowPrefab": "GridRow" }, "children": [
                { "use": "Element", "LayoutElement": { "PreferredWidth": 300 } },
                { "use": "Element", "LayoutElement": { "PreferredWidth": 300 } } ] })");
    UIGrid& grid = Get<UIGrid>("Grid");
    for (const float width : {300, 100}) {
        engine::Node& element = _world.Make("Element", Find("Canvas"));
        element.Get<engine::LayoutElement>()->PreferredWidth = width;
        grid.AddElement(*element.Get<UIGridElement>());
    }
    // A frame passes first so that rows dropped by the last change are no longer counted.
    const auto widths = [&] {
        Pass();
        std::vector<float> sums;
        for (const UIGridRow* row : grid.Owner().GetAll<UIGridRow>()) sums.push_back(row->ElementWidthSum());
        return sums;
    };
    // The third 300 would make 900 and opens a second row, but the 100 still fits into the first,
    // which gives 700.
    EXPECT_THAT(widths(), ElementsAre(700, 300));
    grid.SetMaximalRowElementWidthSum(500);
    // Filled again in order with a limit of 500: 300, 300, then 100 back in the first row, and the
    // last 300 in a third.
    EXPECT_THAT(widths(), ElementsAre(400, 300, 300));
    grid.SetMaximalRowElementWidthSum(1000);
    EXPECT_THAT(widths(), ElementsAre(1000));
    grid.Clear();
    // Clearing leaves one empty row and not none.
    EXPECT_THAT(widths(), ElementsAre(0));
}

TEST_F(Lists, ASpriteSheetShowsEveryCellFromTheTopRowOn) {
    Open(R"({ "name": "Sheet", "Image": {}, "SpriteSheetNG": { "_uvTieX": 2, "_uvTieY": 2 } })");
    // Texture offsets count from the bottom, so the top row of a 2 by 2 sheet has y 0.5. Each cell
    // lasts six frames, and the fifth entry is the first cell again.
    for (const glm::vec2 cell : {glm::vec2(0, 0.5), {0.5, 0.5}, {0, 0}, {0.5, 0}, {0, 0.5}}) {
        EXPECT_EQ(Get<engine::Image>("Sheet").TextureOffset, cell);
        Pass(6);
    }
}

TEST_F(Lists, AnImagesWindowRepeatsThePictureBeyondItsEdge) {
    // The window shows the picture from 0.875 to 1.375. The part up to 1 is a quarter of that
    // width, 50 of 200 units, so painting takes two rectangles with four corners each.
    Open(R"({ "name": "Window", "Rect": [0, 0, 200, 100],
              "Picture": { "TextureOffset": [0.875, 0], "TextureScale": [0.5, 1] } })");
    Get<engine::Picture>("Window").Show(engine::Pictures::SpriteOf({1, 1, {9, 9, 9, 9}}));
    engine::Painter painter;
    _world.Root().Context().Get<engine::Interface>().Paint(painter);
    const auto& corners = painter.Corners();
    ASSERT_EQ(corners.size(), 8);
    // The texture wraps: it shows the last eighth of the picture, and then its beginning.
    EXPECT_FLOAT_EQ(corners[1].Place.x, 50 * Pixels);
    EXPECT_FLOAT_EQ(corners[5].Place.x, 200 * Pixels);
    EXPECT_LT(corners[5].Sheet.x, corners[0].Sheet.x);
}

TEST_F(Lists, AMaterialAnimatorLoopsPingsOrEnds) {
    for (const auto& [type, afterTwoAndAHalf] : {std::pair("Loop", 0.25f), {"Ping", 0.75f}, {"Once", 1.f}}) {
        Open(R"({ "name": "Shifted", "Image": {}, "MaterialTextureOffset": { "Speed": [1, 0], "Duration": 2,
                  "TypeOfAnimation": ")" +
             std::string(type) + "\" } }");
        // With the three frames of Open this is about 2.5 seconds, or 1.25 rounds of 2 seconds.
        // Loop is a quarter into its second round, Ping a quarter on its way back, and Once stays
        // at its end.
        Pass(148);
        EXPECT_NEAR(Get<engine::Image>("Shifted").TextureOffset.x, afterTwoAndAHalf, 0.02) << type;
        Find("Canvas").DestroyNow();
    }
}

TEST_F(Lists, ATriggerThatWasSetDuringAStateIsForgottenWhenItIsLeft) {
    _design.Add(R"({ "name": "Hops", "Controller": { "Parameters": { "Hop": "trigger", "Landed": false }, "States": {
        "Hopping": { "Next": { "Resting": "Landed" } }, "Resting": { "Next": { "Again": "Hop" } }, "Again": {} } } })",
                "hops");
    Open(R"({ "name": "Frog", "Animator": { "Controller": "Hops" }, "AnimatorBoolTrigger": { "_triggerName": "Landed" },
              "ResetTriggerOnStateExitBehaviour": { "States": "Hopping", "_triggerName": "Hop" } })");
    // Hop is set while the frog is still in Hopping, where nothing uses it. If it outlived that
    // state, Resting would go straight on to Again within these five frames.
    Get<engine::Animator>("Frog").Trigger("Hop");
    Get<AnimatorBoolTrigger>("Frog").Activate(true);
    Pass(5);
    EXPECT_EQ(Get<engine::Animator>("Frog").State(), "Resting");
}

}
