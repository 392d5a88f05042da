/*
 * Feeds small JSON texts to a Design and looks at the components that a World makes from them, or
 * at the mistakes that Check lists. The fixture registers Frame and adds one file with a template
 * that most tests build on with "use". Data go from Add into the design, and Make turns a named
 * entry into a node with filled components. Tests of mistakes make no node: they compare the whole
 * list from Check, so an extra message fails them as well as a missing one.
 */
#include "engine/core/describe.hpp"
#include "engine/design/register.hpp"
#include "journal.hpp"

using namespace engine;

namespace {

enum class Side { Left, Right };
// Makes the names of the sides known at run time, so that "Left" can be a key in the data.
BOOST_DESCRIBE_ENUM(Side, Left, Right)

struct Border {
    Colour Line{1};
    float Width = 1;
    DESCRIBE(Border, (Line, Width))
};

// Needs no content, because it serves only as the type that an AssetName and the names given to
// Know have in common.
struct Picture {};

// Has fields of many kinds, so that one template can try how each is read: plain values, a nested
// struct, an optional, an array, maps with enum and number keys, lists, links and names.
class Frame : public Component {
public:
    Colour Tint{0};
    glm::vec2 Size{0};
    glm::vec3 Offset{0};
    Border Edge;
    std::optional<Border> Shadow;
    std::array<int, 3> Grades{};
    std::map<Side, float> Margins;
    std::map<int, std::string> Titles;
    std::vector<Border> Rings;
    std::vector<Ref<Frame>> Others;
    Ref<Frame> Around;
    Template<Frame> Copy;
    AssetName<Picture> Content;
    DESCRIBE(Frame, (Tint, Size, Offset, Edge, Shadow, Grades, Margins, Titles, Rings, Others, Around, Copy, Content))
};

// Has three links with different rules: Board has to lead to a Frame, Lamp may be missing once
// MayLack names it, and Post may be missing because it is optional.
class Signpost : public Component {
    Ref<Frame> Board;
    Ref<Asset> Lamp;
    std::optional<Ref<Frame>> Post;
    DESCRIBE(Signpost, (Board, Lamp, Post))
};

}

class DesignData : public testing::Test {
protected:
    DesignData() {
        design.Register<Frame>();
        // Here "gap" is used as a value by itself and also inside "edge", so a named value may be
        // built from another.
        design.Add(R"([
            { "values": { "gold": "#FF8000", "gap": 12, "edge": { "Line": "gold", "Width": "gap" } } },
            { "name": "Frame", "Frame": {
                "Tint": "#00FF0080", "Size": [3, 4], "Offset": "gap", "Edge": "edge", "Shadow": { "Width": 2 },
                "Grades": [1, 2, 3], "Margins": { "Left": 5, "Right": 6 }, "Titles": { "1": "One", "12": "Twelve" },
                "Rings": [ { "Width": 7 }, "edge" ], "Others": [ "#Frame", "#Inner" ] },
              "children": [ { "name": "Inner", "Frame": {} } ] } ])",
                   "frame.json");
    }
    // Each call makes a new node below the root. The component belongs to the world, so the
    // reference is good only as long as the node lives.
    Frame& make(const std::string& name) { return *world.Make(name, world.Root()).Get<Frame>(); }

    // Has to stand before the world, which is built with it and must be destroyed first. The world
    // exists before the constructor adds the data, so it has to see what is added later.
    Design design;
    World world{design};
};

TEST_F(DesignData, FillFieldsOfAllKinds) {
    const Frame& frame = make("Frame");
    // The last two digits are the opacity: 0x80 is 128 of 255.
    EXPECT_EQ(frame.Tint, Colour(0, 1, 0, 128 / 255.f));
    EXPECT_EQ(frame.Size, glm::vec2(3, 4));
    // The single number 12 from "gap" fills all three coordinates.
    EXPECT_EQ(frame.Offset, glm::vec3(12));
    EXPECT_EQ(frame.Edge.Line, Colour(1, 128 / 255.f, 0, 1));
    EXPECT_EQ(frame.Edge.Width, 12);
    EXPECT_EQ(frame.Shadow.value().Width, 2);
    EXPECT_EQ(frame.Grades, (std::array{1, 2, 3}));
    EXPECT_EQ(frame.Margins, (std::map<Side, float>{{Side::Left, 5}, {Side::Right, 6}}));
    EXPECT_EQ(frame.Titles.at(12), "Twelve");
    ASSERT_EQ(frame.Rings.size(), 2u);
    EXPECT_EQ(frame.Rings[0].Width, 7);
    EXPECT_EQ(frame.Rings[1].Width, 12);
    ASSERT_EQ(frame.Others.size(), 2u);
    EXPECT_EQ(&frame.Others[1]->Owner(), frame.Owner().Find("Inner"));
}

