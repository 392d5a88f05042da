/*
 * Checks how described records become JSON text and come back. The plain form, through ToJson and
 * FromJson, refuses a text that does not fit and tells where. The annotated form, through
 * StringSerializationAPI, adds types, versions and references and mostly skips what does not fit.
 * The test for broken texts goes to the JSON parser that stands alone beneath.
 */
#include <gmock/gmock.h>

#include <limits>

#include "engine/core/describe.hpp"
#include "engine/records/record_members.hpp"

using namespace engine;
using testing::HasSubstr;

namespace {

// Corn is 5 and not 2, so a test can tell the value from the position.
enum class Crop { Unset, Wheat, Corn = 5 };
BOOST_DESCRIBE_ENUM(Crop, Unset, Wheat, Corn)

struct Field {
    std::string Id;
    double Size = 1;
    bool operator==(const Field&) const = default;
    DESCRIBE(Field, (Id, Size))
};

struct Plot {
    // Appears as "$version" in the annotated form, while the plain form leaves it out.
    static constexpr auto Version = "Plot_v1";
    int Number = 0;
    DESCRIBE(Plot, (Number))
};

struct Owned {
    std::string Owner = "nobody";
    DESCRIBE(Owned, (Owner))
};

// The members of the base come before its own in the text. Several defaults are not empty, which
// shows whether reading keeps, replaces or extends them.
struct Farm : Owned {
    static constexpr auto TypeName = "Test.Farm";
    double Money = 0;
    float Share = 0.5f;
    std::int64_t Id = 0;
    Crop Main = Crop::Unset;
    bool IsOpen = true;
    std::vector<Field> Fields{{"old"}, {"older"}};
    std::map<Crop, int> Stock;
    std::map<int, Plot> Plots;
    std::optional<Field> Best;
    Json Free;
    // "template" is a keyword of C++; in the text the underscore at the end is dropped.
    int template_ = 3;
    DESCRIBE(Farm, (Money, Share, Id, Main, IsOpen, Fields, Stock, Plots, Best, Free, template_), Owned)
};

Farm example() {
    Farm farm;
    // Covers an escaped quote, a character that needs a surrogate pair, and control characters:
    // the two forms write \a differently.
    farm.Owner = "Zo\u00eb \"Z\" \U0001F33D\a\x01";
    farm.Money = 1e22;
    farm.Share = 0.1f;
    farm.Id = std::numeric_limits<std::int64_t>::max();
    farm.Main = Crop::Corn;
    farm.Fields = {{"a", 2}};
    farm.Stock = {{Crop::Wheat, -4}};
    farm.Plots[7].Number = 1;
    // Free JSON has to keep the spelling 1.50 and the order of its names.
    farm.Free = Json::Parse(R"({"b":1.50,"a":[null,true]})");
    return farm;
}

}

TEST(Records, BecomePlainJson) {
    // An enumeration is written as its number here, but by its name where it is a key.
    EXPECT_EQ(
        ToJson(example()),
        R"({"Owner":"Zo\u00eb \"Z\" \ud83c\udf3d\u0007\u0001","Money":1e+22,"Share":0.1,"Id":9223372036854775807,)"
        R"("Main":5,"IsOpen":true,"Fields":[{"Id":"a","Size":2.0}],"Stock":{"Wheat":-4},)"
        R"("Plots":{"7":{"Number":1}},"Best":null,"Free":{"b":1.50,"a":[null,true]},"template":3})");
}

TEST(Records, BecomeAnnotatedJson) {
    // The name replaces the number of an enumeration, and a map with whole numbers as keys becomes
    // a list of pairs.
    EXPECT_EQ(StringSerializationAPI::SerializeObject(example()),
              R"({"Owner":"Zo\u00eb \"Z\" \ud83c\udf3d\a\u0001","Money":1e+22,"Share":0.1,"Id":9223372036854775807,)"
              R"("Main":"Corn","IsOpen":true,"Fields":[{"Id":"a","Size":2.0}],"Stock":{"Wheat":-4},)"
              R"("Plots":[{"Key":7,"Value":{"Number":1,"$version":"Plot_v1"}}],"Best":null,)"
              R"("Free":{"b":1.50,"a":[null,true]},"template":3,"$type":"Test.Farm"})");
}

