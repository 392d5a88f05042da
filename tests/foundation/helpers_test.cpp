#include "engine/design/register.hpp"
#include "engine/interface_fixture.hpp"
#include "engine/records/files.hpp"
#include "engine/records/record_members.hpp"
#include "engine/scenery/scenery.hpp"
#include "foundation/encrypted_files.hpp"
#include "foundation/extensions.hpp"
#include "foundation/holders.hpp"
#include "foundation/observable_options.hpp"
#include "journal.hpp"
#include "scratch.hpp"

namespace {

class Counter : public ObservableScenelet {
public:
    void Count() { notifyObservers("Count"); }

private:
    void initObserverOptions() override { AddObservableOption("Count"); }
    DESCRIBE(Counter, (), ObservableScenelet)
};

class Helpers : public InterfaceTest {
protected:
    Helpers() {
        _design.Register<Counter>();
        AddDesign(R"({ "name": "Hall", "Counter": {}, "children": [
            { "name": "Shelf", "at": [3, 7, 4], "children": [ { "name": "Book" } ] } ] })",
                  "test");
        _world.Make("Hall", _world.Root());
    }
    Counter& Options() { return Get<Counter>("Hall"); }

    Journal _told;
};

TEST_F(Helpers, KnowWhatLiesDirectlyBeneathANode) {
    EXPECT_TRUE(ContainsChild(Find("Hall"), Find("Shelf")));
    EXPECT_FALSE(ContainsChild(Find("Hall"), Find("Book")));
    EXPECT_FALSE(ContainsChild(Find("Shelf"), Find("Hall")));
}

TEST_F(Helpers, PutANodeDownOnTheGroundBeneathIt) {
    SnapToTerrain(_world.Root().Context().Get<engine::Scenery>(), Find("Shelf"));
    EXPECT_EQ(Find("Shelf").Position(), glm::vec3(3, 0.025f, 4));
}

TEST_F(Helpers, CallLaterAtTheEndOfAFrame) {
    CallAfterOneFrame(Options(), [&] { _told.Write("soon"); });
    CallAfterOneFrame(Options(), engine::Seconds(0.5), [&] { _told.Write("later"); });
    EXPECT_EQ(_told.Read(), "");
    Pass(2);
    EXPECT_EQ(_told.Read(), "soon");
    Pass(26);
    EXPECT_EQ(_told.Read(), "");
    Pass(4);
    EXPECT_EQ(_told.Read(), "later");
}

TEST_F(Helpers, AComponentTellsTheObserversOfItsOptions) {
    const engine::Callback<> observer = [&] { _told.Write("counted"); };
    Options().AddObserver("Count", observer);
    Options().Count();
    Options().RequestObserverRemoval("Count", observer);
    Options().Count();
    EXPECT_EQ(_told.Read(), "counted");
}

TEST(Holders, AreStoredAndReadAgain) {
    for (const auto& [value, bits] : {std::pair(0, 0), {5, 2}, {255, 8}, {-1, 32}}) EXPECT_EQ(CountBits(value), bits);

    const auto pair = engine::FromJson<Pair<int, std::string>>(engine::ToJson(Pair<int, std::string>(3, "axes")));
    EXPECT_EQ(pair.First(), 3);
    EXPECT_EQ(pair.Second(), "axes");

    const Scratch device;
    const engine::Files files(device / "data");
    AssetRepository<StringCollection> places(files, "places.json");
    EXPECT_FALSE(places.HasFile());
    places.Save(StringCollection({"Millbrook", "Highmoor"}));
    EXPECT_THAT(places.Load().Get(), testing::ElementsAre("Millbrook", "Highmoor"));
    EXPECT_THAT(files.Read("places.json"), testing::Not(testing::HasSubstr("Millbrook")));
}

}