TEST_F(DesignData, UseChangesOnlyWhatItNames) {
    design.Add(R"({ "name": "Sign", "use": "Frame", "Frame": {
        "Edge": { "Width": 3 }, "Shadow": { "Line": "#000000" }, "Margins": { "Right": 9 }, "Grades": [ 4, 5, 6 ] } })",
               "sign.json");
    // The merge goes by kind: structs, optionals and maps keep the entries that the user doesn't
    // name, so Shadow gets a new Line but stays 2 wide, while an array is replaced as a whole.
    const Frame& sign = make("Sign");
    EXPECT_EQ(sign.Size, glm::vec2(3, 4));
    EXPECT_EQ(sign.Edge.Line, Colour(1, 128 / 255.f, 0, 1));
    EXPECT_EQ(sign.Edge.Width, 3);
    EXPECT_EQ(sign.Shadow.value().Width, 2);
    EXPECT_EQ(sign.Margins, (std::map<Side, float>{{Side::Left, 5}, {Side::Right, 9}}));
    EXPECT_EQ(sign.Grades, (std::array{4, 5, 6}));
    EXPECT_EQ(sign.Others.at(0).Get(), &sign);  // links in the template still find a node that was renamed
}

// A template with parameters. "takes" lists them with their defaults, and a default may be
// computed from another, as half is from size. "holds" names the node that receives the children
// of a user. LargeSign only sets new values for two of them and passes the rest on.
const std::string Sign = R"([
    { "name": "Sign", "takes": { "size": 10, "half": "$size / 2", "word": "Inn", "icon": null }, "holds": "#Inner", "use": "Frame",
      "Frame": { "Size": ["$size", "1 + $half * 3 - 2"], "Titles": { "1": "$word", "2": "The $word: $2", "3": "a/$icon" } },
      "children": [ { "name": "Icon", "if": "$icon", "Frame": { "Content": "$icon" } }, { "name": "Blank", "if": "!$icon" } ] },
    { "name": "LargeSign", "use": "Sign", "size": 20, "word": "Mill", "Frame": { "Offset": "$half" } } ])";

TEST_F(DesignData, TemplatesTakeParameters) {
    design.Add(Sign, "sign.json");
    design.Add(R"({ "name": "Own", "use": "LargeSign", "size": 40, "icon": "farm" })", "own.json");
    const Frame& plain = make("Sign");
    // With size 10 half is 5, and 1 + 5 * 3 - 2 = 14, so multiplication goes first.
    EXPECT_EQ(plain.Size, glm::vec2(10, 14));
    // "$2" names no parameter and stays as it is. Title 3 is left out because icon is null, and
    // title 12 comes from Frame.
    EXPECT_EQ(plain.Titles, (std::map<int, std::string>{{1, "Inn"}, {2, "The Inn: $2"}, {12, "Twelve"}}));
    EXPECT_FALSE(plain.Owner().Find("Icon"));
    EXPECT_TRUE(plain.Owner().Find("Blank"));

    const Frame& own = make("Own");
    // The 40 from Own wins over the 20 from LargeSign, and half is computed after that: 1 + 20 * 3
    // - 2 = 59.
    EXPECT_EQ(own.Size, glm::vec2(40, 59));
    EXPECT_EQ(own.Offset, glm::vec3(20));
    EXPECT_EQ(own.Titles.at(1), "Mill");
    EXPECT_FALSE(own.Owner().Find("Blank"));
    ASSERT_TRUE(own.Owner().Find("Icon"));
    EXPECT_EQ(own.Owner().Find("Icon")->Get<Frame>()->Content.Name, "farm");
}

TEST_F(DesignData, ATemplateSaysWhereItHoldsTheChildrenOfItsUsers) {
    design.Add(Sign, "sign.json");
    design.Add(R"({ "name": "Own", "use": "Sign", "icon": "farm", "size": 4,
                    "children": [ { "name": "Second", "use": "Sign", "word": "$size times" } ] })",
               "own.json");
    Node& own = make("Own").Owner();
    // Icon is the template's own child and stays directly below the node. Only the children that
    // the user adds move to the held node.
    EXPECT_EQ(own.Find("Icon")->Parent(), &own);
    EXPECT_EQ(own.Find("Second")->Parent(), own.Find("Inner"));
    // The text stands in Own, so "$size" is Own's 4, while Second keeps the default size of 10 for
    // itself.
    EXPECT_EQ(own.Find("Second")->Get<Frame>()->Titles.at(1), "4 times");
    EXPECT_EQ(own.Find("Second")->Get<Frame>()->Size.x, 10);
}

