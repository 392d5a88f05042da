/*
 * Names the kinds that the configuration uses as keys and values, and describes each enum to
 * Boost.Describe, so that generic code can list its names and numbers. Enums that simply count
 * from 0 are defined and described by one macro. Those with chosen numbers are written out and
 * then listed a second time for the description. Equal names in different enums have different
 * numbers, such as Key, which is 60 as a reward and 9 as a usage, so a cast from one enum to
 * another gives a wrong kind.
 */
#pragma once
// The kinds of things in the game. Their names and numbers are stored in configurations and save games: change neither.
#include <boost/describe/enum.hpp>

#include "engine/core/describe.hpp"

// The position gives the number, from Undefined = 0 to Artist = 19. A type inserted in the middle
// would shift all later ones and break their link to ProducerConfigType, so a new one belongs at
// the end.
BOOST_DEFINE_ENUM_CLASS(ProducerType, Undefined, Farm, Mill, Bakery, Woodcutter, Sawmill, Mine, Smith, Well, Church,
                        Inventor, Tavern, Casino, SheepFarm, Bank, Medic, Alchemist, Fisher, Tailor, Artist)

// Decides the prices and outputs of a producer in a town. The number is a hundred times its type, plus its variant.
// clang-format off
enum class ProducerConfigType {
    // Stands outside the scheme of hundreds and belongs to no producer type.
    Unset,
    // The variants count on from the default: GrasTownZeroFarm is 101 and BossTownFarm 102.
    DefaultFarm = 100, GrasTownZeroFarm, BossTownFarm,
    DefaultMill = 200, GrasTownZeroMill, BossTownMill,
    DefaultBakery = 300, GrasTownZeroBakery, BossTownBakery,
    DefaultWoodcutter = 400, GrasTownZeroWoodcutter, BossTownWoodcutter,
    DefaultSawmill = 500, GrasTownZeroSawmill, BossTownSawmill,
    // From here on there is no GrasTownZero variant. The boss variant needs its explicit number to
    // stay at 2 past the hundred; without it, BossTownMine would become 601.
    DefaultMine = 600, BossTownMine = 602,
    DefaultSmith = 700, BossTownSmith = 702,
    DefaultWell = 800, BossTownWell = 802,
    DefaultChurch = 900, BossTownChurch = 902,
    DefaultInventor = 1000, BossTownInventor = 1002,
    DefaultTavern = 1100, BossTownTavern = 1102,
    DefaultCasino = 1200, BossTownCasino = 1202,
    DefaultSheepFarm = 1300, BossTownSheepFarm = 1302,
    DefaultBank = 1400, BossTownBank = 1402,
    DefaultMedic = 1500, BossTownMedic = 1502,
    DefaultAlchemist = 1600, BossTownAlchemist = 1602,
    DefaultFisher = 1700, BossTownFisher = 1702,
    DefaultTailor = 1800, BossTownTailor = 1802,
    DefaultArtist = 1900, BossTownArtist = 1902,
};
// clang-format on
BOOST_DESCRIBE_ENUM(ProducerConfigType, Unset, DefaultFarm, GrasTownZeroFarm, BossTownFarm, DefaultMill,
                    GrasTownZeroMill, BossTownMill, DefaultBakery, GrasTownZeroBakery, BossTownBakery,
                    DefaultWoodcutter, GrasTownZeroWoodcutter, BossTownWoodcutter, DefaultSawmill, GrasTownZeroSawmill,
                    BossTownSawmill, DefaultMine, BossTownMine, DefaultSmith, BossTownSmith, DefaultWell, BossTownWell,
                    DefaultChurch, BossTownChurch, DefaultInventor, BossTownInventor, DefaultTavern, BossTownTavern,
                    DefaultCasino, BossTownCasino, DefaultSheepFarm, BossTownSheepFarm, DefaultBank, BossTownBank,
                    DefaultMedic, BossTownMedic, DefaultAlchemist, BossTownAlchemist, DefaultFisher, BossTownFisher,
                    DefaultTailor, BossTownTailor, DefaultArtist, BossTownArtist)

// clang-format off
enum class TownLayoutType {
    // Each setting has its own hundred, with the boss town at its end. GrasTown2 is 102, but the
    // tropics begin with town 1, so TropicsTown1 is 200 and TropicsTown2 is 201.
    Unset, GrasTown0 = 100, GrasTown1, GrasTown2, GrasTown3, GrasTown4, GrasTown5, GrasTown6, GrasTownBoss = 199,
    TropicsTown1 = 200, TropicsTown2, TropicsTownBoss = 299
};
// clang-format on
BOOST_DESCRIBE_ENUM(TownLayoutType, Unset, GrasTown0, GrasTown1, GrasTown2, GrasTown3, GrasTown4, GrasTown5, GrasTown6,
                    GrasTownBoss, TropicsTown1, TropicsTown2, TropicsTownBoss)

