#include "interface_fixture.hpp"

using namespace engine;
using testing::ElementsAre;
using testing::FloatNear;
using testing::Pointwise;

using Frames = std::vector<float>;
MATCHER(IsNear, "") { return std::abs(std::get<0>(arg) - std::get<1>(arg)) < 0.01f; }

class Layout : public InterfaceTest {};

TEST_F(Layout, RectanglesHangAsAuthorsSay) {
    struct Case {
        const char* Rect;
        Frames Expected;
    };
    const Case cases[] = {
        {"{}", {0, 0, 1000, 500}},
        {"[28, 196, 200, 164]", {28, 196, 200, 164}},
        {R"({ "top": 10, "height": 100 })", {0, 10, 1000, 100}},
        {R"({ "bottom": 10, "height": 100, "left": 5, "right": 15 })", {5, 390, 980, 100}},
        {R"({ "right": 20, "width": 60, "top": 30 })", {920, 30, 60, 470}},
        {R"({ "width": 300, "height": 200 })", {350, 150, 300, 200}},
        {R"({ "width": 300, "height": 200, "Pivot": [0, 1] })", {350, 150, 300, 200}},
        {R"({ "AnchorMax": [0.4, 1], "SizeDelta": 1 })", {-0.5f, -0.5f, 401, 501}},
        {R"({ "AnchorMin": 0.5, "AnchorMax": 0.5, "SizeDelta": [100, 50], "AnchoredPosition": [10, 20] })",
         {460, 205, 100, 50}},
    };
    std::string children;
    for (const Case& each : cases)
        children += R"({ "name": "Case)" + std::to_string(&each - cases) + R"(", "Rect": )" + each.Rect + "},";
    children.pop_back();
    Show(R"({ "name": "Box", "Rect": [40, 60, 1000, 500], "children": [)" + children + "] }");
    for (const Case& each : cases)
        EXPECT_THAT(Frame("Case" + std::to_string(&each - cases)), Pointwise(IsNear(), each.Expected)) << each.Rect;
}

TEST_F(Layout, TemplatesCanBeHungElsewhere) {
    AddDesign(R"({ "name": "Bar", "Rect": { "top": 20, "height": 100, "left": 30 } })", "bar");
    struct Case {
        const char* Change;
        Frames Expected;
    };
    const Case cases[] = {
        {R"({ "height": 200 })", {30, 20, 1050, 200}},
        {R"({ "bottom": 50 })", {30, 1770, 1050, 100}},
        {R"({ "right": 40 })", {30, 20, 1010, 100}},
        {R"({ "width": 80 })", {30, 20, 80, 100}},
    };
    for (const Case& each : cases) {
        Show(R"({ "name": "Changed", "use": "Bar", "Rect": )" + std::string(each.Change) + "}");
        EXPECT_THAT(Frame("Changed"), Pointwise(IsNear(), each.Expected)) << each.Change;
        Find("Canvas").Destroy();
        Pass();
    }
}

TEST_F(Layout, PlacesInTheWorldArePixels) {
    Show(
        R"({ "name": "Panel", "Rect": [100, 200, 400, 300], "children": [ { "name": "Card", "Rect": [0, 0, 50, 50] } ] },
            { "name": "Layer" })");
    EXPECT_EQ(Get<Canvas>("Canvas").ScaleFactor(), 0.5f);
    Node& card = Find("Card");
    EXPECT_EQ(card.Position(), glm::vec3(62.5f, 847.5f, 0));

    card.MoveTo({200, 300, 0});
    EXPECT_EQ(RectOf("Card").AnchoredPosition(), glm::vec2(300, -1120));
    card.SetParent(Find("Layer"), Node::Keep::PlaceInWorld);
    EXPECT_EQ(card.Position(), glm::vec3(200, 300, 0));
    EXPECT_EQ(RectOf("Card").AnchoredPosition(), glm::vec2(400, -1320));
    card.SetParent(Find("Panel"));
    EXPECT_EQ(RectOf("Card").AnchoredPosition(), glm::vec2(400, -1320));
}

