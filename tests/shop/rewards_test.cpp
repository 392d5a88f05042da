/*
 * Checks what claimed rewards do to a whole kingdom, from the amounts that RewardService grants to
 * the packages that bring premium time or diamonds. In many tests a fresh TestShop claims
 * something, and possessionsOf reads the result back as one map, so that an unwanted side effect
 * shows up as well as a wrong amount. Kinds without a receiver go through RewardForwarder into
 * OwedRewards, where they wait until somebody subscribes. Several tests save a game and start a
 * second one from it, to show what outlives a restart.
 */
#include "shop/rewards.hpp"

#include <gmock/gmock.h>

#include "economy/blueprints.hpp"
#include "economy/level_up_bonus.hpp"
#include "economy/producers.hpp"
#include "economy/towns.hpp"
#include "engine/design/design.hpp"
#include "engine/platform/local_store.hpp"
#include "engine/setup.hpp"
#include "journal.hpp"
#include "shop/daily_bonus.hpp"
#include "shop/inventory.hpp"
#include "shop/membership.hpp"
#include "test_shop.hpp"

using namespace testing;
using enum RewardType;

// Adds up the parts over all blueprints, so a granted part counts whichever blueprint it belongs
// to. The sum is a double because it becomes a value in the map of possessionsOf.
static double partsFound(TestShop& game) {
    double parts = 0;
    for (const BluePrint* plan : game.Get<BluePrintService>().BluePrints()) parts += plan->UnlockedParts->size();
    return parts;
}

// Everything that a reward can change, by its kind. Kinds with an amount of 0 are left out.
static std::map<RewardType, double> possessionsOf(TestShop& game) {
    const auto items = [&](InventoryItemType item) { return *game.Get<InventoryService>().GetDataOf(item).Amount; };
    std::map<RewardType, double> all = {{Diamonds, game.Diamonds},
                                        {BuildingMaterial, game.Kingdom.TownBuildCurrencyAmount},
                                        {ExperiencePotion, items(InventoryItemType::ExperiencePotion)},
                                        {TownTimeWarp, items(InventoryItemType::TownTimeWarp)},
                                        {RegionTimeWarp, items(InventoryItemType::RegionTimeWarp)},
                                        {RewardType::Key, items(InventoryItemType::Key)},
                                        {ProducerCardFragment, partsFound(game)},
                                        {RewardType::PremiumTime, game.Get<PremiumTimeService>().BonusDuration()}};
    // An insert does not overwrite: if a kind were both listed above and owed, the value from
    // above would stay.
    for (const auto& owed : game.Get<OwedRewards>().Amounts) all.insert(owed);
    // Without the zeros a test can compare with a map that names just the kinds it expects, and a
    // new kingdom gives an empty map.
    std::erase_if(all, [](const auto& each) { return each.second == 0; });
    return all;
}

TEST(Rewards, EachKindIsRoundedInItsWayAndTouchesNothingElse) {
    const struct {
        RewardType Kind;
        double Amount, Granted;
    } cases[] = {{Diamonds, 0.2, 1},
                 {Diamonds, -5, 0},
                 {Diamonds, NAN, 0},
                 {BuildingMaterial, 2.1, 3},
                 {ExperiencePotion, 1.5, 2},
                 {TownTimeWarp, 3, 3},
                 {RegionTimeWarp, 0.1, 1},
                 {RewardType::Key, 1e30, std::numeric_limits<int>::max()},
                 {Experience, 12.5, 12.5},
                 {AdditionalBossTownHours, 1.5, 1.5},
                 {ProducerCardFragment, 2.5, 2},
                 {ProducerCardFragment, 3.5, 4},
                 {RewardType::PremiumTime, 5400, 5400},
                 {Unset, 0, 0}};
    for (const auto& [kind, amount, granted] : cases) {
        TestShop game;
        game.Get<RewardService>().ClaimReward(kind, amount);
        std::map<RewardType, double> expected;
        // A grant of 0 must leave no entry, because possessionsOf drops zeros and the maps would
        // differ.
        if (granted > 0) expected[kind] = granted;
        EXPECT_EQ(possessionsOf(game), expected) << engine::NameOf(kind) << ' ' << amount;
    }
}

