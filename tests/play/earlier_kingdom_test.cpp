#include "household.hpp"

// tests/play/earlier_kingdom.json is a save game of the first published version. That version had one town, and neither
// a map nor a military.
TEST(AKingdomOfAnEarlierVersion, IsPlayedOn) {
    Household home;
    const std::string town = "until Lots shown 30\nuntil LoadingScreen/Cover gone 30\n";
    home.Start().Play(town);
    // The kingdom was left just now, so it has earned nothing meanwhile.
    home.Database().Run(R"(UPDATE saves SET json = replace(?, '2026-12-27T15:47:27.9650000Z',
                               strftime('%Y-%m-%dT%H:%M:%S.0000000Z', 'now')) WHERE key = 'LocalData')",
                        engine::ReadFile("tests/play/earlier_kingdom.json"));

    const std::string sameAsThen = "until TownLevel text=20\nuntil MoneyStock text~M\nuntil DiamondStock text=20\n";
    home.Start().Play(town + "tap DeviceMismatchPopup/OK\n" + town + sameAsThen + R"(until LotPanel text~Bakery
        tap MenuButton
        tap Travel/Entry
        until Spots shown 30
        until LoadingScreen/Cover gone 30
        until Kingdom text~20
        tap Ironford/Reachable
        tap BuildTownPopup/Build
        until MaterialStock text=12)");
    home.Start().Play("until Ironford/Site shown 30\nuntil MaterialStock text=12");
}
