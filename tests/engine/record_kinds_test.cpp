// Tests records that are stored through a pointer to their base type, and enumerations of flags.
#include <gtest/gtest.h>

#include "engine/core/describe.hpp"
#include "engine/records/record_members.hpp"

using Api = engine::StringSerializationAPI;

namespace kinds {

// Declared ahead because the base names its derived types before they are defined.
struct Circle;
struct Shape {
    using DerivedTypes = std::tuple<Circle>;
    // Makes the type polymorphic, which the dynamic casts below need, and lets a derived record be
    // deleted through the base.
    virtual ~Shape() = default;
    int a = 1;
    DESCRIBE(Shape, (a))
};
struct Circle : Shape {
    // Written as "$type" when the record is stored through a pointer to its base.
    static constexpr auto TypeName = "Circle";
    int r = 2;
    DESCRIBE(Circle, (r), Shape)
};
// Missing from DerivedTypes, so writing one through the base throws.
struct Unlisted : Shape {};

// The values are single bits, so they can be combined.
enum class Sides { None = 0, Left = 1, Top = 2 };
BOOST_DESCRIBE_ENUM(Sides, None, Left, Top)
void DeclareFlags(Sides);

TEST(RecordKinds, ADerivedRecordComesBackWithItsTypeAndMembers) {
    using Shapes = std::vector<std::shared_ptr<Shape>>;
    const auto circle = std::make_shared<Circle>();
    circle->r = 5;
    const std::string text = Api::Serialize(Shapes{circle, std::make_shared<Shape>(), circle});
    // The members of the base come first. The circle occurs twice, so it gets an id and is written
    // once; the plain shape needs neither type nor id.
    EXPECT_EQ(text, R"([{"a":1,"r":5,"$type":"Circle","$id":"1"},{"a":1},{"$ref":"1"}])");
    const Shapes read = Api::Deserialize<Shapes>(text).value();
    EXPECT_EQ(dynamic_cast<Circle&>(*read[0]).r, 5);
    EXPECT_EQ(read[0], read[2]);
    EXPECT_FALSE(dynamic_cast<Circle*>(read[1].get()));

    // An unknown type name falls back to the base and keeps the members that fit.
    EXPECT_EQ(Api::Deserialize<std::unique_ptr<Shape>>(R"({"a":3,"$type":"Star"})").value()->a, 3);
    EXPECT_THROW(Api::Serialize(Shapes{std::make_shared<Unlisted>()}), engine::JsonError);
}

TEST(RecordKinds, FlagsAreJoinedByCommas) {
    // 9 is Left and 8; a bit without a name is written as its number and read back from it.
    const std::pair<int, std::string> cases[] = {{0, "None"}, {2, "Top"}, {3, "Left,Top"}, {9, "Left,8"}};
    for (const auto& [bits, names] : cases) {
        EXPECT_EQ(Api::Serialize(Sides(bits)), '"' + names + '"');
        EXPECT_EQ(Api::Deserialize<Sides>('"' + names + '"'), Sides(bits));
    }
    EXPECT_EQ(engine::FromJson<Sides>(engine::ToJson(Sides(3))), Sides(3));
    EXPECT_THROW(Api::Deserialize<Sides>(R"("Left,Up")"), engine::JsonError);
}

}
