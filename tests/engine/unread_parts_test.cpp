// Tests what happens to the parts of a save game that this version of the game cannot read.
#include <gmock/gmock.h>

#include "engine/core/describe.hpp"
#include "engine/records/record_members.hpp"
#include "engine/records/unread_parts.hpp"
#include "journal.hpp"

namespace {

enum class Kind { Cat, Dog };
BOOST_DESCRIBE_ENUM(Kind, Cat, Dog)

struct Pet {
    static constexpr auto Version = "Pet_v1";
    std::string Name;
    Kind Is = Kind::Cat;
    DESCRIBE(Pet, (Name, Is))
};
struct House {
    int Money = 5;
    std::map<std::string, Pet> Rooms;
    std::vector<Pet> Garden;
    DESCRIBE(House, (Money, Rooms, Garden))
};

struct Case {
    const char* Name;
    std::string Stored;
    void (*Change)(House&);
    std::string Saved;

    friend void PrintTo(const Case& each, std::ostream* text) { *text << each.Name; }
};

const Case cases[] = {
    {"AnUntouchedRecordStaysAsItWas", R"({"Money":"5oo","Rooms":7,"Old":true})", [](House&) {},
     R"({"Money":"5oo","Rooms":7,"Old":true})"},
    {"ADamagedValueStaysBesideChangedOnes", R"({"Money":"5oo","Rooms":{}})",
     [](House& house) { house.Rooms["hall"].Name = "Rex"; },
     R"({"Money":"5oo","Rooms":{"hall":{"Name":"Rex","Is":"Cat","$version":"Pet_v1"}},"Garden":[]})"},
    {"AChangedValueReplacesADamagedOne", R"({"Money":"5oo"})", [](House& house) { house.Money += 2; },
     R"({"Money":7,"Rooms":{},"Garden":[]})"},
    {"AnEntryOfAMapReturns", R"({"Rooms":{"attic":"bats"}})", [](House& house) { house.Money = 1; },
     R"({"Money":1,"Rooms":{"attic":"bats"},"Garden":[]})"},
    {"ItemsOfAListReturnWhenOthersAreRemovedAndAdded",
     R"({"Garden":[{"Name":"a"},"wasp",{"Name":"b","Is":"Bird"},{"Name":"c"}]})",
     [](House& house) {
         house.Garden.erase(house.Garden.begin());
         house.Garden.push_back({"d", Kind::Dog});
         house.Garden.push_back({"e", Kind::Dog});
     },
     R"({"Money":5,"Rooms":{},"Garden":[{"Name":"b","Is":"Bird"},"wasp",{"Name":"c"},)"
     R"({"Name":"d","Is":"Dog","$version":"Pet_v1"},{"Name":"e","Is":"Dog","$version":"Pet_v1"}]})"},
    {"ARecordOfANewerVersionKeepsItsLayout",
     R"({"Rooms":{"hall":{"Name":"Rex","Is":"Bird","Age":3,"$version":"Pet_v2"}}})",
     [](House& house) { house.Rooms.at("hall").Name += '!'; },
     R"({"Money":5,"Rooms":{"hall":{"Name":"Rex!","Is":"Bird","$version":"Pet_v2","Age":3}},"Garden":[]})"},
};

class UnreadParts : public testing::TestWithParam<Case> {};

TEST_P(UnreadParts, AreWrittenBack) {
    const LogCapture log;
    House house;
    engine::UnreadParts unread;
    unread.Read(engine::Json::Parse(GetParam().Stored), house);
    GetParam().Change(house);
    EXPECT_EQ(unread.AddTo(engine::StringSerializationAPI::Serialize(house)), GetParam().Saved);
    EXPECT_THAT(log.Text(), testing::HasSubstr("could not be read"));
}

INSTANTIATE_TEST_SUITE_P(Records, UnreadParts, testing::ValuesIn(cases), testing::PrintToStringParamName());

}