TEST(Records, ComeBackFromBothForms) {
    const std::string plain = ToJson(example());
    // The texts are compared because the record has no operator==.
    EXPECT_EQ(ToJson(FromJson<Farm>(plain)), plain);
    EXPECT_EQ(ToJson(*StringSerializationAPI::Deserialize<Farm>(StringSerializationAPI::Serialize(example()))), plain);
}
TEST(Records, KeepWhatTheTextLacksAndReplaceTheRest) {
    // Names match in any case, a number may stand in quotation marks, unknown names are skipped,
    // and of two equal names the last one wins. A key may be the number of an enumeration value,
    // so "5" is Corn.
    const Farm farm = FromJson<Farm>(R"({"MONEY":2,"Main":"wheat","Share":"0.25","Fields":[{"Id":"new"}],)"
                                     R"("Id":1,"Id":2.0,"Unknown":[{}],"Stock":{"5":1,"unset":2}})");
    EXPECT_EQ(farm.Owner, "nobody");
    EXPECT_EQ(farm.Money, 2);
    EXPECT_EQ(farm.Main, Crop::Wheat);
    EXPECT_EQ(farm.Share, 0.25f);
    // The two default fields are replaced and not extended, while the size that the text lacks
    // keeps its default of 1.
    EXPECT_EQ(farm.Fields, (std::vector<Field>{{"new", 1}}));
    EXPECT_EQ(farm.Id, 2);
    EXPECT_EQ(farm.Stock, (std::map<Crop, int>{{Crop::Corn, 1}, {Crop::Unset, 2}}));
}

TEST(Records, RefusePlainTextsThatDoNotFit) {
    // Problems inside a record begin with the path to the value, where list elements count from 0.
    // 3000000000 exceeds the largest 32-bit int, 2147483647.
    const std::pair<const char*, const char*> cases[] = {
        {"", "line 1, column 1: a value is needed"},
        {"null", "there is nothing"},
        {"[]", "an object is needed"},
        {R"({"Money":1,})", "column 12: a name in quotation marks is needed"},
        {R"({"Fields":[{"Size":null}]})", "Fields/0/Size/a number is needed"},
        {R"({"Id":1.5})", "Id/a whole number is needed"},
        {R"({"template":3000000000})", "template/this number is too large"},
        {R"({"Main":"Rice"})", "Main/there is no value \"Rice\""},
        {R"({"Plots":{"x":{}}})", "Plots/x/a number is needed"},
        {R"({"IsOpen":1})", "IsOpen/true or false is needed"},
    };
    for (const auto& [text, problem] : cases) {
        try {
            FromJson<Farm>(text);
            ADD_FAILURE() << text << " was read";
        } catch (const JsonError& error) {
            EXPECT_THAT(error.what(), HasSubstr(problem)) << text;
        }
    }
}

TEST(Records, LoseOnlyWhatDoesNotFitAnAnnotatedText) {
    // A member that does not fit keeps its default, and an element or entry that does not fit is
    // left out, so the 5 among the fields and the plot "x" vanish. Plots are also accepted as an
    // object, and the foreign type name does no harm.
    const auto farm = StringSerializationAPI::Deserialize<Farm>(
        R"({"Money":"much","Id":{"$content":5,"$type":"long"},"Fields":[{"Id":"a","Size":[]},5,{"Id":"b"}],)"
        R"("Plots":{"3":{"Number":4},"x":{}},"Best":7,"Share":-Infinity,"$type":"Other"})");
    EXPECT_EQ(farm->Money, 0);
    EXPECT_EQ(farm->Id, 5);
    EXPECT_EQ(farm->Fields, (std::vector<Field>{{"a", 1}, {"b", 1}}));
    EXPECT_EQ(farm->Plots.at(3).Number, 4);
    EXPECT_EQ(farm->Plots.size(), 1);
    EXPECT_FALSE(farm->Best);
    EXPECT_EQ(farm->Share, -std::numeric_limits<float>::infinity());
}

TEST(Records, TellTheTypeOfWhatIsNoObject) {
    // The number is beyond 2^53, so a detour through a double would change its last digit.
    const std::string text = StringSerializationAPI::SerializeObject(5250000000000000001);
    EXPECT_EQ(text, R"({"$content":5250000000000000001,"$type":"long"})");
    EXPECT_EQ(StringSerializationAPI::Deserialize<long>(text), 5250000000000000001);
    EXPECT_FALSE(StringSerializationAPI::Deserialize<long>("null"));
    EXPECT_FALSE(StringSerializationAPI::Deserialize<Farm>(""));
    // Even a broken text gives an empty result here instead of an error.
    EXPECT_FALSE(StringSerializationAPI::Deserialize<Farm>("{"));
}