TEST_F(DesignData, MistakesInParametersAreToldWhereTheyWereMade) {
    design.Add(Sign, "sign.json");
    design.Add(R"([ { "name": "A", "use": "Sign", "wort": "Inn" }, { "name": "B", "use": "Sign", "word": 3 },
                    { "name": "C", "use": "Sign", "word": "$sise" }, { "name": "D", "use": "Sign", "word": "$word" },
                    { "name": "E", "use": "Frame", "holds": "#Iner" } ])",
               "own.json");
    // Each mistake is told with the file and entry of the user, not of the template where the
    // parameter is used. D fails because its word refers to the word that is just being set.
    EXPECT_EQ(
        design.Check(),
        (Names{"own.json: A/wort: there is no entry wort; is it word?", "own.json: B/word: a text is needed",
               "own.json: C/word: there is no parameter sise; is it size?", "own.json: D/word: word is made of itself",
               "own.json: E/holds: there is no node Iner; is it Inner?"}));
}

TEST_F(DesignData, NoneStaysNoneInWhatUsesIt) {
    design.Add(
        R"([ { "name": "Alone", "Frame": { "Around": null } }, { "name": "Sign", "use": "Alone", "Frame": {} } ])",
        "sign.json");
    // The null comes from Alone. The empty Frame in Sign must not bring back the usual link to the
    // component on the same node.
    EXPECT_FALSE(make("Sign").Around);
    EXPECT_TRUE(make("Frame").Around);  // left out in the data: refers to the component on the same node
}

TEST_F(DesignData, CheckNamesThatStandForFilesAndTemplates) {
    // The names have to be known for Check to tell a wrong one and suggest the closest, here farm
    // for fram.
    design.Know<Picture>({"castle", "farm"});
    design.Add(R"([ { "name": "Empty" }, { "name": "Wrong", "Frame": { "Copy": "Empty", "Content": "fram" } },
                    { "name": "Right", "Frame": { "Copy": "Frame", "Content": "farm" } } ])",
               "frames.json");
    EXPECT_EQ(design.Check(), (Names{"frames.json: Wrong/Frame/Copy: Empty has no Frame",
                                     "frames.json: Wrong/Frame/Content: there is no Picture fram; is it farm?"}));
}

TEST_F(DesignData, NewerDataShowInTheNextCopy) {
    design.Add(R"({ "name": "Sign", "use": "Frame", "Frame": { "Size": 1 } })", "sign.json");
    const Frame& before = make("Sign");
    Design newer;
    newer.Register<Frame>();
    newer.Add(R"([ { "name": "Sign", "Frame": { "Size": 2 } }, { "name": "Flag", "Frame": { "Size": 3 } } ])",
              "sign.json");
    // Replaces the data but not the nodes already made, so the sign from before keeps its size of
    // 1.
    design.TakeData(newer);
    EXPECT_EQ(make("Sign").Size, glm::vec2(2));
    EXPECT_EQ(make("Flag").Size, glm::vec2(3));
    EXPECT_EQ(before.Size, glm::vec2(1));
}

TEST_F(DesignData, ALinkIsLeftOutOnlyWhereItsClassAllowsThat) {
    design.Register<Signpost>();
    design.MayLack<Signpost>({"Lamp"});
    design.Add(R"([ { "name": "Bare", "Signpost": {} }, { "name": "Null", "Signpost": { "Board": null } },
                    { "name": "Base", "Signpost": {} }, { "name": "User", "use": "Base", "Frame": {}, "Signpost": { "Board": "#User" } },
                    { "name": "Forgetful", "use": "Base" },
                    { "name": "OnItsOwnNode", "Signpost": {}, "Frame": {} } ])",
               "signs.json");
    // Forgetful isn't listed, since the mistake is already told at Base, which it uses. User names
    // its own Frame, and OnItsOwnNode has one beside the Signpost, so both are in order. The list
    // is sorted by name: Base comes before Null, though the data have it after.
    EXPECT_EQ(design.Check(), (Names{"signs.json: Bare/Signpost: the link Board is left out; name a Frame there",
                                     "signs.json: Base/Signpost: the link Board is left out; name a Frame there",
                                     "signs.json: Null/Signpost: the link Board is left out; name a Frame there"}));
}

TEST_F(DesignData, AValueHasOneHomeAndASceneOneThatExists) {
    design.Add(R"({ "values": { "rim": 1 } })", "first.json");
    design.Add(R"([ { "values": { "rim": 2 } }, { "name": "Hall" }, { "name": "Cellar", "within": "Hal" } ])",
               "second.json");
    EXPECT_EQ(design.Check(), (Names{"second.json: the value rim is also in first.json: values/rim",
                                     "second.json: Cellar/within: there is no scene Hal; is it Hall?"}));
}

TEST_F(DesignData, ARepeatedKeyIsAMistakeWithItsPlace) {
    design.Add(R"([ { "name": "Sign", "Frame": { "Size": 1, "Titles": { "1": "One", "1": "Uno" }, "Size": 2 } } ])",
               "sign.json");
    // The inner key comes first because its second use stands earlier in the text than the second
    // Size.
    EXPECT_EQ(design.Check(), (Names{"sign.json: the key 1 is repeated in /Sign/Frame/Titles",
                                     "sign.json: the key Size is repeated in /Sign/Frame"}));
}