TEST(Rewards, WhatCannotBeGrantedIsTold) {
    TestShop game;
    RewardService& rewards = game.Get<RewardService>();
    // Unset has a name in the enum, while 7 has none, so the message falls back to the number.
    for (const auto& [kind, name] : {std::pair(Unset, "Unset"), {RewardType(7), "7"}})
        EXPECT_THAT(
            [&] { rewards.ClaimReward(kind, 5); },
            ThrowsMessage<std::invalid_argument>(Eq(std::string("Reward of type ") + name + " is not considered.")));
}

TEST(Rewards, OfEachKindBringSomethingToAKingdomThatHasEverything) {
    TestShop game;
    CompleteCollections(game);
    const auto claim = [&](RewardType kind) { game.Get<RewardService>().ClaimReward({.rewards = {{kind, 1}}}); };
    // Goes through the described enumerators at compile time, so a kind added to the enum is
    // tested without a change here. The kingdom is shared by the kinds, hence the new save before
    // each claim.
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<RewardType>>([&](auto kind) {
        if (kind.value == Unset) return;
        const auto before = game.Save();
        // Two saves without a claim between them must be equal. Otherwise the difference expected
        // below would prove nothing.
        ASSERT_EQ(game.Save(), before);
        claim(kind.value);
        EXPECT_NE(game.Save(), before) << kind.name;
    });
}

// A spare part is worth 5 diamonds: with 3 missing, 8 parts become 3 parts and 5 * 5 = 25
// diamonds. With none missing, 4 parts give 20, which join the 2 of the reward to make 22. Premium
// time is worth 50 a day once premium lasts for ever, so 7 days give 350, and 7200 seconds, about
// 4.2, are rounded up to 5.
TEST(Rewards, DiamondsReplaceWhatThePlayerHasNoUseFor) {
    const struct {
        int MissingParts;
        RewardConfig::Amounts Reward, Due;
    } cases[] = {{8, {{ProducerCardFragment, 8}}, {{ProducerCardFragment, 8}}},
                 {3, {{ProducerCardFragment, 8}}, {{ProducerCardFragment, 3}, {Diamonds, 25}}},
                 {0, {{Diamonds, 2}, {ProducerCardFragment, 4}}, {{Diamonds, 22}}},
                 {0, {{RewardType::PremiumTime, 7200}, {RewardType::Key, 1}}, {{RewardType::Key, 1}, {Diamonds, 5}}},
                 {0, {{RewardType::PremiumTime, 7 * 86400}}, {{Diamonds, 350}}}};
    for (const auto& [missingParts, reward, due] : cases) {
        SCOPED_TRACE(missingParts);
        TestShop game;
        CompleteCollections(game, missingParts);
        // Taken after the collections are filled, since the parts found there are possessions too.
        auto expected = possessionsOf(game);
        for (const auto& [kind, amount] : due) expected[kind] += amount;
        // Due has to be asked before the claim. Afterwards the missing parts are found, and the
        // same reward would be due as diamonds.
        EXPECT_TRUE(game.Get<RewardService>().Due({.rewards = reward}).rewards == due);
        game.Get<RewardService>().ClaimReward({.rewards = reward});
        EXPECT_EQ(possessionsOf(game), expected);
    }
}

// Due leaves out the pictures that the player has already. Claiming both after the first one is
// allowed, and then none is promised any more.
TEST(Rewards, APortraitIsPromisedUntilThePlayerHasIt) {
    TestShop game;
    RewardService& rewards = game.Get<RewardService>();
    const RewardConfig both{.rewards = {{Diamonds, 5}}, .profileImageRewards = {"profil-kreis-21", "profil-kreis-22"}};
    EXPECT_EQ(rewards.Due(both).profileImageRewards, both.profileImageRewards);
    rewards.ClaimReward({.profileImageRewards = {"profil-kreis-21"}});
    EXPECT_THAT(rewards.Due(both).profileImageRewards, ElementsAre("profil-kreis-22"));
    rewards.ClaimReward(both);
    EXPECT_THAT(rewards.Due(both).profileImageRewards, IsEmpty());
}

