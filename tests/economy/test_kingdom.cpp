#include "test_kingdom.hpp"

#include "backend/save/setup.hpp"
#include "economy/setup.hpp"
#include "economy/town_building.hpp"
#include "foundation/messaging_service.hpp"

TestKingdom::TestKingdom(const KingdomSetting& setting) : Rules(setting.From), Base(start(setting)) {}

TestKingdom::~TestKingdom() {  // the kingdom must end before the balance is destroyed
    Base.Destroy();
    Pass(0);
}

TownData& TestKingdom::Town(const std::string& locationID) { return *Kingdom.GetTownDataOfLocation(locationID); }

TownData& TestKingdom::Build(const std::string& locationID) {
    Get<RegionTownsService>().FinishBuildingTownWithDiamonds(Town(locationID));
    return Town(locationID);
}

void TestKingdom::Open(TownData& town) { Get<MessagingService>().Broadcast(TownEvents::TownLoaded, town); }

void TestKingdom::Play(double seconds) {
    for (double played = 0; played < seconds; played += 0.125) Pass(0.125);
}

std::map<std::string, std::string> TestKingdom::Save() {
    Get<Repositories>().SaveData();
    return Saves.Container().Data;
}

engine::Node& TestKingdom::start(const KingdomSetting& setting) {
    if (setting.Numbers) setting.Numbers(Rules.Numbers);
    if (setting.Time) Clock.SetServerTime(*setting.Time);
    for (const auto& [key, text] : setting.Saved) Saves.SetText(key, text);
    economy::Register(Design);
    LoadSettings(Design, setting.From);
    return World.Attach(std::make_unique<engine::Node>("Base", &World), World.Root(), [&](engine::Container& context) {
        context.Instance(static_cast<ConfigService&>(Rules));
        backend::save::Bind(context);
        economy::Bind(context);
        if (setting.More) setting.More(context);
    });
}
