#include <gmock/gmock.h>

#include "engine/design/register.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/scenery/scenery.hpp"
#include "foundation/extensions.hpp"
#include "foundation/formatting.hpp"
#include "foundation/module_manager.hpp"
#include "foundation/observable_options.hpp"
#include "foundation/portraits.hpp"
#include "foundation/text_tools.hpp"
#include "foundation/topological_sort.hpp"
#include "journal.hpp"

using namespace testing;

namespace {

struct Words : ILocalizer {
    std::string Localize(const std::string& id) const override {
        return id == "time.days" ? "days" : id == "number.point" ? "," : "h";
    }
};

TEST(TimeFormatting, GivesAllCountdownsOneLook) {
    const Words words;
    const TimeFormattingService times(words);
    constexpr float day = 86400;
    const std::tuple<float, std::string, std::string> cases[] = {
        {0, "00:00", "00:00:00"},
        {59.9996f, "01:00", "00:01:00"},
        {61.9f, "01:01", "00:01:01"},
        {3661, "01:01:01", "01:01:01"},
        {-90, "-01:30", "-00:01:30"},
        {day + 300, "01:05:00", "01:00:05:00"},
        {7 * day, "07:00:00", "07:00:00:00"},
        {8.9f * day, "> 8 days", "> 8 days"},
    };
    for (const auto& [seconds, brief, withHours] : cases) {
        EXPECT_EQ(times.FormatTime(seconds, false), brief);
        EXPECT_EQ(times.FormatTime(seconds, true), withHours);
    }
    EXPECT_EQ(times.FormatTime(engine::TimeSpan::FromDays(120.5)), "120:12:00:00");
    EXPECT_EQ(times.FormatTimeToHours(5400), "1,5 h");
    EXPECT_EQ(times.FormatTimeToHours(1.5f * day), "36 h");
    EXPECT_EQ(times.ToDays(day - 1), 0);

    using enum TimeFormattingService::DateTimeUnit;
    for (const auto& [days, unit] :
         {std::pair(0.0, Undefined), {0.5, Hour}, {30.0, Week}, {365.0, Month}, {366.0, Year}})
        EXPECT_EQ(times.GetLargestDateTimeUnit(engine::TimeSpan::FromDays(days)), unit) << days;
}

TEST(Dates, AreWrittenAndReadByAPattern) {
    const engine::DateTime date(2019, 3, 5, 7, 8, 9);
    EXPECT_EQ(FormatDate(date), "05.03.2019");
    EXPECT_EQ(FormatDate(date, "yyyy-MM-dd HH:mm:ss"), "2019-03-05 07:08:09");
    EXPECT_EQ(ParseDate("2019-03-05 07:08:09", "yyyy-MM-dd HH:mm:ss"), date);
    EXPECT_EQ(ParseDate("29.02.2020"), engine::DateTime(2020, 2, 29));
    for (const char* text : {"", "5.3.2019", "05-03-2019", "29.02.2019", "01.13.2019", "-1.03.2019", "01.01.0000"})
        EXPECT_EQ(ParseDate(text), std::nullopt) << text;
}

TEST(Format, FillsPlacesOnlyOnce) { EXPECT_EQ(Format("{1}{0} {2} {x} {", 0.25, "{0}"), "{0}0.25 {2} {x} {"); }

TEST(Extensions, RoundFadeAndAuthorise) {
    for (const auto& [value, step] : {std::pair(12.4f, 15), {10.2f, 10}, {2.5f, 5}, {0.5f, 0}})
        EXPECT_EQ(RoundToNextNumberStep(value, 5), step) << value;
    const engine::Colour faded = ChangeSaturation({1, 0, 0, 0.5f}, 0);
    EXPECT_THAT((std::array{faded.r, faded.g, faded.b, faded.a}),
                Pointwise(FloatNear(1e-3f), {0.547f, 0.547f, 0.547f, 1.f}));

    WWWHeaders headers;
    headers.AddAuthorizationHeader("a", "b").AddCookieHeader("c");
    EXPECT_EQ(headers.Table["Authorization"], "Basic YTpi");
    EXPECT_THROW(headers.AddCookieHeader("d"), std::invalid_argument);
}

TEST(PortraitDatabase, AnswersInItsOwnOrder) {
    PortraitDatabase database;
    database.Portraits = {{"a", {}}, {"b", {}}, {"c", {}}};
    EXPECT_THAT(database.GetDataOf({"c", "x", "a", "c"}),
                ElementsAre(Field(&PortraitData::Id, "a"), Field(&PortraitData::Id, "c")));
}

template <char Name> struct Module : IModule, engine::Object {
    explicit Module(Journal& journal) : Told(journal) {}
    void OnRegister() override { Told.Write({'+', Name}); }
    void Dispose() override { Told.Write({'-', Name}); }
    Journal& Told;
};

TEST(ModuleManager, KeepsTheFirstOfATypeForAsLongAsItLives) {
    const LogCapture log;
    Journal told;
    ModuleManager modules;
    auto first = std::make_unique<Module<'a'>>(told);
    Module<'a'> second(told);
    Module<'b'> other(told);
    modules.RegisterModule(*first);
    modules.RegisterModule(second);
    modules.RegisterModule(other);
    EXPECT_EQ(modules.GetModule<Module<'a'>>(), first.get());
    EXPECT_FALSE(modules.GetModule<IModule>());
    EXPECT_THAT(log.Text(), HasSubstr("Module cannot be registered! "));

    first.reset();
    EXPECT_FALSE(modules.GetModule<Module<'a'>>());
    modules.RegisterModule(second);
    modules.UnregisterAllModules();
    modules.UnregisterModule<Module<'b'>>();
    EXPECT_EQ(told.Read(), "+a +b +a -a -b");
}

struct ComponentModule : engine::Component, IModule {
    DESCRIBE(ComponentModule, ())
};

TEST(ModuleManager, TakesAComponentFromTheTreeOrMakesOne) {
    engine::Design design;
    design.Register<ComponentModule>();
    engine::World world(design, [](engine::Container&) {});
    ModuleManager modules;
    const ComponentModule& made = modules.RegisterModule<ComponentModule>(world.Root());
    EXPECT_EQ(made.Owner().Name, "MODULES");
    modules.UnregisterAllModules();
    EXPECT_EQ(&modules.RegisterModule<ComponentModule>(world.Root()), &made);
    EXPECT_EQ(modules.GetModule<ComponentModule>(), &made);
}

TEST(ObservableOptions, NotifyOnlyWhatWasDeclared) {
    const LogCapture log;
    Journal told;
    ObservableContainer options;
    const engine::Callback<> observer = [&] { told.Write("called"); };
    options.addObserver("Gold", observer);
    options.AddObservableOption("Gold");
    options.notifyObservers("Gold");
    options.addObserver("Gold", observer);
    options.AddObservableOption("Gold");
    options.notifyObservers("Gold");
    options.removeObserver("Gold", observer);
    options.notifyObservers("Gold");
    EXPECT_EQ(told.Read(), "called");
#ifdef DEVELOPMENT
    EXPECT_THAT(log.Text(),
                AllOf(HasSubstr("'Gold' is no observer option!"), HasSubstr("already has observable option: Gold")));
#endif
}

TEST(Extensions, TurnTextsIntoUnitsAndBack) {
    using namespace std::string_literals;
    EXPECT_EQ(GetBytes("aä👑"), "a\0\xE4\0\x3D\xD8\x51\xDC"s);
    EXPECT_EQ(GetString(GetBytes("aä👑")), "aä👑");
    EXPECT_THROW(GetString("odd"), std::invalid_argument);
    const std::string masked = Mask(std::string(28, 'a'));
    EXPECT_NE(masked, GetBytes(std::string(28, 'a')));
    EXPECT_EQ(masked.substr(0, 28), masked.substr(28));
    EXPECT_EQ(MD5Helper::CalculateHash("aä"), MD5Hash::GenerateString("a?"));
    EXPECT_EQ(Format("{0} {1} {2}", 1.2f, 16777216.f, 0.1 + 1e-12), "1.2 16777216 0.100000000001");
}

TEST(Extensions, CopyAComponentAndMoveATreeToALayer) {
    engine::Design design;
    design.Register<engine::BoxCollider>();
    engine::World world(design, [](engine::Container& context) { context.Single<engine::Scenery>(); });
    engine::Node &parent = world.Root().AddChild("Parent"), &child = parent.AddChild("Child");
    engine::BoxCollider& box = parent.Add<engine::BoxCollider>();
    box.Size = {1, 2, 3};
    box.Layer = 4;

    const engine::Collider& copy = CopyComponent<engine::Collider>(box, child);
    EXPECT_EQ(&copy.Owner(), &child);
    EXPECT_EQ(copy.Layer, 4);
    EXPECT_EQ(CopyComponent(box, child).Size, box.Size);

    SetLayerRecursively(&parent, 7);
    SetLayerRecursively(nullptr, 8);
    EXPECT_EQ(box.Layer, 7);
    EXPECT_EQ(copy.Layer, 7);
}

TEST(Extensions, ShuffleReachesEveryOrder) {
    engine::RandomGenerator random(1);
    std::map<std::string, int> counts;
    for (int round = 0; round < 6000; ++round) {
        std::string list = "abc";
        Shuffle(list, random);
        ++counts[list];
    }
    EXPECT_THAT(counts, AllOf(SizeIs(6), Each(Pair(_, AllOf(Gt(900), Lt(1100))))));
    std::string none;
    EXPECT_THROW(GetRandom(none), std::out_of_range);
}

TEST(TopologicalSort, PutsWhatIsNeededFirst) {
    using enum TopologicalSort::Cycles;
    GraphNode<char> c{'c'}, b{'b', {&c}}, a{'a', {&b}};
    EXPECT_THAT(TopologicalSort(AreErrors).Sort<char>({&a, &c, &b}), ElementsAre(&c, &b, &a));
    c.Neighbors = {&a};
    EXPECT_THAT(TopologicalSort(AreBroken).Sort<char>({&b, &a, &c}), ElementsAre(&a, &c, &b));
    EXPECT_THROW(TopologicalSort(AreErrors).Sort<char>({&a, &b, &c}), std::invalid_argument);
}

}