// The amount of a Gold reward is a time in seconds, here 900. What CalculateGold shows must be
// what the claim pays. Without a working producer that is the minimum of 30, and one output level
// lifts it above that.
TEST(Rewards, GoldIsSecondsOfProductionAndAtLeastALittle) {
    TestShop game;
    RewardService& rewards = game.Get<RewardService>();
    const auto claim = [&] {
        const double shown = rewards.CalculateGold(900), before = game.First.Currencies.Money;
        rewards.ClaimReward(Gold, 900);
        EXPECT_DOUBLE_EQ(game.First.Currencies.Money - before, shown);
        return shown;
    };
    EXPECT_EQ(claim(), 30);
    ASSERT_TRUE(game.Get<ProducerUpgradeService>().UpgradeOutputLevelOfProducer(*game.First.GetProducerDatas()[0]));
    EXPECT_GT(claim(), 30);
}

TEST(Rewards, TheClaimIsToldOnceEverythingIsThere) {
    TestShop game;
    RewardService& rewards = game.Get<RewardService>();
    Journal journal;
    const auto pictures =
        game.Get<RewardForwarder>().ReceiveProfileImages([&](const std::string& id) { journal.Write(id); });
    // The diamonds are read at the moment of the event, so the number in the journal proves that
    // they had been added before it.
    rewards.OnRewardClaimed.Add([&] { journal.Write("claimed:" + std::to_string(int(game.Diamonds))); });
    // This subscriber throws when the diamonds change. The claim must still go on to the pictures
    // and to OnRewardClaimed.
    const auto failingView = game.Diamonds.Subscribe([] { throw std::runtime_error("a broken view"); });
    const LogCapture log;

    // Even an empty reward raises the event, with nothing gained.
    rewards.ClaimReward(RewardConfig());
    EXPECT_EQ(journal.Read(), "claimed:0");
    rewards.ClaimReward({{{Diamonds, 40}}, {PaymentPackage::Unset, PaymentPackage::DiamondSmall}, {"owl"}});
    // The picture comes before the event. The 1140 are the 40 of the reward and 1100 from the
    // small package, while the Unset package adds nothing.
    EXPECT_EQ(journal.Read(), "owl claimed:1140");
    EXPECT_EQ(game.Get<VIPService>().Points, 1600);  // the package is a gift, but counts like a bought one
}

// Both claims are made while nobody receives Experience, so 10 + 2.5 are saved as one owed amount
// of 12.5.
TEST(Rewards, WhatNobodyReceivesWaitsOverARestartAndComesOnce) {
    TestShop game;
    game.Get<RewardService>().ClaimReward({.rewards = {{Experience, 10}}});
    game.Get<RewardService>().ClaimReward(Experience, 2.5);

    TestShop later({.Saved = game.Save()});
    RewardForwarder& forwarder = later.Get<RewardForwarder>();
    std::vector<double> amounts;
    for (int visit = 0; visit < 2; ++visit) {
        // Subscribing hands over what is owed at once, and the claim in the next line then arrives
        // directly. The subscription ends with each pass of the loop, so the second visit would
        // get the 12.5 again if they had not been struck off.
        const auto receiving = forwarder.Receive(Experience, [&](double amount) { amounts.push_back(amount); });
        later.Get<RewardService>().ClaimReward(Experience, 1);
    }
    EXPECT_THAT(amounts, ElementsAre(12.5, 1, 1));
}

