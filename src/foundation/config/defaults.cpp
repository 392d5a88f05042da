// The default tables of the configuration, and the few values that its sections compute.
#include "config.hpp"
#include "foundation/text_tools.hpp"

// Names ten kinds by hand. Unset and Experience are not among them, so a lookup of Experience in
// the result finds no entry until a configuration adds one.
RewardConfig::Amounts RewardConfig::Nothing() {
    using enum RewardType;
    Amounts amounts;
    // The order of this list becomes the order of the entries, and so the order in which rewards
    // are granted; it is not the order of the enum.
    for (const auto kind : {Diamonds, BuildingMaterial, RegionTimeWarp, TownTimeWarp, Key, ExperiencePotion,
                            AdditionalBossTownHours, ProducerCardFragment, PremiumTime, Gold})
        amounts[kind] = 0;
    return amounts;
}

namespace {

// One row of the store table. Suffix is only the tail of the product id; ProductIdOf puts the
// common prefix before it.
struct Product {
    PaymentPackage Package;
    const char* Suffix;
    int VIPPoints;
};
// Both ProductIdOf and VIPConfig::defaultPoints walk this table, so a package without a row has an
// empty id and brings no VIP points.
constexpr Product products[] = {
    {PaymentPackage::PremiumSmall, "premium.t1", 360},
    {PaymentPackage::PremiumMedium, "premium.t2", 1080},
    {PaymentPackage::PremiumForever, "premium.t3", 3200},
    {PaymentPackage::DailyBonusCardsSmall, "dailybonuscard.t1", 360},
    {PaymentPackage::DailyBonusCardsMedium, "dailybonuscard.t2", 720},
    {PaymentPackage::DailyBonusCardsLarge, "dailybonuscard.t3", 1600},
    {PaymentPackage::DiamondTiny, "t5", 800},
    {PaymentPackage::DiamondSmall, "t10", 1600},
    {PaymentPackage::DiamondMedium, "t20", 3840},
    {PaymentPackage::DiamondLarge, "t50", 11200},
    {PaymentPackage::DiamondGigantic, "t60", 25600},
    {PaymentPackage::DiamondStarter, "starterpack", 1600},
};

// Artist is the last enumerator, number 19. The loops below run from 1 to this number, which
// leaves out Undefined; a type added after Artist has to be named here instead.
constexpr int producerTypes = int(ProducerType::Artist);

}

// Searches the table from the top: PremiumSmall gives the common prefix followed by "premium.t1".
std::string ProductIdOf(PaymentPackage package) {
    for (const Product& product : products)
        if (product.Package == package) return std::string("com.quillop.stonefall.") + product.Suffix;
    return "";
}

// Builds its keys with ProductIdOf, so they follow any change to the product table.
OrderedMap<std::string, double> PremiumConfig::defaults() {
    using enum PaymentPackage;
    return {{ProductIdOf(PremiumSmall), 350}, {ProductIdOf(PremiumMedium), 1000}, {ProductIdOf(PremiumForever), 3840}};
}

// Keyed by product id, not by package. Two rows with the same suffix would share one entry, and
// the later row would win.
OrderedMap<std::string, int> VIPConfig::defaultPoints() {
    OrderedMap<std::string, int> points;
    for (const Product& product : products) points[ProductIdOf(product.Package)] = product.VIPPoints;
    return points;
}

OrderedMap<ProducerType, ProducerConfigType> TownLayoutConfig::defaultVariants() {
    OrderedMap<ProducerType, ProducerConfigType> variants;
    // Relies on the numbering in kinds.hpp: Mill is type 2, so it gets 200, which is DefaultMill.
    // The cast accepts any number, so a type without a default variant at its hundred would go
    // unnoticed.
    for (int type = 1; type <= producerTypes; ++type) variants[ProducerType(type)] = ProducerConfigType(100 * type);
    return variants;
}

// A factor of 1 for each of the 19 types, so a product with it stays as it is.
OrderedMap<ProducerType, double> TownLayoutConfig::defaultFactors() {
    OrderedMap<ProducerType, double> factors;
    for (int type = 1; type <= producerTypes; ++type) factors[ProducerType(type)] = 1;
    return factors;
}

OrderedMap<ProducerType, ProducerUpgradeConfig> ProducerUpgradeConfigs::defaults() {
    using enum ProducerType;
    OrderedMap<ProducerType, ProducerUpgradeConfig> upgrades;
    // All 19 types, but in another order than the enum has: Well and Church come before Mine.
    // Counting from 1 to producerTypes would change the order of the entries.
    for (const auto type : {Farm, Mill, Bakery, Woodcutter, Sawmill, Well, Church, Mine, Smith, Tavern, Inventor,
                            Casino, Fisher, Alchemist, Medic, SheepFarm, Tailor, Artist, Bank})
        upgrades[type] = {};
    return upgrades;
}

// Gives one line for the blueprint and one for each part, each ended by a line break.
std::string BluePrintConfig::ToString() const {
    std::string text = Format("{0}[Boost : {1}]\n", id, producerBoost);
    for (const auto& [number, part] : parts)
        text += Format("[Part {0} : [CanDrop : {1}] [Rarity : {2}]]\n", number, part.canDrop ? "True" : "False",
                       part.rarity);
    return text;
}

// Counts from 1 and adds no separator, so the stem has to end with its own, as in "chat.message.".
// A count of 0 or less gives an empty list.
std::vector<std::string> NumberedIds(const std::string& stem, int count) {
    std::vector<std::string> ids;
    for (int number = 1; number <= count; ++number) ids.push_back(stem + std::to_string(number));
    return ids;
}

