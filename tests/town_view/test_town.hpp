#pragma once
#include "economy/producers.hpp"
#include "economy/test_kingdom.hpp"
#include "economy/towns.hpp"
#include "economy/wallets.hpp"
#include "engine/core/input.hpp"
#include "engine/core/pixels.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/setup.hpp"
#include "engine/ui/sprites.hpp"
#include "listening_speaker.hpp"
#include "shell/conditions/setup.hpp"
#include "shell/texts/setup.hpp"
#include "shell/views/back_actions.hpp"
#include "shell/views/setup.hpp"
#include "toolkit/setup.hpp"
#include "toolkit/sound/setup.hpp"
#include "town_view/buildings.hpp"
#include "town_view/setup.hpp"

// The kingdom of a new player, and the scene of its first town without header and panels.
class TestTown : public TestKingdom {
public:
    explicit TestTown(const KingdomSetting& setting = {.More = shell::conditions::Bind}) : TestKingdom(setting) {
        engine::Register(Design);
        shell::conditions::Register(Design);
        shell::views::Register(Design);
        toolkit::Register(Design);
        town_view::Register(Design);
        for (const char* folder : {"design/scenes", "design/templates"}) Design.Load(folder);
        Design.Add(R"([ { "name": "Device" },
            { "name": "Visit", "use": "TownCamera", "children": [ { "use": "TownSounds" } ] } ])",
                   "test");
        LockUntil(R"("TownScrolling": null, "TownZoom": null, "ProducerFocusOnSelection": { "ConditionSet": {} })");
        Device = &World.Make("Device", Base, bindDevice);
        Ear = &ListeningSpeaker::At(Seen<engine::Mixer>());
    }

    void LockUntil(const std::string& conditions) {  // replaces the game's own unlock conditions
        Design.Add(R"({ "name": "UnlockConditionTemplates", "UnlockConditionTemplates": { "Conditions": { )" +
                       conditions + " } } }",
                   "design/settings/unlocks.json");
    }

    void Enter() { Enter(First); }
    void Enter(TownData& town) {
        Visit = &World.Make("Visit", *Device, [&town](engine::Container& context) {
            context.Instance(town);
            town_view::BindTown(context);
        });
        World.Make(engine::NameOf(town.Template->LayoutTemplate.Type), *Visit);
        Frames(2);
    }
    void Leave() {
        Get<MessagingService>().Broadcast(TownEvents::TownUnloading, First);
        Visit->Destroy();
        Frames(1);
    }
    void Frames(int count) {
        while (count--) {
            Pass(engine::World::FrameSeconds);
            Seen<engine::Scenery>().Current();
        }
    }

    template <class T> T& Seen() { return (Visit ? Visit : Device)->Context().Get<T>(); }
    engine::Node& Lot(const std::string& name) { return *Visit->Find("Lots")->Find(name); }
    ProducerData& Producer(ProducerType type) { return *First.GetProducerDataOfLocation(type); }

    void Buy(ProducerType type, int levels) {
        auto& upgrades = Get<ProducerUpgradeService>();
        const double price = upgrades.CostsOf({&Producer(type), Producer(type).OutputLevel, levels});
        Get<SoftCurrencyService>().AddCurrency(First, SoftCurrency::Money, price);
        upgrades.MultipleOutputUpgradesForProducer(Producer(type), levels);
    }

    engine::Ref<engine::Node> Device, Visit;
    ListeningSpeaker* Ear = nullptr;

private:
    static void bindDevice(engine::Container& context) {
        context.Instance(engine::Screen{.Size = {1080, 1920}, .OnResized = {}});
        context.Single<engine::PictureDecoder>();
        engine::Bind(context);
        const auto cache = std::filesystem::canonical("/proc/self/exe").replace_filename("models.cache");
        context.Get<engine::ModelLibrary>().Load("design/models", cache);
        context.Get<engine::Sounds>().Load("design");
        context.Get<engine::Sprites>().Load("design/sprites");
        context.Get<engine::DeviceInfo>().Language = "en";
        shell::texts::Bind(context, "design/texts");
        toolkit::Bind(context);
        toolkit::sound::Bind(context);
        context.Single<ObjectSelectionService>();
        context.Single<BuildingViewModelHandler>();
        context.Single<BackActionService>();
    }
};
