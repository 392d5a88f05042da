/*
 * Checks the side menu as a player meets it: opening and closing by tap and swipe, blocks set by
 * tutorials, the entry that travels between town and map, and the badge on the menu's button. The
 * fixture builds the menu from a design and replaces both navigations by doubles that only raise
 * an event. Those events are noted in a journal, where the order of texts and journeys can be
 * read.
 */
#include "engine/design/register.hpp"
#include "foundation/messaging_service.hpp"
#include "memory_save_game.hpp"
#include "shell/menu/notifications.hpp"
#include "shell/menu/setup.hpp"
#include "shell/menu/side_menu.hpp"
#include "shell/scenes/navigation.hpp"
#include "views_fixture.hpp"

// An entry whose news the test sets by hand. Changing News shows nothing until update() is called.
struct TestNotification : MenuNotification {
    bool ShouldShowNotification() override { return News > 0; }
    int count() override { return News; }
    int News = 0;
    DESCRIBE(TestNotification, (), MenuNotification)
};

// Only the journey to the last town is reported, the one that the travel entry starts.
struct TestTowns : ITownNavigation {
    SceneLoadingOperations GetNavigateToTownOperations(TownData&) override { return {}; }
    void NavigateToTown(TownData&) override {}
    void NavigateToLastTown() override { OnLastTown(); }
    engine::Event<> OnLastTown;
};

struct FakeMapNavigation : IKingdomNavigation {
    SceneLoadingOperations GetNavigateToKingdomOperations() override { return {}; }
    void NavigateToKingdom() override { OnMap(); }
    engine::Event<> OnMap;
};

class TheSideMenu : public ViewsTest {
protected:
    TheSideMenu() {
        shell::menu::Register(_design);
        _design.Register<TestNotification>();
        _context.Single<MemorySaveGame, IDataRepository>();
        _context.Single<LoadedScenesDataRepository>();
        shell::menu::Bind(_context);
        // The doubles have to be in the context before Show creates the menu that uses them.
        _context.Instance<IKingdomNavigation>(_map);
        Note(_map.OnMap, "map");
        _context.Instance<ITownNavigation>(_towns);
        Note(_towns.OnLastTown, "town");
        // The handle lies outside the drawer and stays reachable while the drawer is hidden. The
        // swipe detector sits on the menu itself, so a drag that begins on the handle reaches it.
        // The handle's badge is tied to the whole list of entries and not to a single one.
        Show(R"({ "name": "Menu", "SideMenu": { "_drawer": "#Drawer", "scrollRect": "#Entries" },
            "SwipeDetector": { "OnSwipe": { "#Menu": "Swipe" } }, "children": [
            { "name": "Handle", "use": "IconButton", "click": { "#Menu": "Toggle" }, "children": [ { "name": "Dot" } ],
              "SideBarNotifications": { "_badge": "#Dot", "_entries": "#Entries" } },
            { "name": "Drawer", "ShowHide": { "IsHiddenAtFirst": true, "StaysActive": true }, "children": [
                { "name": "Entries", "use": "List", "Rect": { "top": 0, "height": 400 }, "children": [
                    { "name": "Gifts", "TestNotification": { "_badge": "#GiftDot" }, "children": [ { "name": "GiftDot", "use": "Number" } ] },
                    { "name": "Travel", "use": "RowButton", "icon": "icons/map", "children": [ { "name": "Lock" } ],
                      "TravelMenuButton": { "_lock": "#Lock", "_icon": "#Icon", "_text": "#Text",
                                            "_toMap": { "Text": "=Map" }, "_toTown": { "Text": "=Town" } } } ] } ] } ] })");
    }

    // Reads the state that the menu keeps, not the position of the drawer, which may still be
    // moving.
    bool IsOpen() { return _context.Get<MainMenuHandler>().SideMenuOpen; }
    void Block(GlobalBlockableID id, bool isBlocked) { _context.Get<BlockableService>().SetBlockable(id, isBlocked); }

    TestTowns _towns;
    FakeMapNavigation _map;
};

