#pragma once
#include "backend/test_backend.hpp"
#include "economy/kingdom_data.hpp"
#include "foundation/balance.hpp"

// The differences between a test's kingdom and that of a new player on 1 May 2030 at noon.
struct KingdomSetting {
    engine::Bindings More = {};                 // services that are bound after the economy
    std::function<void(Config&)> Numbers = {};  // changes the balance
    std::map<std::string, std::string> Saved = {};
    std::optional<engine::DateTime> Time = {};
    Balance From = Balance::Frozen;  // the balance that the test begins with
};

// A kingdom that has started, with the game's own templates. No town is open.
//     TestKingdom game({.More = shell::conditions::Bind});
//     game.Open(game.First);
//     game.Play(10);    // frame by frame
//     game.Pass(3600);  // an absence
//     TestKingdom later({.Saved = game.Save(), .Time = engine::DateTime(2030, 5, 2)});
class TestKingdom : public TestBackend {
public:
    explicit TestKingdom(const KingdomSetting& setting = {});
    ~TestKingdom();

    template <class T> T& Get() { return Base.Context().Get<T>(); }

    TestConfig Rules;
    engine::Node& Base;  // its context provides the kingdom's services
    KingdomData& Kingdom = Get<KingdomData>();
    TownData& First = Town("GrasSettingTown1");

    TownData& Town(const std::string& locationID);
    TownData& Build(const std::string& locationID);  // costs nothing, and ignores all conditions
    void Open(TownData& town);
    void Play(double seconds);
    std::map<std::string, std::string> Save();

private:
    engine::Node& start(const KingdomSetting& setting);
};
