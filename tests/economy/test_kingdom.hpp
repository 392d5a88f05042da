#pragma once
#include "backend/save/setup.hpp"
#include "backend/test_backend.hpp"
#include "balance.hpp"
#include "economy/kingdom_data.hpp"
#include "economy/setup.hpp"
#include "economy/town_building.hpp"
#include "foundation/messaging_service.hpp"

// The differences between a test's kingdom and that of a new player on 1 May 2030 at noon.
struct KingdomSetting {
    engine::Bindings More = {};                 // services that are bound after the economy
    std::function<void(Config&)> Numbers = {};  // changes the balance
    std::map<std::string, std::string> Saved = {};
    std::optional<engine::DateTime> Time = {};
    Balance From = Balance::Frozen;  // the balance that the test begins with
};

// A kingdom that has started, with the game's own templates. No town is open.
//     TestKingdom game({.More = BindShop});
//     game.Open(game.First);
//     game.Play(10);    // frame by frame
//     game.Pass(3600);  // an absence
//     TestKingdom later({.Saved = game.Save(), .Time = engine::DateTime(2030, 5, 2)});
class TestKingdom : public TestBackend {
public:
    explicit TestKingdom(const KingdomSetting& setting = {}) : Rules(setting.From), Base(start(setting)) {}
    ~TestKingdom() {  // the kingdom must end before the balance is destroyed
        Base.Destroy();
        Pass(0);
    }

    template <class T> T& Get() { return Base.Context().Get<T>(); }

    TestConfig Rules;
    engine::Node& Base;  // its context provides the kingdom's services
    KingdomData& Kingdom = Get<KingdomData>();
    TownData& First = Town("GrasSettingTown1");

    TownData& Town(const std::string& locationID) { return *Kingdom.GetTownDataOfLocation(locationID); }
    TownData& Build(const std::string& locationID) {  // costs nothing, and ignores all conditions
        Get<RegionTownsService>().FinishBuildingTownWithDiamonds(Town(locationID));
        return Town(locationID);
    }
    void Open(TownData& town) { Get<MessagingService>().Broadcast(TownEvents::TownLoaded, town); }

    void Play(double seconds) {
        for (double played = 0; played < seconds; played += 0.125) Pass(0.125);
    }

    std::map<std::string, std::string> Save() {
        Get<Repositories>().SaveData();
        return Saves.Container().Data;
    }

private:
    engine::Node& start(const KingdomSetting& setting) {
        if (setting.Numbers) setting.Numbers(Rules.Numbers);
        if (setting.Time) Clock.SetServerTime(*setting.Time);
        for (const auto& [key, text] : setting.Saved) Saves.SetText(key, text);
        economy::Register(Design);
        LoadSettings(Design, setting.From);
        return World.Attach(std::make_unique<engine::Node>("Base", &World), World.Root(),
                            [&](engine::Container& context) {
                                context.Instance(static_cast<ConfigService&>(Rules));
                                backend::save::Bind(context);
                                economy::Bind(context);
                                if (setting.More) setting.More(context);
                            });
    }
};
