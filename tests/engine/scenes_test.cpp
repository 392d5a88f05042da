/*
 * Checks the order in which scenes are loaded, started, replaced and destroyed, frame by frame.
 * Reporter components write what happens to them into one shared journal, and step runs frames and
 * returns what was written since the last reading. A load of Town is already waiting when each
 * test begins, and Town's Opener asks for Overlay in turn. TownData shows which container a scene
 * got its objects from.
 */
#include "engine/core/scenes.hpp"

#include "engine/core/describe.hpp"
#include "engine/design/register.hpp"
#include "journal.hpp"

using namespace engine;

// Shared by all reporters and tests, so the fixture empties it before a test begins.
static Journal journal;

namespace {

struct TownData {
    std::string Name;
};

// Notes when it starts and is destroyed, and whose TownData it has got.
class Reporter : public Component {
public:
    void Construct(TownData& town) { write("in." + town.Name); }
    // The entry is taken by value because the coroutine lives on after the call that started it.
    // If the work is cancelled, the entry is not written.
    Routine Await(Pending work, std::string entry) {
        co_await work;
        journal.Write(entry);
    }

private:
    void write(const std::string& entry) { journal.Write(Owner().Name + "." + entry); }
    void OnStart() override { write("started"); }
    void OnDestroyed() override { write("destroyed"); }
    DESCRIBE(Reporter, ())
};

class Opener : public Component {
public:
    // Asks for a scene while its own is still being made, so the new load has to wait for its
    // turn.
    void Construct(Scenes& scenes) { scenes.Load("Overlay"); }
    DESCRIBE(Opener, ())
};

}

class SceneLoading : public testing::Test {
protected:
    SceneLoading() {
        design.Add(R"([
            { "name": "Town", "Opener": {}, "Reporter": {} }, { "name": "Overlay", "within": "Town", "Reporter": {} },
            { "name": "Map", "Reporter": {} } ])",
                   "scenes.json");
        // The load of Town was requested when the members were set up, before its design was added
        // above. That works because loading begins with the first step.
        host.Start(host.Await(loading, "awaited"));
        journal.Read();
        scenes.OnLoaded.Add([](const std::string& scene) { journal.Write("loaded." + scene); });
    }
    // The steps take no time, so just the number of frames matters.
    std::string step(int frames = 1) {
        while (frames--) world.Step(0);
        return journal.Read();
    }

    // These and the design are declared before the world and therefore outlive it.
    TownData home{"Home"}, visited{"Visited"};
    struct KnownDesign : Design {
        KnownDesign() { Register<Reporter, Opener>(); }
    } design;
    // Home is what the root offers; the load of Town below puts Visited in its place for Town and
    // the scenes within it.
    World world{design, [this](Container& context) { context.Instance(home); }};
    Scenes& scenes = world.Root().Context().Get<Scenes>();
    Reporter& host = world.Root().AddChild("Host").Add<Reporter>();
    Pending loading = scenes.Load("Town", [this](Container& context) { context.Instance(visited); });
};

// A load takes two frames and is half done after the first. Overlay follows after Town, gets the
// same Visited, and is destroyed before the scene around it.
TEST_F(SceneLoading, TakesTurnsAndGoesWithTheSceneAround) {
    EXPECT_EQ(step(), "Host.started");
    EXPECT_EQ(loading->Progress, 0.5);
    EXPECT_EQ(step(), "Town.in.Visited loaded.Town Town.started awaited");
    EXPECT_EQ(step(2), "Overlay.in.Visited loaded.Overlay Overlay.started");

    scenes.Unload("Town");
    EXPECT_EQ(step(), "Overlay.destroyed Town.destroyed");
}

TEST_F(SceneLoading, AloneReplacesWhatIsThereAndWhatWaits) {
    LogCapture log;
    step(2);
    const Pending overlay = scenes.Load("Overlay");
    scenes.LoadAlone("Map");
    // The waiting load fails at once, before any frame has passed.
    EXPECT_TRUE(overlay->Error);
    EXPECT_EQ(step(2), "Town.destroyed Map.in.Home loaded.Map Map.started");
    EXPECT_FALSE(host.IsDestroyed());  // this node is not part of any scene
    // The Overlay that Opener had asked for was dropped too and does not turn up later.
    EXPECT_EQ(step(2), "");
}

TEST_F(SceneLoading, BringsTheSceneAroundIfThatIsMissing) {
    // Drops the waiting load of Town along with its Visited. Town then comes back as the
    // surroundings of Overlay, with Home, and "awaited" is missing from the journal.
    scenes.LoadAlone("Overlay");
    EXPECT_EQ(step(2),
              "Host.started Town.in.Home loaded.Town Overlay.in.Home loaded.Overlay Town.started "
              "Overlay.started");
    EXPECT_TRUE(world.Root().Find("Overlay")->IsWithin(*world.Root().Find("Town")));
}

TEST_F(SceneLoading, TellsWhoWaitsThatASceneIsMissing) {
    LogCapture log;
    const Pending missing = scenes.Load("Twon");
    const Pending unloaded = scenes.Unload("Map");
    step(4);
    // IsDone is true after a failure as well, so whoever waits has to look at Error.
    EXPECT_TRUE(missing->IsDone && missing->Error);
    EXPECT_TRUE(unloaded->IsDone && unloaded->Error);
    EXPECT_NE(log.Text().find("there is no scene, template or asset Twon; is it Town?"), std::string::npos);
    EXPECT_NE(log.Text().find("the scene Map is not loaded"), std::string::npos);
}
