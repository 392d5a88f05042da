#pragma once
#include "battle/battle.hpp"
#include "clash/scene/navigation.hpp"
#include "clash/scene/phase_views.hpp"
#include "clash/setup.hpp"
#include "engine/core/input.hpp"
#include "engine/core/pixels.hpp"
#include "engine/core/verbose.hpp"
#include "engine/design/register.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/scenery/scenery.hpp"
#include "engine/setup.hpp"
#include "engine/ui/interface.hpp"
#include "engine/ui/sprites.hpp"
#include "listening_speaker.hpp"
#include "military/test_military.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/sound_service.hpp"
#include "shell/texts/setup.hpp"
#include "shell/views/back_actions.hpp"
#include "shell/views/setup.hpp"
#include "shell/views/views.hpp"
#include "toolkit/setup.hpp"
#include "toolkit/sound/setup.hpp"

using namespace SFL::Clashes;
using namespace SFL::Communication;

// An end view that only stores what it should show.
struct NotingGameOverView : GameOverView {
    void Logo(bool won) override { Won = won; }
    void Play(const FightReward& reward, bool) override { Reward = reward; }

    std::optional<bool> Won;
    std::optional<FightReward> Reward;
    DESCRIBE(NotingGameOverView, ())
};

// The shipped scene "Fight" at 540 x 960 pixels. Navigation and rewards are replaced by this class. The player's cards
// are dealt in the order of the deck, and the castle has no cards.
class TestFight : public TestMilitary, public IClashNavigationHandler, public IFightRewardService {
public:
    explicit TestFight(const KingdomSetting& setting = {}, engine::Bindings decoder = bindBlindDecoder)
        : TestMilitary(setting) {
        engine::SetVerbose(false);
        engine::Register(Design);
        shell::views::Register(Design);
        toolkit::Register(Design);
        clash::Register(Design);
        Design.Register<NotingGameOverView>();
        for (const char* folder : {"design/scenes", "design/templates"}) Design.Load(folder);
        Design.Add(R"({ "name": "Device" })", "test");
        Design.Add(R"({ "name": "FightGameOver", "NotingGameOverView": {} })", "design/templates/clash/game_over.json");
        Device = &World.Make("Device", Base, [&](engine::Container& context) {
            decoder(context);
            bindDevice(context);
        });
        Ear = &ListeningSpeaker::At(Seen<engine::Mixer>());
        Parameters.PlayerDrawType = DrawType::RIGGED;
        for (const char* id : {"SmallAxe", "SteamRifleman", "ShieldCarrier", "Tank"})
            Get<AttackerDataHandler>().Data.AttackingDeck.push_back(CardOf(id));
    }
    ~TestFight() override { Unload(); }

    void Load() { Scene = &World.Make("Fight", *Device); }
    void Begin() {
        Load();
        while (!Fight().HasStarted()) Frame();
    }
    void Unload() {
        if (Scene) Scene->Destroy();
        Frame();
    }

    void Frame() {
        Pass(engine::World::FrameSeconds);
        Seen<engine::Scenery>().Current();
    }
    void Wait(double seconds) {
        for (long frames = std::lround(seconds * 60); frames > 0; --frames) Frame();
    }

    // The position of a node of the interface or of the world, in pixels.
    glm::vec2 PixelOf(const std::string& name) {
        const engine::Node& node = *Scene->Find(name);
        if (engine::Rect::Of(node)) return node.Position();
        return *Seen<engine::Interface>().World->ToScreen(node.Position());
    }
    void Hover(const std::string& name) {
        Seen<engine::Input>().MoveMouse(PixelOf(name));
        Frame();
    }
    void Press(const std::string& name) { setButton(name, true); }
    void Release(const std::string& name) { setButton(name, false); }
    void Drag(const std::string& from, const std::string& to) {
        Press(from);
        Release(to);
        Wait(0.4);
    }
    void Tap(const std::string& name) { Drag(name, name); }

    template <class T> T& Seen() { return (Scene ? Scene : Device)->Context().Get<T>(); }
    template <class T> T& On(const std::string& node) { return *Scene->Find(node)->Get<T>(); }
    Battle& Fight() { return Seen<Battle>(); }
    NotingGameOverView& End() { return On<NotingGameOverView>("FightGameOver"); }
    SFL::Clashes::Card CardOf(const std::string& id) { return CreateCard(*Get<UnitSettings>().Find(id), 0, Rules); }
    Unit& Send(const std::string& id, int lane, UnitAllegiance side) {
        return Fight().State.Lanes[lane].SpawnUnit(CardOf(id), side);
    }
    long Heard(const std::string& sound) const {
        return std::ranges::count_if(Ear->Started, [&](const std::string& each) { return each.starts_with(sound); });
    }

    GlobalFightParameters& Parameters = Get<GlobalFightParameters>();
    GlobalFightObserver& Observer = Get<GlobalFightObserver>();
    engine::Ref<engine::Node> Device, Scene;
    ListeningSpeaker* Ear = nullptr;
    double ReportSeconds = 0;
    bool ReportFails = false;
    int WaysBack = 0;

private:
    static engine::Routine pay(std::shared_ptr<FightReward> reward, double seconds, bool fails) {
        reward->RewardId = reward->Won ? "chest1" : "";
        co_await engine::Seconds(seconds);
        if (fails) throw std::runtime_error("no report");
    }
    engine::Routine CreateRewards(bool, bool, std::shared_ptr<FightReward> reward) override {
        return pay(reward, ReportSeconds, ReportFails);
    }
    void NavigateToDeckCreation() override {}
    void NavigateToFight() override {}
    void NavigateBack() override { ++WaysBack; }

    void setButton(const std::string& name, bool isDown) {
        Hover(name);
        Seen<engine::Input>().SetButton(engine::MouseButton::Left, isDown);
        Frame();
    }

    static void bindBlindDecoder(engine::Container& context) { context.Single<engine::PictureDecoder>(); }
    void bindDevice(engine::Container& context) {
        context.Instance(engine::Screen{.Size = {540, 960}, .OnResized = {}});
        engine::Bind(context);
        const auto cache = std::filesystem::canonical("/proc/self/exe").replace_filename("models.cache");
        context.Get<engine::ModelLibrary>().Load("design/models", cache);
        context.Get<engine::Sounds>().Load("design");
        context.Get<engine::Sprites>().Load("design/sprites");
        context.Get<engine::DeviceInfo>().Language = "en";
        shell::texts::Bind(context, "design/texts");
        toolkit::Bind(context);
        toolkit::sound::Bind(context);
        context.Single<BackActionService>();
        context.Single<ViewService>();
        context.Instance<IClashNavigationHandler, IFightRewardService>(*this);
    }
};
