/*
 * Checks what a component hears from the Application between pausing and the end of the world.
 * Town subscribes to both events and uses Network once more while it is destroyed, so the order of
 * the journal shows that services outlive components.
 */
#include "engine/core/application.hpp"

#include "engine/core/describe.hpp"
#include "engine/design/register.hpp"
#include "journal.hpp"

using namespace engine;

static Journal journal;

namespace {

struct Network {
    ~Network() { journal.Write("network.gone"); }
    void Send() { journal.Write("sent"); }
};

class Town : public Component {
public:
    void Construct(Network& network, Application& application) {
        _network = &network;
        _paused = application.OnPaused.Subscribe([](bool paused) { journal.Write(paused ? "paused" : "resumed"); });
        _quitting = application.OnQuitting.Subscribe([] { journal.Write("quitting"); });
    }

private:
    // Needs the Network to be alive still, hence "sent" before "network.gone".
    void OnDestroyed() override { _network->Send(); }

    Network* _network = nullptr;
    Subscription _paused, _quitting;
    DESCRIBE(Town, ())
};

}

TEST(Applications, PauseInTurnsAndCloseInOrder) {
    LogCapture log;
    journal.Read();
    Design design;
    design.Register<Town>();
    // Held by pointer so that the test can end the world and still read the journal.
    auto world = std::make_unique<World>(design, [](Container& context) { context.Single<Network>(); });
    Application& application = world->Root().Context().Get<Application>();
    // Throws at each change, yet Town is expected to hear of them.
    application.OnPaused.Add([](bool) { throw std::runtime_error("nobody else is kept from saving"); });
    world->Root().AddChild("Town").Add<Town>();

    application.Pause(true);
    // Repeats the present state, so it adds no second "paused".
    application.Pause(true);
    application.Pause(false);
    application.Pause(true);  // minimised, and then closed
    EXPECT_EQ(journal.Read(), "paused resumed paused");
    EXPECT_GT(application.SecondsLeftToQuit(), 1000);
    application.Quit();
    application.OnQuitting.Add([&] { EXPECT_NEAR(application.SecondsLeftToQuit(), 4, 1); });
    world.reset();
    EXPECT_EQ(journal.Read(), "quitting sent network.gone");
}