TEST_F(Layout, CanvasesAndBlocksFollowTheScreen) {
    struct Case {
        glm::ivec2 Screen;
        float CanvasWidth, CanvasHeight;
        Frames Block, WideBlock;  // places on the canvas, in its units
        float Dpi = 0;
    };
    const Case cases[] = {
        {{540, 960}, 1080, 1920, {0, 0, 1080, 1920}, {0, 0, 1080, 1920}},
        {{432, 960}, 864, 1920, {0, 0, 864, 1920}, {0, 0, 864, 1920}},       // a narrow phone
        {{720, 960}, 1440, 1920, {180, 0, 1080, 1920}, {0, 0, 1440, 1920}},  // a tablet
        {{1280, 720}, 1920, 1080, {0, 0, 1920, 1080}, {0, 0, 1920, 1080}},
        {{1920, 1080}, 2540, 1428.75f, {190, 0, 2160, 1428.75f}, {0, 0, 2540, 1428.75f}, 160},  // a large screen
        {{1280, 720}, 1920, 1080, {0, 0, 1920, 1080}, {0, 0, 1920, 1080}, 96},                  // a window on one
    };
    Show(R"({ "name": "Block", "Block": {} }, { "name": "Wide", "Block": { "IsWide": true } })");
    for (const Case& each : cases) {
        _screen.Size = each.Screen;
        _screen.Dpi = each.Dpi;
        _screen.OnResized();
        Pass();
        EXPECT_THAT(RectOf("Canvas").Size(), glm::vec2(each.CanvasWidth, each.CanvasHeight));
        const auto onCanvas = [&](const std::string& name) {
            const Rect& rect = RectOf(name);
            const glm::vec2 scale = Find(name).Local().Scale, corner = rect.ToAbove() * glm::vec3(rect.LowerLeft(), 1);
            const glm::vec2 size = rect.Size() * scale, start = corner - RectOf("Canvas").LowerLeft();
            return Frames{start.x, each.CanvasHeight - start.y - size.y, size.x, size.y};
        };
        EXPECT_THAT(onCanvas("Block"), Pointwise(IsNear(), each.Block));
        EXPECT_THAT(onCanvas("Wide"), Pointwise(IsNear(), each.WideBlock));
    }
}

TEST_F(Layout, AWideScreenShowsTwoPagesOfTheUprightSize) {
    struct Case {
        glm::ivec2 Screen;
        float Width, Height, WholeWidth, PixelsOfAUnit;
    };
    const Case cases[] = {
        {{540, 960}, 1080, 1920, 1080, 0.5f},
        {{1280, 720}, 2160, 1215, 2160, 0.593f},
        {{2560, 1080}, 2160, 1215, 2880, 0.889f},
        {{1024, 768}, 2160, 1620, 2160, 0.474f},
    };
    Show(R"({ "name": "Book", "Block": {} }, { "name": "Bar", "Block": { "IsWide": true } })");
    for (const Case& each : cases) {
        _screen.Size = each.Screen;
        _screen.OnResized();
        Pass();
        EXPECT_THAT((std::vector{RectOf("Book").Size().x, RectOf("Book").Size().y, RectOf("Bar").Size().x}),
                    Pointwise(IsNear(), (std::vector{each.Width, each.Height, each.WholeWidth})));
        EXPECT_NEAR(RectOf("Book").ToPixels()[0].x, each.PixelsOfAUnit, 0.001);
    }
}

