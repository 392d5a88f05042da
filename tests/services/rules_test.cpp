/*
 * Checks rules of single services: the pauses between films, coupons, news and statistics. Each
 * test builds a small game or backend with the services it needs, scripts the server's replies
 * where there are any, moves the clock by hand and compares what the player would have or see
 * afterwards.
 */
#include <gmock/gmock.h>

#include "backend/save/data_save_handler.hpp"
#include "economy/wallets.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/preferences.hpp"
#include "foundation/config/config.hpp"
#include "foundation/quillop_config.hpp"
#include "journal.hpp"
#include "services/coupons/coupon_redeemer.hpp"
#include "services/prompts/news_service.hpp"
#include "services/tracking/statistics.hpp"
#include "shop/daily_bonus.hpp"
#include "shop/membership.hpp"
#include "shop/rewards.hpp"
#include "shop/test_shop.hpp"
#include "town_view/payouts/ads.hpp"

using testing::ElementsAre, testing::Pair;

namespace {

// Builds a game that starts at the given time and, if a save is passed in, from that save. The two
// together let a test restart a game later on the same evening.
KingdomSetting withPacing(engine::DateTime time, std::map<std::string, std::string> saved = {}) {
    return {.More = [](engine::Container& context) { context.Single<AdTimingService>(); },
            .Numbers = [](Config& config) { config.ads = {300, 2.5f, true, true, false}; },
            .Saved = std::move(saved),
            .Time = time};
}

TEST(TheFilms, KeepTheirIntervalAndTheirDailyPoolAlsoOverARestart) {
    TestKingdom game(withPacing(engine::DateTime(2030, 1, 31, 23)));
    auto& pacing = game.Get<AdTimingService>();
    for (int film = 0; film < 2; ++film) {
        EXPECT_FALSE(pacing.CheckAdOnCooldown());
        pacing.AdWatched();
        game.Pass(100);
        // 100 of the 300 seconds are over, so 200 remain, which is 3 minutes and 20 seconds.
        EXPECT_EQ(pacing.GetCountDownText(), "03:20");
        game.Pass(200);
    }
    pacing.AdWatched();
    // The game began at 23:00, 3600 seconds before midnight, and two rounds of 300 seconds have
    // passed. After the third film the wait is no longer 300 seconds but lasts until the day ends.
    EXPECT_EQ(pacing.GetCountDownTime(), 3000);  // seconds until midnight

    // The new game knows the used pool only from the save. At 23:59 it still has to wait the last
    // minute, and at midnight the films are free again.
    TestKingdom later(withPacing(engine::DateTime(2030, 1, 31, 23, 59), game.Save()));
    EXPECT_EQ(later.Get<AdTimingService>().GetCountDownTime(), 60);
    later.Pass(60);
    EXPECT_FALSE(later.Get<AdTimingService>().CheckAdOnCooldown());
}

KingdomSetting withCoupons() {
    return {.More = [](engine::Container& context) {
        context.Instance(Quillop::Modules::RedeemedCoupons());
        context.Single<PopupQueue>();
        context.Single<PopupHandler>();
        context.Single<Quillop::Modules::CouponModule>();
        context.Single<CouponRedeemer>();
    }};
}

// The service may have used up a code whose answer is missing or unreadable.
TEST(ACoupon, IsSentAgainUntilItIsAnsweredAndGrantedOnceInASaveGame) {
    // The replies in a list are used up one by one, so a list with several entries also scripts
    // the retries.
    const ScriptedHttp::Reply granted{R"({"State":"success","Package":{"HardCurrency":50}})"};
    TestShop game(withCoupons());
    Journal told;
    game.Get<DeedService>().OnEndToTell.Add([&](const std::string&, const std::string& end) { told.Write(end); });
    // Gives the ends told since the last call, followed by the diamonds. A number alone means that
    // the deed told no end.
    const auto redeem = [&](const std::string& code, std::deque<ScriptedHttp::Reply> replies) {
        game.Server.Replies["GET /coupon-system/src/compare.php"] = std::move(replies);
        game.Get<DeedService>().Begin(Quillop::Modules::CouponDeed{code});
        // Leaves enough time for the repeated requests.
        game.Play(100);
        return told.Read() + std::to_string(int(game.Diamonds));
    };
    // No status, a server error and an unreadable page each lead to another request. The fourth
    // reply grants 50 diamonds, once.
    EXPECT_EQ(redeem("GOOD-LUCK-KING", {{"", 0}, {"no", 500}, {"<html>"}, granted}), "arrived50");
    // Codes are compared regardless of case, so this one counts as redeemed already.
    EXPECT_EQ(redeem("good-luck-king", {granted}), "50");
    EXPECT_EQ(redeem("NONE-SUCH-CODE", {{R"({"State":"error"})"}}), "refused50");
    // A 403 is not repeated within these 100 seconds, and no end is told. The code is not used up
    // by it, as the next call shows.
    EXPECT_EQ(redeem("SOME-MORE-GIFT", {{"the hash is wrong", 403}, granted}), "50");
    EXPECT_EQ(redeem("SOME-MORE-GIFT", {granted}), "arrived100");
}

TEST(ACouponsPackage, IsGrantedAsFarAsItIsKnownAndSane) {
    TestShop game(withCoupons());
    const double diamonds = game.Kingdom.HardCurrencyStock;
    const double material = game.Kingdom.TownBuildCurrencyAmount;
    const std::size_t cards = game.Get<DailyBonusService>().Cards().size();
    // The negative amount must not take diamonds away. Half cards are rounded to the even number,
    // so 2.5 gives 2 and 3.5 gives 4, and the absurd 1e8 gives none.
    Quillop::Modules::CouponPackage package = {{"Gold", 10},
                                               {"HardCurrency", 50},
                                               {"HardCurrency", -7},
                                               {"Premium", 1.5},
                                               {"BuildingMaterial", 20},
                                               {"DailyBonusCard", 2.5},
                                               {"DailyBonusCard", 3.5},
                                               {"DailyBonusCard", 1e8}};
    game.Get<CouponRedeemer>().RedeemCouponPackage(package);
    EXPECT_EQ(game.Kingdom.HardCurrencyStock, diamonds + 50);
    EXPECT_EQ(game.Kingdom.TownBuildCurrencyAmount, material + 20);
    // Premium is counted in days: 1.5 days are 36 hours.
    EXPECT_EQ(game.Get<PremiumTimeService>().BonusDuration(), 36 * 3600);
    EXPECT_EQ(game.Get<DailyBonusService>().Cards().size(), cards + 2 + 4);

    CompleteCollections(game, 3);
    package = {{"Premium", 7}, {"Blueprint", 10}};
    game.Get<CouponRedeemer>().RedeemCouponPackage(package);
    // The call rewrites the package to what was really granted. Of ten blueprints three remain,
    // Premium is gone, and 350 + 35 diamonds take the place of the rest.
    EXPECT_THAT(package, ElementsAre(Pair("HardCurrency", 350 + 35), Pair("Blueprint", 3)));
    EXPECT_EQ(game.Kingdom.HardCurrencyStock, diamonds + 50 + 350 + 35);
}

TEST(TheNews, LeaveOutWhatIsHiddenOrHasNoLinkText) {
    BareBackend game([](engine::Container& context) { context.Single<NewsService>(); });
    auto& news = game.Get<NewsService>();
    const auto fetch = [&](const std::string& answer) {
        game.Server.Replies["GET /ql_partner/public/index.php"] = {{answer}};
        std::vector<std::string> shown;
        // The callback writes into a local list, so the answer has to arrive during Settle, before
        // the function returns.
        news.GetNewsItems([&](const std::vector<NewsItem>& items) {
            for (const NewsItem& item : items) shown.push_back(item.UrlText);
        });
        game.Settle();
        return shown;
    };
    const std::string answer = R"([{"url_text":"[a]"},{"url_text":"b"},{"url_text":""},{"url_text":null}])";
    EXPECT_THAT(fetch(answer), ElementsAre("[a]", "b"));

    NewsItem hidden;
    hidden.UrlText = "b";
    news.SetDontShowAgainTill(hidden);
    // Hiding the same item twice must leave one entry. An item is recognised by its link text
    // alone.
    news.SetDontShowAgainTill(hidden);
    EXPECT_EQ(game.Get<engine::Preferences>().GetText("news_dontshowagain"), ";b");
    EXPECT_THAT(fetch(answer), ElementsAre("[a]"));
    // One element that is no object, or that lacks the link text altogether, discards the whole
    // answer, even the good "c" before it. A null text, as above, costs only its own item.
    for (const char* garbage : {"", "{}", R"([{"url_text":"c"},1])", R"([{"url_text":"c"},{}])"})
        EXPECT_THAT(fetch(garbage), ElementsAre()) << garbage;
}

TEST(AStatistic, AddsUpAndKeepsItsType) {
    BareBackend game;
    VLStatistics statistics(game.Clock);
    statistics.TrackClicks(1);
    statistics.TrackClicks(1);
    EXPECT_EQ(statistics.GetStat<int>("statset_game", "stat_clicks")->Value, 2);
    // Asking with another type than the one tracked gives null and not a converted value.
    EXPECT_EQ(statistics.GameStats().GetStat<float>("stat_clicks"), nullptr);
}

}