// An owed amount is struck off only after a receiver has taken it and returned normally. Neither a
// receiver that has been destroyed nor one that throws may use it up.
TEST(Rewards, StayOwedUntilAReceiverHasReturned) {
    struct Receiver : engine::Object {
        void Take(double) {}
    };
    OwedRewards owed;
    RewardForwarder forwarder(owed);
    const LogCapture log;
    auto receiver = std::make_unique<Receiver>();
    const auto destroyed = forwarder.Receive(Experience, {receiver.get(), &Receiver::Take});
    receiver.reset();
    // The receiver is gone by now, so the 10 find nobody and become owed.
    forwarder.Forward(Experience, 10);
    // The owed 10 are offered to this receiver as soon as it subscribes. It throws, and they have
    // to stay in Amounts.
    const auto failing = forwarder.Receive(Experience, [](double) { throw std::runtime_error("broken"); });
    EXPECT_THAT(owed.Amounts, ElementsAre(Pair(Experience, 10)));

    Journal pictures;
    forwarder.ForwardProfileImage("owl");
    // The picture was forwarded before anybody listened. The first visit gets it and the second
    // gets nothing, hence a single "owl".
    for (int visit = 0; visit < 2; ++visit)
        const auto receiving = forwarder.ReceiveProfileImages([&](const std::string& id) { pictures.Write(id); });
    EXPECT_EQ(pictures.Read(), "owl");
}

TEST(Rewards, ALevelUpBonusBringsItsKeysAndExperience) {
    TestShop game;
    game.Get<TownLevelService>().SetLevel(game.First, 5);
    LevelUpBonus bonus = game.Get<LevelUpBonusService>().Offer(game.First);
    // Keys and Experience are set by hand, so the expected amounts do not depend on what the rules
    // offer for level 5.
    bonus.Keys = 2;
    bonus.Experience = 70;
    ASSERT_TRUE(game.Get<LevelUpBonusService>().Claim(bonus));
    // The whole map is compared, so a bonus that also brought diamonds or items would fail here.
    // Money is not part of possessionsOf.
    EXPECT_THAT(possessionsOf(game), UnorderedElementsAre(Pair(RewardType::Key, 2), Pair(Experience, 70)));
}

TEST(Packages, PremiumAddsUpAndTurnsIntoDiamondsOnceItIsForEver) {
    TestShop game;
    const auto give = [](TestShop& to, PaymentPackage package) {
        to.Get<RewardService>().ClaimReward({{}, {package}});
    };
    PremiumTimeService& premium = game.Get<PremiumTimeService>();
    give(game, PaymentPackage::PremiumSmall);
    game.Pass(86400);
    give(game, PaymentPackage::PremiumMedium);
    // The two packages bring 37 days together, and one of them has passed.
    EXPECT_EQ(premium.BonusDuration(), 36 * 86400);
    game.Pass(40 * 86400);
    EXPECT_FALSE(premium.IsBonusActive());
    // The earlier premium ran out after 36 of the 40 days. Premium for ever is new to this player
    // and is not turned into diamonds.
    give(game, PaymentPackage::PremiumForever);
    EXPECT_EQ(*game.Diamonds, 0);

    // Starts decades later from the save, to show that premium for ever has no hidden end.
    TestShop later({.Saved = game.Save(), .Time = engine::DateTime(2090, 1, 1)});
    give(later, PaymentPackage::PremiumSmall);
    give(later, PaymentPackage::PremiumForever);
    EXPECT_TRUE(later.Get<PremiumTimeService>().IsBonusActive());
    // Both packages are useless now: the small one turns into 350 diamonds, the price of 7 days,
    // and the second one for ever into 3840.
    EXPECT_EQ(*later.Diamonds, 350 + 3840);
}

TEST(Packages, TheCatalogueAndTheStoreHaveEveryOne) {
    TestShop game;
    engine::Register(game.Design);
    engine::Assets copies;
    // The cast to a reference throws if the asset has another type, so the test fails here instead
    // of reading a wrong object.
    const auto& shelf =
        dynamic_cast<engine::LocalStoreShelf&>(game.Design.CopyAsset("LocalStoreShelf", copies)).Products;
    // A package added to the enum fails this test until it can be claimed and has a product on the
    // local shelf.
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<PaymentPackage>>([&](auto package) {
        if (package.value == PaymentPackage::Unset) return;
        EXPECT_NO_THROW(game.Get<RewardService>().ClaimReward({{}, {package.value}})) << package.name;
        EXPECT_THAT(shelf, Contains(Field(&engine::LocalProduct::Id, ProductIdOf(package.value))));
    });
    EXPECT_THAT(game.Get<DailyBonusService>().Cards(), SizeIs(1 + 1 + 3 + 7));
}
