#include "test_fight.hpp"

#include "clash/setup.hpp"
#include "engine/core/application.hpp"
#include "engine/core/input.hpp"
#include "engine/core/pixels.hpp"
#include "engine/core/verbose.hpp"
#include "engine/design/register.hpp"
#include "engine/scenery/scenery.hpp"
#include "shell/conditions/blockables.hpp"
#include "shell/views/setup.hpp"
#include "shell/views/views.hpp"
#include "toolkit/setup.hpp"
#include "toolkit/shipped_device.hpp"

TestFight::TestFight(const KingdomSetting& setting, const engine::Bindings& decoder) : TestMilitary(setting) {
    engine::SetVerbose(false);
    shell::views::Register(Design);
    toolkit::Register(Design);
    clash::Register(Design);
    Design.Register<NotingGameOverView>();
    for (const char* folder : {"design/scenes", "design/templates"}) Design.Load(folder);
    Design.Add(R"({ "name": "Device" })", "test");
    Design.Add(R"({ "name": "FightGameOver", "NotingGameOverView": {} })", "design/templates/clash/game_over.json");
    Device = &World.Make("Device", Base, [&](engine::Container& context) {
        if (decoder) decoder(context);
        else context.Single<engine::PictureDecoder>();
        bindDevice(context);
    });
    Ear = &ListeningSpeaker::At(Seen<engine::Mixer>());
    Parameters.PlayerDrawType = DrawType::RIGGED;
    for (const char* id : {"SmallAxe", "SteamRifleman", "ShieldCarrier", "Tank"})
        Get<AttackerDataHandler>().Data.AttackingDeck.push_back(CardOf(id));
}

TestFight::~TestFight() { Unload(); }

void TestFight::Load() { Scene = &World.Make("Fight", *Device); }

void TestFight::Begin() {
    Load();
    while (!Fight().HasStarted()) Frame();
}

void TestFight::Unload() {
    if (Scene) Scene->Destroy();
    Frame();
}

void TestFight::Frame() {
    Pass(engine::World::FrameSeconds);
    Seen<engine::Scenery>().Current();
}

void TestFight::Wait(double seconds) {
    for (long frames = std::lround(seconds * 60); frames > 0; --frames) Frame();
}

glm::vec2 TestFight::PixelOf(const std::string& name) {
    const engine::Node& node = *Scene->Find(name);
    if (engine::Rect::Of(node)) return node.Position();
    return *Seen<engine::Interface>().World->ToScreen(node.Position());
}

void TestFight::Hover(const std::string& name) {
    Seen<engine::Input>().MoveMouse(PixelOf(name));
    Frame();
}

void TestFight::Drag(const std::string& from, const std::string& to) {
    Press(from);
    Release(to);
    Wait(0.4);
}

void TestFight::Touch(int finger, engine::Touch::Stage stage, const std::string& name) {
    Seen<engine::Input>().MoveFinger(finger, stage, PixelOf(name));
    Frame();
}

SFL::Clashes::Card TestFight::CardOf(const std::string& id) {
    return CreateCard(*Get<UnitSettings>().Find(id), 0, Rules);
}

Unit& TestFight::Send(const std::string& id, int lane, UnitAllegiance side) {
    return Fight().State.Lanes[lane].SpawnUnit(CardOf(id), side);
}

long TestFight::Heard(const std::string& sound) const {
    return std::ranges::count_if(Ear->Started, [&](const std::string& each) { return each.starts_with(sound); });
}

static engine::Routine pay(std::shared_ptr<FightReward> reward, double seconds, bool fails) {
    reward->RewardId = reward->Won ? "chest1" : "";
    co_await engine::Seconds(seconds);
    if (fails) throw std::runtime_error("no report");
}

engine::Routine TestFight::CreateRewards(bool, bool, std::shared_ptr<FightReward> reward) {
    return pay(reward, ReportSeconds, ReportFails);
}

void TestFight::setButton(const std::string& name, bool isDown) {
    Hover(name);
    Seen<engine::Input>().SetButton(engine::MouseButton::Left, isDown);
    Frame();
}

void TestFight::bindDevice(engine::Container& context) {
    BindShippedDevice(context, {540, 960});
    context.Single<ViewService>();
    context.Instance<IClashNavigationHandler, IFightRewardService>(*this);
}
