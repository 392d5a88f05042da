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
    static constexpr auto Identity = "Name";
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

struct Tower {
    int Height = 0;
    std::map<int, int> Flats;
    DESCRIBE(Tower, (Height, Flats))
};

struct Shelter {
    std::vector<std::shared_ptr<Pet>> Guests;
    std::shared_ptr<Pet> Favourite;
    DESCRIBE(Shelter, (Guests, Favourite))
};

struct Case {
    const char* Name;
    std::string Stored;
    void (*Change)(House&);
    std::string Saved;
    bool IsDamaged = true;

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
     [](House& house) { house.Rooms.at("hall").Is = Kind::Dog; },
     R"({"Money":5,"Rooms":{"hall":{"Name":"Rex","Is":"Dog","$version":"Pet_v2","Age":3}},"Garden":[]})"},
    {"WhatANewerVersionHasAddedStaysWithItsRecord",
     R"({"Colour":["red"],"Rooms":{"hall":{"Name":"Rex","Age":1},"attic":{"Name":"Tom","Age":2}},)"
     R"("Garden":[{"Name":"a","Age":3},{"Name":"b","Age":4},{"Name":"c","Age":5}]})",
     [](House& house) {
         house.Rooms.at("hall").Is = Kind::Dog;
         house.Rooms.at("attic") = {"Kit"};
         house.Garden = {{"d"}, {"c", Kind::Dog}, {"a"}};
     },
     R"({"Money":5,"Rooms":{"attic":{"Name":"Kit","Is":"Cat","$version":"Pet_v1"},)"
     R"("hall":{"Name":"Rex","Is":"Dog","$version":"Pet_v1","Age":1}},"Garden":[)"
     R"({"Name":"d","Is":"Cat","$version":"Pet_v1"},{"Name":"c","Is":"Dog","$version":"Pet_v1","Age":5},)"
     R"({"Name":"a","Age":3}],"Colour":["red"]})",
     false},
    {"RecordsWithOneIdentityKeepTheirOwnParts",
     R"({"Garden":[{"Name":"b"},{"Name":"a","Age":1},{"Name":"a","Age":2},{"Name":"a","Age":3}]})",
     [](House& house) {
         house.Garden.at(2).Is = Kind::Dog;
         house.Garden.erase(house.Garden.begin());
         house.Garden.push_back({"c"});
     },
     R"({"Money":5,"Rooms":{},"Garden":[{"Name":"a","Age":1},)"
     R"({"Name":"a","Is":"Dog","$version":"Pet_v1","Age":2},{"Name":"a","Age":3},)"
     R"({"Name":"c","Is":"Cat","$version":"Pet_v1"}]})",
     false},
    {"RecordsWhoseIdentityCannotBeReadKeepIt",
     R"({"Garden":[{"Name":"a"},{"Name":{"en":"b"},"Is":"Dog"},{"Name":{"en":"c"}}]})",
     [](House& house) { house.Garden.at(0).Is = house.Garden.at(2).Is = Kind::Dog; },
     R"({"Money":5,"Rooms":{},"Garden":[{"Name":"a","Is":"Dog","$version":"Pet_v1"},)"
     R"({"Name":{"en":"b"},"Is":"Dog"},{"Name":{"en":"c"},"Is":"Dog","$version":"Pet_v1"}]})"},
    {"WhatMayBelongToSeveralRecordsGoesToNone",
     R"({"Garden":[{"Name":"a","Age":1},{"Name":"a","Age":2},{"Name":"b","Age":3}]})",
     [](House& house) { house.Garden = {{"a"}, {"b"}, {"b"}}; },
     R"({"Money":5,"Rooms":{},"Garden":[{"Name":"a","Is":"Cat","$version":"Pet_v1"},)"
     R"({"Name":"b","Is":"Cat","$version":"Pet_v1"},{"Name":"b","Is":"Cat","$version":"Pet_v1"}]})",
     false},
};

class UnreadParts : public testing::TestWithParam<Case> {};

TEST_P(UnreadParts, AreWrittenBack) {
    const LogCapture log;
    House house;
    engine::UnreadParts unread;
    unread.Read(engine::Json::Parse(GetParam().Stored), house);
    GetParam().Change(house);
    EXPECT_EQ(unread.AddTo(engine::StringSerializationAPI::Serialize(house)), GetParam().Saved);
    EXPECT_EQ(log.Text().find("could not be read") != std::string::npos, GetParam().IsDamaged);
}

INSTANTIATE_TEST_SUITE_P(Records, UnreadParts, testing::ValuesIn(cases), testing::PrintToStringParamName());

// The stored entries are in another order, and two of them are damaged.
TEST(UnreadParts, NeverChangeTheEntriesOfAMap) {
    Tower tower;
    engine::UnreadParts unread;
    unread.Read(engine::Json::Parse(R"({"Colour":"red","Flats":[{"Key":2,"Value":20},{"Key":1,"Value":10},)"
                                    R"({"Key":3,"Value":"3o"},{"Key":4,"Value":"4o"}]})"),
                tower);
    tower.Flats[3] = 30;
    EXPECT_EQ(unread.AddTo(engine::StringSerializationAPI::Serialize(tower)),
              R"({"Height":0,"Flats":[{"Key":1,"Value":10},{"Key":2,"Value":20},{"Key":3,"Value":30},)"
              R"({"Key":4,"Value":"4o"}],"Colour":"red"})");
}

// A newer version also refers to a pet that nothing else refers to here, so it has given other numbers.
TEST(UnreadParts, NeverChangeWhichObjectIsMeant) {
    Shelter shelter;
    engine::UnreadParts unread;
    unread.Read(engine::Json::Parse(R"({"Guests":[{"Name":"a","Age":1,"$id":"1"},{"Name":"b","Age":2,"$id":"2"}],)"
                                    R"("Favourite":{"$ref":"2"},"Oldest":{"$ref":"1"}})"),
                shelter);
    shelter.Favourite = shelter.Guests.at(0);
    EXPECT_EQ(unread.AddTo(engine::StringSerializationAPI::Serialize(shelter)),
              R"({"Guests":[{"Name":"a","Is":"Cat","$version":"Pet_v1","$id":"1","Age":1},)"
              R"({"Name":"b","Is":"Cat","$version":"Pet_v1","Age":2}],"Favourite":{"$ref":"1"}})");
}

}