enum class BossTownType { Unset, GrasSettingBoss = 10, TropicsSettingBoss = 20 };
// An enumerator missing from such a list still compiles, but code that goes through the
// description does not find it.
BOOST_DESCRIBE_ENUM(BossTownType, Unset, GrasSettingBoss, TropicsSettingBoss)

// clang-format off
enum class RewardType {
    // The numbers are spaced out and say nothing about the order of granting, which the entries of
    // RewardConfig decide.
    Unset, Diamonds = 10, BuildingMaterial = 20, ExperiencePotion = 30, Experience = 35, TownTimeWarp = 40,
    RegionTimeWarp = 50, Key = 60, AdditionalBossTownHours = 70, ProducerCardFragment = 80, PremiumTime = 90,
    Gold = 100
};
// clang-format on
BOOST_DESCRIBE_ENUM(RewardType, Unset, Diamonds, BuildingMaterial, ExperiencePotion, Experience, TownTimeWarp,
                    RegionTimeWarp, Key, AdditionalBossTownHours, ProducerCardFragment, PremiumTime, Gold)

// clang-format off
enum class PaymentPackage {
    // Unset is -1 here, so a value initialised to zero is not Unset and matches no package. The
    // hundreds group diamonds, daily bonus cards and premium; DiamondStarter and PremiumForever
    // have numbers of their own at the end of their group.
    Unset = -1, DiamondTiny = 100, DiamondSmall, DiamondMedium, DiamondLarge, DiamondGigantic, DiamondStarter = 199,
    DailyBonusCardsSmall = 200, DailyBonusCardsMedium, DailyBonusCardsLarge, PremiumSmall = 300, PremiumMedium,
    PremiumForever = 399
};
// clang-format on
BOOST_DESCRIBE_ENUM(PaymentPackage, Unset, DiamondTiny, DiamondSmall, DiamondMedium, DiamondLarge, DiamondGigantic,
                    DiamondStarter, DailyBonusCardsSmall, DailyBonusCardsMedium, DailyBonusCardsLarge, PremiumSmall,
                    PremiumMedium, PremiumForever)

// clang-format off
enum class UsageType {
    // 3 and 4 are not used: Maximize continues at 5, and the rest counts on up to ExperiencePotion
    // = 10.
    Unset, TownTimeWarp, RegionTimeWarp, Maximize = 5, Distribute, WonderDonate, ChestOpen, Key, ExperiencePotion
};
// clang-format on
BOOST_DESCRIBE_ENUM(UsageType, Unset, TownTimeWarp, RegionTimeWarp, Maximize, Distribute, WonderDonate, ChestOpen, Key,
                    ExperiencePotion)

// clang-format off
enum class RiggedFightType {
    // Here, too, Unset is -1, and 0 is a real fight, TutorialFightBasics. A field of this type
    // therefore needs an explicit start value.
    Unset = -1, TutorialFightBasics, TutorialFightAdvanced, DragonTown, KrakenTown, Test = 999
};
// clang-format on
BOOST_DESCRIBE_ENUM(RiggedFightType, Unset, TutorialFightBasics, TutorialFightAdvanced, DragonTown, KrakenTown, Test)

// clang-format off
enum class UnitQualities {
    // Two groups share this enum: the general qualities from 0 to 3, and entries named after
    // single units from 100 to 109. The default table of UnitQualityConfigs covers only the first
    // group. There is no Unset, and a value initialised to zero is Common.
    Common, Rare, Epic, Legendary, SmallAxe = 100, SteamAxe, Ornithopter, SteamRifle, Shieldcarrier, Balloon, Flak,
    Steamhammer, Vandrel, Tank
};
// clang-format on
BOOST_DESCRIBE_ENUM(UnitQualities, Common, Rare, Epic, Legendary, SmallAxe, SteamAxe, Ornithopter, SteamRifle,
                    Shieldcarrier, Balloon, Flak, Steamhammer, Vandrel, Tank)

BOOST_DEFINE_ENUM_CLASS(InventoryItemType, Unset, TownTimeWarp, RegionTimeWarp, ExperiencePotion, Key)
BOOST_DEFINE_ENUM_CLASS(MovementType, Ground, Air)
BOOST_DEFINE_ENUM_CLASS(DrawType, RIGGED, NORMAL)