namespace {

struct Barn1 {
    static constexpr auto Version = "Barn_v1";
    int Hay = 0;
    DESCRIBE(Barn1, (Hay))
};
struct Barn2 {
    static constexpr auto Version = "Barn_v2";
    using Previous = Barn1;
    Barn2() = default;
    explicit Barn2(const Barn1& older) : Bales(older.Hay * 10) {}
    int Bales = 0;
    DESCRIBE(Barn2, (Bales))
};
struct Barn3 {
    static constexpr auto Version = "Barn_v3";
    using Previous = Barn2;
    Barn3() = default;
    explicit Barn3(const Barn2& older) : Tons(older.Bales / 2.0) {}
    double Tons = 0;
    DESCRIBE(Barn3, (Tons))
};

struct Tutor {
    std::string Name;
    std::shared_ptr<Tutor> Next;
    DESCRIBE(Tutor, (Name, Next))
};
struct School {
    std::shared_ptr<Tutor> Current;
    std::vector<std::shared_ptr<Tutor>> All;
    DESCRIBE(School, (Current, All))
};

}

TEST(Records, AreRebuiltFromOlderLayouts) {
    const auto read = [](const std::string& text) { return StringSerializationAPI::Deserialize<Barn3>(text)->Tons; };
    EXPECT_EQ(read(R"({"Tons":1.5,"$version":"Barn_v3"})"), 1.5);
    EXPECT_EQ(read(R"({"Tons":1.5})"), 1.5);
    EXPECT_EQ(read(R"({"Bales":5,"$version":"Barn_v2"})"), 2.5);
    // This goes through both steps: 1 hay becomes 10 bales, and these become 5 tons.
    EXPECT_EQ(read(R"({"Hay":1,"$version":"Barn_v1"})"), 5);
    // A version that is not in the chain cannot be converted.
    EXPECT_THROW(read(R"({"Hay":5,"$version":"Barn_v4"})"), JsonError);
}

TEST(Records, KnowTheSameObjectAgain) {
    School school;
    // The first tutor points to itself and the second is held twice, which covers a circle and a
    // shared object.
    for (const char* name : {"a", "b"}) school.All.push_back(std::make_shared<Tutor>(Tutor{name, nullptr}));
    school.Current = school.All[1];
    school.All[0]->Next = school.All[0];
    const std::string text = StringSerializationAPI::Serialize(school);
    // The ids fit the order in which objects are met a second time: "a" at its own Next, "b" later
    // in the list. An id follows the members, so a reference may come before the id that it names.
    EXPECT_EQ(text, R"({"Current":{"Name":"b","Next":null,"$id":"2"},)"
                    R"("All":[{"Name":"a","Next":{"$ref":"1"},"$id":"1"},{"$ref":"2"}]})");

    const auto back = StringSerializationAPI::Deserialize<School>(text);
    EXPECT_EQ(back->Current, back->All.at(1));
    EXPECT_EQ(back->All[0]->Next, back->All[0]);
    EXPECT_EQ(back->Current->Name, "b");
    // A tutor that owns itself would never be freed, so the circle is broken in both schools.
    for (const auto& tutor : {school.All[0], back->All[0]}) tutor->Next = nullptr;

    // A reference to an unknown id is left out, and the rest is still read.
    const auto wrong = StringSerializationAPI::Deserialize<School>(R"({"All":[{"$ref":"9"}],"Current":{"Name":"c"}})");
    EXPECT_TRUE(wrong->All.empty());
    EXPECT_EQ(wrong->Current->Name, "c");
}

TEST(Json, RefusesHostileTexts) {
    // Nesting as deep as this must end in an error and not exhaust the stack.
    std::string deep(100'000, '[');
    std::string many = "[0";
    for (int i = 0; i < 2'000'000; ++i) many += ",0";
    for (const std::string& text : {deep, many, std::string("[01]"), std::string("[1.]"), std::string("\"a"),
                                    std::string(R"("\x")"), std::string(R"("\u12")"), std::string("{\"a\" 1}"),
                                    std::string("[1] 2"), std::string("\"\\"), std::string("-")})
        EXPECT_THROW(Json::Parse(text), JsonError) << text.substr(0, 20);
    // Bytes that are no valid UTF-8 are replaced: C0 and 80 one by one, the cut-off F0 9F as one.
    // The lone surrogate gives the fourth replacement, while the complete pair and the valid C3 AB
    // are kept.
    EXPECT_EQ(Json::Parse("\"\xC0\x80\xF0\x9F\\ud800 \\ud83c\\udf3d\xC3\xAB\"").Text,
              "\uFFFD\uFFFD\uFFFD\uFFFD \U0001F33D\u00EB");
}