TEST_F(Layout, GroupsShareTheirRoom) {
    struct Case {
        const char* Group;
        std::vector<const char*> Children;
        std::vector<Frames> Expected;
    };
    const Case cases[] = {
        // Children without a width of their own fill that of the group.
        {R"("VerticalGroup": { "Spacing": 10, "Padding": [5, 20, 15, 0] })",
         {R"("Rect": { "height": 100 })", R"("Patch": { "Natural": [30, 60] })",
          R"("Rect": { "width": 80, "height": 50 })"},
         {{5, 20, 580, 100}, {5, 130, 580, 60}, {5, 200, 80, 50}}},
        {R"("HorizontalGroup": { "Spacing": 10, "Align": "Lower" })",
         {R"("Rect": { "width": 100, "height": 40 })", R"("Rect": { "width": 90, "height": 80 })"},
         {{200, 260, 100, 40}, {310, 220, 90, 80}}},
        {R"("HorizontalGroup": { "Spacing": 12, "IsEven": true })",
         {R"("Patch": { "Natural": [200, 10] })", R"("Patch": {})", R"("Rect": { "width": 10 })"},
         {{0, 0, 192, 300}, {204, 0, 192, 300}, {408, 0, 192, 300}}},
        {R"("HorizontalGroup": {})",  // flexible children get the free room
         {R"("LayoutElement": { "PreferredWidth": 100, "FlexibleWidth": 1 })",
          R"("LayoutElement": { "FlexibleWidth": 3 })", R"("Rect": { "width": 100 })"},
         {{0, 0, 200, 300}, {200, 0, 300, 300}, {500, 0, 100, 300}}},
        {R"("HorizontalGroup": {})",  // too little room: all children shrink in proportion, but not below their minimum
         {R"("LayoutElement": { "MinWidth": 300, "PreferredWidth": 500 })",
          R"("LayoutElement": { "PreferredWidth": 400 })"},
         {{0, 0, 400, 300}, {400, 0, 200, 300}}},
        {R"("VerticalGroup": {})",
         {R"("Rect": { "height": 30 }, "active": false)", R"("LayoutElement": { "IgnoresLayout": true })",
          R"("Rect": { "height": 30 })"},
         {{0, 135, 600, 30}, {0, 0, 600, 300}, {0, 0, 600, 30}}},
        {R"("VerticalGroup": { "Spacing": 10, "Columns": 2 })",  // the last row takes the free room
         {R"("Rect": { "height": 30 }, "LayoutElement": { "IsWholeRow": true })", R"("Rect": { "height": 40 })",
          R"("Rect": { "width": 95, "height": 60 })", R"("LayoutElement": { "FlexibleHeight": 1 })"},
         {{0, 0, 600, 30}, {0, 40, 295, 60}, {305, 40, 95, 60}, {0, 110, 295, 190}}},
        {R"("GridGroup": { "Cell": [180, 50], "Spacing": [20, 10], "Align": "Upper" })",
         {"", "", "", ""},
         {{10, 0, 180, 50}, {210, 0, 180, 50}, {410, 0, 180, 50}, {10, 60, 180, 50}}},
        {R"("GridGroup": { "Cell": [0, 50], "Spacing": [20, 10], "Columns": 2 })",
         {"", "", ""},
         {{0, 0, 290, 50}, {310, 0, 290, 50}, {0, 60, 290, 50}}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.Group);
        std::string children;
        for (std::size_t i = 0; i < each.Children.size(); ++i)
            children += std::string(i ? "," : "") + R"({ "name": "C)" + std::to_string(i) + '"' +
                        (*each.Children[i] ? "," : "") + each.Children[i] + "}";
        Show(R"({ "name": "Group", "Rect": [0, 0, 600, 300], )" + std::string(each.Group) + R"(, "children": [)" +
             children + "] }");
        for (std::size_t i = 0; i < each.Expected.size(); ++i)
            EXPECT_THAT(Frame("C" + std::to_string(i)), Pointwise(IsNear(), each.Expected[i])) << i;
        Find("Canvas").Destroy();
        Pass();
    }
}

TEST_F(Layout, ListsGrowWithWhatTheyContain) {
    Show(
        R"({ "name": "List", "Rect": { "top": 0, "height": 0 }, "VerticalGroup": { "Spacing": 10 }, "ContentSize": {}, "children": [
              { "name": "Row", "VerticalGroup": { "Padding": 5 }, "children": [
                  { "name": "Text", "Patch": { "Natural": [50, 40] } } ] },
              { "name": "Last", "Rect": { "height": 100 } } ] })");
    EXPECT_THAT(Frame("List"), ElementsAre(0, 0, 1080, 160));

    Get<Patch>("Text").Natural = {50, 80};
    RectOf("Text").AskForLayout();
    EXPECT_THAT(Frame("Last"), ElementsAre(0, 60, 1080, 100)) << "not yet";
    RectOf("Text").LayOutNow();
    EXPECT_THAT(Frame("Last"), ElementsAre(0, 100, 1080, 100));

    Find("Row").SetIndex(1);
    Pass();
    EXPECT_THAT(Frame("Row"), ElementsAre(0, 110, 1080, 90));
    Find("Last").SetActive(false);
    Pass();
    EXPECT_THAT(Frame("List"), ElementsAre(0, 0, 1080, 90));
    Find("Last").SetActive(true);
    Find("Last").SetParent(Find("Canvas"));
    Find("List").AddChild("New").Add<Patch>().Natural = {0, 30};
    Pass();
    EXPECT_THAT(Frame("List"), ElementsAre(0, 0, 1080, 130));
    Find("Row").Destroy();
    Pass(2);
    EXPECT_THAT(Frame("List"), ElementsAre(0, 0, 1080, 30));
}

TEST_F(Layout, PicturesKeepTheirProportions) {
    struct Case {
        const char* Mode;
        Frames Expected;
    };
    const Case cases[] = {
        {"FitsInside", {50, 0, 200, 100}},
        {"CoversAll", {0, -25, 300, 150}},
        {"WidthFollowsHeight", {50, 0, 200, 100}},
        {"HeightFollowsWidth", {0, -25, 300, 150}},
    };
    for (const Case& each : cases) {
        Show(R"({ "name": "Frame", "Rect": [0, 0, 300, 100], "children": [
                  { "name": "Picture", "AspectFit": { "Ratio": 2, "Mode": ")" +
             std::string(each.Mode) + R"(" } } ] })");
        EXPECT_THAT(Frame("Picture"), Pointwise(IsNear(), each.Expected)) << each.Mode;
        RectOf("Frame").SetHeight(300);
        Pass();
        Find("Canvas").Destroy();
        Pass();
    }
}
