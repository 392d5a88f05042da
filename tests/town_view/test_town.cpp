/*
 * Builds a device scene on top of the test kingdom and lets a test visit a town in it. The
 * constructor registers component types, loads the designs and makes the device node; Enter then
 * hangs a visit below that node, and Leave destroys it. Frames drives the world, so input shows
 * its effect only after it has run. Enter and Leave belong in pairs, because Visit refers to one
 * scene at a time.
 */
#include "test_town.hpp"

#include "economy/wallets.hpp"
#include "engine/core/pixels.hpp"
#include "engine/design/design.hpp"
#include "engine/scenery/scenery.hpp"
#include "engine/setup.hpp"
#include "foundation/messaging_service.hpp"
#include "shell/conditions/setup.hpp"
#include "shell/views/setup.hpp"
#include "toolkit/setup.hpp"
#include "toolkit/shipped_device.hpp"
#include "town_view/buildings.hpp"
#include "town_view/setup.hpp"

static void bindDevice(engine::Container& context) {
    context.Single<engine::PictureDecoder>();
    BindShippedDevice(context, {1080, 1920});
    context.Single<ObjectSelectionService>();
    context.Single<BuildingViewModelHandler>();
}

TestTown::TestTown() : TestTown({.More = shell::conditions::Bind}) {}

TestTown::TestTown(const KingdomSetting& setting) : TestKingdom(setting) {
    engine::Register(Design);
    shell::conditions::Register(Design);
    shell::views::Register(Design);
    toolkit::Register(Design);
    town_view::Register(Design);
    // Component types are registered before this, since the loaded designs refer to them by name.
    // The unlock conditions come after it, to take the place of the loaded ones.
    for (const char* folder : {"design/scenes", "design/templates"}) Design.Load(folder);
    Design.Add(R"([ { "name": "Device" },
        { "name": "Visit", "use": "TownCamera", "children": [ { "use": "TownSounds" } ] } ])",
               "test");
    LockUntil(R"("TownScrolling": null, "TownZoom": null, "ProducerFocusOnSelection": { "ConditionSet": {} })");
    Device = &World.Make("Device", Base, bindDevice);
    // No visit exists yet, so Seen looks in the device's own container.
    Ear = &ListeningSpeaker::At(Seen<engine::Mixer>());
}

void TestTown::LockUntil(const std::string& conditions) {
    Design.Add(R"({ "name": "UnlockConditionTemplates", "UnlockConditionTemplates": { "Conditions": { )" + conditions +
                   " } } }",
               "design/settings/unlocks.json");
}

void TestTown::Enter(TownData& town) {
    Visit = &World.Make("Visit", *Device, [&town](engine::Container& context) {
        context.Instance(town);
        town_view::BindTown(context);
    });
    World.Make(engine::NameOf(town.Template->LayoutTemplate.Type), *Visit);
    Frames(2);
}

void TestTown::Leave() {
    // The message goes out while the visit still exists, so its listeners can react before their
    // nodes are destroyed.
    Get<MessagingService>().Broadcast(TownEvents::TownUnloading, First);
    Visit->Destroy();
    Frames(1);
}

void TestTown::Frames(int count) {
    while (count--) {
        Pass(engine::World::FrameSeconds);
        Seen<engine::Scenery>().Current();
    }
}

void TestTown::Buy(ProducerType type, int levels) {
    auto& upgrades = Get<ProducerUpgradeService>();
    // The price is worked out from the present level and added to the wallet, so a purchase can be
    // paid however poor the player is.
    const double price = upgrades.CostsOf({&Producer(type), Producer(type).OutputLevel, levels});
    Get<SoftCurrencyService>().AddCurrency(First, SoftCurrency::Money, price);
    upgrades.MultipleOutputUpgradesForProducer(Producer(type), levels);
}