TEST_F(TheSideMenu, FollowsLongSidewaysSwipes) {
    // The swipes build on each other, as the menu is not reset between them. 150 to the side is
    // too short and 300 by 300 too steep, but 180 by 90 opens it. A further swipe to the right
    // leaves it open, and 180 to the left closes it.
    const std::pair<glm::vec2, bool> swipes[] = {{{-300, 0}, false}, {{150, 0}, false}, {{300, 300}, false},
                                                 {{180, 90}, true},  {{300, 0}, true},  {{-180, 0}, false}};
    for (const auto& [way, isOpen] : swipes) {
        Drag("Handle", way);
        EXPECT_EQ(IsOpen(), isOpen) << way.x << ' ' << way.y;
    }
}

TEST_F(TheSideMenu, ObeysATutorialsBlocks) {
    // Blocking the button stops the swipe as well, so neither way opens the menu.
    Block(GlobalBlockableID::ToggleSideMenuButton, true);
    Drag("Handle", {300, 0});
    Tap("Handle");
    Pass(10);
    EXPECT_FALSE(IsOpen());
    Block(GlobalBlockableID::ToggleSideMenuButton, false);
    // Blocking the swipe leaves the tap working.
    Block(GlobalBlockableID::SideMenuSwipe, true);
    Drag("Handle", {300, 0});
    EXPECT_FALSE(IsOpen());
    Tap("Handle");
    Pass(10);
    EXPECT_TRUE(IsOpen());
}

TEST_F(TheSideMenu, CanBeClosedAlsoWhenALessonsBlockBeginsWhileItIsOpen) {
    const std::function<void()> waysOut[] = {[&] { Tap("Handle"); }, [&] { Drag("Handle", {-300, 0}); }};
    for (const auto& leave : waysOut) {
        // Opened directly and not by a gesture, so that only the way out is tested. A player
        // caught in an open menu could not go on with the lesson.
        Get<SideMenu>("Menu").open();
        for (const auto id : {GlobalBlockableID::ToggleSideMenuButton, GlobalBlockableID::SideMenuSwipe})
            Block(id, true);
        leave();
        Pass(10);
        EXPECT_FALSE(IsOpen());
    }
}

TEST_F(TheSideMenu, LeadsFromTheTownToTheMapAndBack) {
    Get<SideMenu>("Menu").open();
    // Without a last town and a current one, the entry has nowhere to lead and hides.
    EXPECT_FALSE(Find("Travel").IsActive()) << "there is no town to return to";
    Get<SideMenu>("Menu").close();
    LoadedScenesData& scenes = _context.Get<LoadedScenesDataRepository>().Data();
    // Any address will do, as the menu only checks whether it is null.
    scenes.LastTownData = reinterpret_cast<TownData*>(this);
    scenes.LastRegion = reinterpret_cast<RegionData*>(this);
    // First the player is in a town, so the entry leads to the map. Then there is no current town,
    // and it leads back to the last one. The cast gives both elements of the list the same type.
    for (TownData* current : {scenes.LastTownData, static_cast<TownData*>(nullptr)}) {
        const std::string chosen = TextOf("Text");
        scenes.CurrentTown = current;
        // A change of town alone must not change the text. It is refreshed when the menu opens.
        EXPECT_EQ(TextOf("Text"), chosen) << "the menu may still be sliding away";
        Get<SideMenu>("Menu").open();
        EXPECT_TRUE(Find("Travel").IsActive());
        EXPECT_FALSE(Find("Lock").IsActive());
        // The text is written before the tap and the journey after it, which gives the pairs "Map
        // map" and "Town town".
        _journal.Write(TextOf("Text"));
        Tap("Travel");
        Pass(10);
        // Travelling also closes the menu.
        EXPECT_FALSE(IsOpen());
    }
    EXPECT_EQ(_journal.Read(), "Map map Town town");
}

TEST_F(TheSideMenu, ItsButtonWearsABadgeWhileAnEntryDoes) {
    auto& gifts = Get<TestNotification>("Gifts");
    // Going from 1 back to 0 checks that the badge is taken off again, and 3 that it returns with
    // a new number.
    for (const int news : {0, 1, 0, 3}) {
        gifts.News = news;
        gifts.update();
        // The frames let the news travel from the entry to the button's badge.
        Pass(2);
        EXPECT_EQ(Find("GiftDot").IsActive(), news > 0);
        EXPECT_EQ(Find("Dot").IsActive(), news > 0);
    }
    EXPECT_EQ(TextOf("GiftDot"), "3");
}