// Leagues count from 0 but their text ids from 1: league 0 gets the id that ends in "league1".
OrderedMap<int, std::string> LeagueLocalizeConfig::defaultNames() {
    OrderedMap<int, std::string> names;
    for (int league = 0; league < 4; ++league)
        names[league] = Format("militaryscreen.leagueinfo.league{0}", league + 1);
    return names;
}

OrderedMap<int, RewardConfig> LeagueRewardConfig::defaults() {
    // Replaces the amounts of Nothing() by just these three kinds. The packages and profile images
    // keep their defaults, which grant nothing.
    const auto bonus = [](double experience, double diamonds, double keys) {
        using enum RewardType;
        return RewardConfig{{{Experience, experience}, {Diamonds, diamonds}, {Key, keys}}};
    };
    return {{0, bonus(2800, 40, 1)}, {1, bonus(1800, 20, 1)}, {2, bonus(1440, 15, 0)}, {3, bonus(1000, 10, 0)}};
}

std::string AchievementConfig::ToString() const {
    return Format("AchievementConfig Max {0} / Reward {1}", max, reward);
}

// Nine ids with three tiers each give 27 entries, from "buildBuildings_1" to "kingdomLevel_3", all
// with the default maximum and reward.
OrderedMap<std::string, AchievementConfig> AchievementsConfig::defaults() {
    OrderedMap<std::string, AchievementConfig> tiers;
    // The loop variable has to be a std::string: with a const char*, id + '_' would move the
    // pointer instead of joining text.
    for (const std::string id :
         {"buildBuildings", "tapsOnTapButton", "buildTowns", "levelOfTown", "producerOutputLevel", "actionEventsPlayed",
          "workersSet", "earnMoney", "kingdomLevel"})
        for (const std::string& tier : NumberedIds(id + '_', 3)) tiers[tier] = {};
    return tiers;
}

// Port 8470 and route "sfl" add ":8470/sfl" to the address. Only a negative port is left out, 0 is
// written as ":0". The slash is added here, so the route is stored without one.
std::string ServerConfig::ServiceUrl() const {
    return serverUrl + (serverPort < 0 ? "" : Format(":{0}", serverPort)) +
           (serverRoute.empty() ? "" : '/' + serverRoute);
}

// Each formula gives 0 at x = 1. At x = 11 Common gives 0.35 and Legendary 1.
OrderedMap<UnitQualities, UnitQualityData> UnitQualityConfigs::defaults() {
    return {{UnitQualities::Common, {"(0.0035*(x-1)^2)", 9}},
            {UnitQualities::Rare, {"(0.005*(x-1)^2)", 9}},
            {UnitQualities::Epic, {"(0.007*(x-1)^2)", 9}},
            {UnitQualities::Legendary, {"(0.01*(x-1)^2)", 9}}};
}

OrderedMap<std::string, UnitLevelData> UnitLevelDataConfig::defaults() {
    using enum MovementType;
    // At x = 1 the power is 0, which leaves 350 million, 400 billion and 450 trillion.
    constexpr auto cheap = "(1000*(x-1)^5.5+350) * 1000000", dear = "(1100*(x-1)^5+400) * 1000000000",
                   dearest = "(1150*(x-1)^4.5+450) * 1000000000000";
    // Holds only what differs between the units. The loop below adds the quality and the "0" that
    // they share, and turns Hits into a list of one.
    const struct {
        const char *Id, *Price, *Mana, *Health, *Movement, *UnitDamage, *CastleDamage, *Cooldown, *Reach;
        MovementType Moves, Hits;
    } rows[] = {
        {"ShieldCarrier", cheap, "2", "1500+x*1.5", "2", "60+x*0.6", "40+x*0.4", "3", "1", Ground, Ground},
        {"SteamRifleman", cheap, "3", "800+x*0.8", "2", "60+x*0.6", "30+x*0.3", "3", "6", Ground, Ground},
        {"Balloon", dear, "5", "1400+x*1.4", "2", "130+x*1.3", "70+x*0.7", "5", "1", Air, Ground},
        {"Ornithopter", dear, "2", "700+x*0.7", "3", "40+x*0.4", "10+x*0.1", "2", "1", Air, Air},
        {"Flak", dearest, "10", "1800+x*1.8", "1", "100+x", "100+x", "3", "17", Ground, Air},
        {"Steamhammer", dearest, "8", "2500+x*2.5", "3", "380+x*3.8", "380+x*3.8", "10", "2", Ground, Ground},
    };
    OrderedMap<std::string, UnitLevelData> units;
    for (const auto& row : rows)
        units[row.Id] = {row.Price,        UnitQualities::Common, row.Mana,  row.Health, row.Movement, row.UnitDamage,
                         row.CastleDamage, row.Cooldown,          row.Reach, "0",        row.Moves,    {row.Hits}};
    return units;
}

// The units marked as owned set nothing but _unlocked and keep the defaults of the other fields.
OrderedMap<std::string, UnitCollectionData> UnitCollectionDataConfig::defaultUnits() {
    const UnitCollectionData owned{._unlocked = true};
    return {{"ShieldCarrier", owned},
            {"SteamRifleman", owned},
            {"Balloon", owned},
            {"Ornithopter", owned},
            {"Flak", {30, false, 100'000, 100}},
            {"Steamhammer", {60, false, 2'000'000, 200}},
            {"SteamAxe", {90, false, 3'000'000, 300}},
            {"Tank", {120, false, 4'000'000, 400}},
            {"Vandrel", {120, false, 4'000'000, 400}}};
}
