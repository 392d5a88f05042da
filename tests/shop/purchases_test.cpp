/*
 * Follows a purchase from the store through the payment server into the save game, and breaks it
 * off at various points. A Session is one run of the game against a scripted store and a scripted
 * server; handing the same store and an earlier save to a second Session plays a restart. A
 * purchase stays in the store's Paid list until a save with its goods has been acknowledged, and
 * the tests check that list along with the diamonds to see that nothing is lost or granted twice.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "backend/save/data_save_handler.hpp"
#include "engine/core/application.hpp"
#include "foundation/config/config.hpp"
#include "foundation/quillop_config.hpp"
#include "journal.hpp"
#include "server/local_server.hpp"
#include "shop/daily_bonus.hpp"
#include "shop/membership.hpp"
#include "shop/shop.hpp"
#include "test_shop.hpp"

using namespace testing;
using engine::StoreResult;

namespace {

constexpr auto payment = "POST /mobile/mobilepay.php";
constexpr auto pile = PaymentPackage::DiamondSmall;  // a package of 1100 diamonds
// The payment server's answers: "OK" confirms a payment for the first time, "P-M-1" says that it
// was confirmed before and counts as a confirmation too, and status 0 stands for no answer at all.
const ScriptedHttp::Reply ok{"OK"}, known{"P-M-1"}, silence{"", 0};

// One run of the game, which begins with the given save game.
struct Session : TestShop {
    Session(ScriptedStore& store, const std::map<std::string, std::string>& saved,
            std::deque<ScriptedHttp::Reply> replies, const std::function<void(Config&)>& numbers = {})
        : TestShop({.Numbers = numbers, .Saved = saved}, &store), Store(store) {
        Server.Replies[payment] = replies;
        Counter.OnPurchaseEnded.Add([this](PaymentPackage, PurchaseResult result) { Results.push_back(result); });
        Counter.OnPayment.Add([this](const ProductInfo&, const engine::StorePurchase&) { ++Payments; });
        // Comes last, so that whatever the store's answer sets off already finds the scripted
        // replies and both listeners in place.
        Store.Answer();
    }
    void Buy(PaymentPackage package = pile) {
        EXPECT_TRUE(Counter.Buy(package));
        Store.Answer();
    }
    // Counts the payment requests alone, since saves are sent to the same scripted server.
    long Tries() const {
        return std::ranges::count_if(Server.Sent, [](const auto& sent) { return sent.Address.ends_with(".php"); });
    }

    ScriptedStore& Store;
    Shop& Counter = Get<Shop>();
    std::vector<PurchaseResult> Results;
    int Payments = 0;
};

}

TEST(Purchases, TheGoodsComeOnceWhereverItIsBrokenOff) {
    // IsFinished tells whether the first run closes the purchase at the store. If the save is
    // lost, the second run starts empty and grants the goods from the open purchase. If just the
    // save's answer is lost, the goods are in the loaded save, so the second run must close the
    // purchase without granting it again: 1100 diamonds, not 2200, and that with a silent payment
    // server.
    const struct {
        const char* Name;
        StoreResult AtTheStore;
        ScriptedHttp::Reply First, Second;  // answers of the payment server in the two runs
        bool IsSaveAnswered, IsSaveKept, IsFinished;
    } cases[] = {{"not at all", StoreResult::Paid, ok, silence, true, true, true},
                 {"the store does not answer", StoreResult::Unanswered, ok, ok, true, true, false},
                 {"the payment server is away", StoreResult::Paid, silence, ok, true, true, false},
                 {"its answer is lost", StoreResult::Paid, silence, known, true, true, false},
                 {"the save is lost", StoreResult::Paid, ok, known, false, false, false},
                 {"the save's answer is lost", StoreResult::Paid, ok, silence, false, true, false}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.Name);
        const LogCapture log;
        ScriptedStore store;
        store.NextResult = each.AtTheStore;
        std::map<std::string, std::string> saved;
        {
            Session first(store, {}, {each.First});
            if (!each.IsSaveAnswered) first.Server.Replies["POST /savegame"] = {silence};
            first.Buy();
            first.Play(20);
            EXPECT_EQ(store.Paid.empty(), each.IsFinished);
            EXPECT_FALSE(first.Counter.IsBusy);
            // The save is taken while the first run still exists; the block then ends that run
            // before another opens on the same store.
            if (each.IsSaveKept) saved = first.Save();
        }
        Session second(store, saved, {each.Second});
        second.Play(20);
        EXPECT_EQ(*second.Diamonds, 1100);
        EXPECT_EQ(second.Get<VIPService>().Points, 1600);
        EXPECT_THAT(store.Paid, IsEmpty());
    }
}

TEST(Purchases, TheServerIsAskedThreeTimesAndNobodyPaysTwice) {
    ScriptedStore store;
    // Silence, a status of 500 even with "OK" as its text, and "P-M-7" all fail to confirm, which
    // uses up the three tries.
    Session game(store, {}, {silence, {"OK", 500}, {"P-M-7"}, ok});
    game.Buy();
    EXPECT_FALSE(game.Counter.Buy(PaymentPackage::DiamondTiny));
    // The seconds add up: one try by 4.75, the second by 5.75, still two at 9.75, the third by
    // 10.75, and no more in the minute after.
    for (const auto& [seconds, tries] : {std::pair(4.75, 1), {1, 2}, {4, 2}, {1, 3}, {60, 3}}) {
        game.Play(seconds);
        EXPECT_EQ(game.Tries(), tries);
    }
    EXPECT_EQ(*game.Diamonds, 0);

    // Buying the same package again takes up the payment that is still open, so the store has
    // charged once.
    game.Buy();
    game.Settle();
    EXPECT_THAT(game.Results, ElementsAre(PurchaseResult::Unconfirmed, PurchaseResult::Granted));
    EXPECT_EQ(std::tuple(store.Charges, game.Payments, *game.Diamonds), std::tuple(1, 1, 1100));
}

TEST(Purchases, WhatIsNotPaidBringsNothingAndTheStarterPackIsSoldOnce) {
    ScriptedStore store;
    Session game(store, {}, {ok});
    // The first two attempts bring no goods and must not use up the single sale of the starter
    // pack.
    for (const StoreResult result : {StoreResult::Cancelled, StoreResult::Failed, StoreResult::Paid}) {
        store.NextResult = result;
        game.Buy(PaymentPackage::DiamondStarter);
        game.Settle();
    }
    EXPECT_THAT(game.Results, ElementsAre(PurchaseResult::Cancelled, PurchaseResult::Failed, PurchaseResult::Granted));
    EXPECT_EQ(*game.Diamonds, 1600);
    EXPECT_FALSE(game.Counter.Buy(PaymentPackage::DiamondStarter));
    EXPECT_TRUE(game.Counter.IsOnSale(pile));
}

TEST(Purchases, AreFinishedAfterAnySaveThatHasArrived) {
    ScriptedStore store;
    Session game(store, {}, {ok});
    // The first save to be sent gets no answer, so the purchase stays open after the fight.
    // Pausing the application brings a save that is answered, and this one closes the purchase
    // although it was not made for it.
    game.Server.Replies["POST /savegame"] = {silence, {}};
    game.Get<DataSaveHandler>().SetInFight(true);
    game.Buy();
    game.Settle();
    game.Get<DataSaveHandler>().SetInFight(false);
    game.Settle();
    EXPECT_THAT(store.Paid, SizeIs(1));
    game.Get<engine::Application>().Pause(true);
    EXPECT_THAT(store.Paid, IsEmpty());
    EXPECT_EQ(*game.Diamonds, 1100);
}

TEST(Purchases, AreLeftAloneWhileAnotherPlayerPlays) {
    const LogCapture log;
    for (const ScriptedHttp::Reply& confirmation : {silence, ok}) {  // the buyer has the goods, or not yet
        ScriptedStore store;
        std::map<std::string, std::string> saved;
        {
            Session buyer(store, {}, {confirmation});
            // Without an answer to its save even the buyer who got the goods leaves the purchase
            // open.
            buyer.Server.Replies["POST /savegame"] = {silence};
            buyer.Buy();
            buyer.Play(20);
            saved = buyer.Save();
        }
        // Gives the open purchase to another buyer for the next session and keeps the real name to
        // put back. The other player must get nothing from it, although the server would confirm
        // it, and can still make a purchase of their own: two charges, of which one is left open.
        const std::string buyer = std::exchange(store.Paid[0].Buyer, "somebody else");
        {
            Session other(store, {}, {known});
            other.Play(20);
            EXPECT_EQ(*other.Diamonds, 0);
            other.Buy();
            EXPECT_EQ(store.Charges, 2);
            other.Settle();
        }
        EXPECT_THAT(store.Paid, SizeIs(1));
        store.Paid[0].Buyer = buyer;
        Session again(store, saved, {known});
        again.Settle();
        EXPECT_EQ(*again.Diamonds, 1100);
        EXPECT_THAT(store.Paid, IsEmpty());
    }
}

TEST(Purchases, AreNotFinishedWhileTheyCannotBeGranted) {
    const LogCapture log;
    ScriptedStore store;
    Session game(store, {}, {ok});

    // With no tables a card cannot be filled. The purchase then stays open in spite of the
    // server's "OK", and the VIP points are held back as well, so nothing is granted by halves.
    game.Rules.Numbers.dailyBonusConfig = {};
    game.Buy(PaymentPackage::DailyBonusCardsSmall);
    game.Settle();
    EXPECT_THAT(game.Results, ElementsAre(PurchaseResult::Unconfirmed));
    EXPECT_THAT(store.Paid, SizeIs(1));
    EXPECT_EQ(game.Get<VIPService>().Points, 0);
}

TEST(Purchases, ComeAlsoIfTheBalanceLacksTheProduct) {
    // Takes the product out of both tables for the second run, which has to grant a PremiumSmall
    // that was paid in the first.
    const auto lackPremium = [](Config& config) {
        config.vipConfig.vIPPointsForPackages.erase(ProductIdOf(PaymentPackage::PremiumSmall));
        config.premiumConfig._premiumPackageToDiamonds.erase(ProductIdOf(PaymentPackage::PremiumSmall));
    };
    ScriptedStore store;
    std::map<std::string, std::string> saved;
    {
        Session game(store, {}, {ok, silence});
        game.Buy(PaymentPackage::PremiumForever);
        game.Settle();
        game.Buy(PaymentPackage::PremiumSmall);
        game.Play(20);
        saved = game.Save();
    }
    Session game(store, saved, {known, ok}, lackPremium);
    game.Settle();
    EXPECT_EQ(*game.Diamonds, 350);  // instead of more premium time
    game.Buy(PaymentPackage::DailyBonusCardsSmall);
    game.Settle();
    EXPECT_THAT(game.Results, ElementsAre(PurchaseResult::Granted, PurchaseResult::Granted));
    EXPECT_EQ(game.Get<VIPService>().Points, 3200 + 360);
}

TEST(Purchases, WaitWhileARecordIsDamagedThatMayHoldTheGoods) {
    const LogCapture log;
    ScriptedStore store;
    std::map<std::string, std::string> saved;
    {
        // An unreadable record might already hold the cards, so granting them now could double
        // them. Once the record is begun anew the purchase goes through: the monthly card and the
        // bought one.
        Session game(store, {{"DailyBonusData", "{torn"}}, {ok});
        game.Buy(PaymentPackage::DailyBonusCardsSmall);
        game.Settle();
        EXPECT_THAT(game.Results, ElementsAre(PurchaseResult::Unconfirmed));
        saved = game.Save();
    }
    saved.erase("DailyBonusData");  // the player begins it anew
    Session later(store, saved, {known});
    later.Settle();
    EXPECT_THAT(later.Get<DailyBonusService>().Cards(), SizeIs(2));
    EXPECT_THAT(store.Paid, IsEmpty());
}

TEST(Purchases, TheLocalServerConfirmsOnlyWhatIsSignedWithItsSecret) {
    const Scratch folder;
    // The stream is a temporary and closes at the end of this statement, so the file is complete
    // before the server and the settings read it.
    std::ofstream(folder / "deployment.json") << R"({ "paymentSecret": "between us" })";
    server::LocalServer server({.DataFolder = folder / "server",
                                .KeyFolder = folder / "keys",
                                .DesignFolder = "design",
                                .SettingsFile = folder / "deployment.json"});
    const engine::Application caller;
    engine::HttpClient network(caller);
    // Lets a game make its payment request under the given settings, with a scripted server that
    // stays silent, and sends that very request to the real local server. The settings must be in
    // place before Buy. Returns the text of a 200 answer, otherwise the status.
    const auto answerTo = [&](QuillopConfig settings) {
        ScriptedStore store;
        Session game(store, {}, {silence});
        settings.UseServer(server.Address());
        game.Get<QuillopConfig>() = settings;
        game.Buy();
        const engine::PendingAnswer answer = network.Send(game.Server.Sent.back());
        EXPECT_TRUE(network.Wait(answer, 10));
        return answer->Status == 200 ? answer->Body : std::to_string(answer->Status);
    };
    const QuillopConfig deployed = QuillopConfig::Load(folder / "deployment.json");
    EXPECT_EQ(answerTo({}), "403");
    EXPECT_EQ(answerTo(deployed), "OK");
    // A new store and a new game repeat the same payment, which the server recognises.
    EXPECT_EQ(answerTo(deployed), "P-M-1");
}
