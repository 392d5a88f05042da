#include <gmock/gmock.h>

#include "backend/wire_records.hpp"
#include "competition/setup.hpp"
#include "competition/wonder/donor_ranking.hpp"
#include "competition/wonder/season_cycle.hpp"
#include "competition/wonder/setup.hpp"
#include "competition/wonder/wonder_service.hpp"
#include "engine/records/record_members.hpp"
#include "journal.hpp"
#include "shop/test_shop.hpp"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

using Reply = ScriptedHttp::Reply;
constexpr auto currentSeason = "GET /ranking/getCurrentSeason";
constexpr auto anySeason = "GET /ranking/getSeason";
constexpr auto addScore = "POST /user/addSeasonScore";
constexpr auto rankOfPlayer = "GET /user/getSeasonRank";
constexpr double day = 86400;

// Grade 0 needs 10 and has no rewards. Grade 1 needs 100, and has rewards for the ranks 1, 2 to 3, and 4 to 10.
constexpr auto twoGrades = R"({"_grades":[{"_currencyForCompletion":10},
    {"_currencyForCompletion":100,"_rewardsDistribution":{"_wonderRewards":[
        {"_rankRange":{"start":0,"length":0},"_reward":{"rewards":{"Diamonds":50}}},
        {"_rankRange":{"start":1,"length":1},"_reward":{"rewards":{"Diamonds":20}}},
        {"_rankRange":{"start":2,"length":7,"end":99},"_reward":{"rewards":{"Diamonds":5}}}]}}]})";

// Each season lasts two days. Season 5 ends one day after the start of the test.
Reply season(int id, int total = 0, const std::string& document = twoGrades) {
    const double end = engine::DateTime(2030, 5, 2, 12).ToUnixMilliseconds() + (id - 5) * 2 * day * 1000;
    const Season record{id, end - 2 * day * 1000, end, total, document};
    return {R"({"success":true,"seasons":[)" + engine::ToJson(record) + "]}"};
}

const Reply unusableReplies[] = {{"", 0}, {"no", 500}, {"{}"}, {R"({"success":false})"}};

struct TestWonder : TestShop {
    explicit TestWonder(std::deque<Reply> current = {season(5, 95)}, std::deque<Reply> former = {season(4, 200)},
                        std::map<std::string, std::string> saved = {},
                        std::map<std::string, std::deque<Reply>> replies = {})
        : TestShop({.More =
                        [=](engine::Container& context) {
                            context.Get<ScriptedHttp>().Replies[currentSeason] = current;
                            context.Get<ScriptedHttp>().Replies[anySeason] = former;
                            context.Get<ScriptedHttp>().Replies[rankOfPlayer] = {{}};
                            for (const auto& [request, reply] : replies)
                                context.Get<ScriptedHttp>().Replies[request] = reply;
                            competition::wonder::Bind(context);
                        },
                    .Saved = saved}) {
        Material = 30;
        Settle();
    }

    WonderSeason& Current() { return **Whole.CurrentSeason; }
    const std::vector<int>& Seasons() { return *Whole.Data.ParticipatingWonderSeasons; }

    LogCapture Log;
    WonderService& Service = Get<WonderService>();
    Wonder& Whole = Get<WonderRepository>().GetWonder();
    Observable<double>& Material = Kingdom.TownBuildCurrencyAmount;
};

}

TEST(WonderSeasonConfig, KeepsTheDefaultsOfWhatItsDocumentLeavesOut) {
    EXPECT_EQ(engine::FromJson<WonderSeasonConfig>("{}")._grades.size(), 11);
    const auto one = engine::FromJson<WonderSeasonConfig>(R"({"_grades":[{}],"other":1})");
    ASSERT_EQ(one._grades.size(), 1);
    EXPECT_EQ(one._grades[0]._currencyForCompletion, 1000);
    EXPECT_THAT(engine::ToJson(engine::FromJson<WonderSeasonConfig>(twoGrades)),
                HasSubstr(R"("_rankRange":{"start":2,"length":7,"end":9})"));
}

TEST(WonderSeasonConfig, IsKeptInAFileWhoseNameHasAPoint) {
    const Scratch folder;
    const engine::Files files(folder / "seasons");
    EXPECT_THROW(WonderSeasonRepository(files, "spring"), std::invalid_argument);

    engine::RandomGenerator random(1);
    WonderSeasonConfig config;
    config._grades[3]._rewardsDistribution._wonderRewards = {
        WonderRewardDistributionConfig::createConfig({3, 6}, random)};
    WonderSeasonRepository(files, "spring.json").Save(config);
    EXPECT_EQ(engine::ToJson(WonderSeasonRepository(files, "spring.json").Load()), engine::ToJson(config));
}

TEST(WonderSeason, HasTheGradeOfItsTotal) {
    const std::tuple<double, int, double> cases[] = {
        {-1, -1, 0}, {0, 0, 100}, {99, 0, 100}, {100, 1, 500}, {49999, 9, 50000}, {50000, 10, 50000}, {1e9, 10, 50000}};
    for (const auto& [total, grade, next] : cases) {
        WonderSeason season{.CurrentDonatedCurrency = total};
        WonderService::CalculateGrade(season);
        EXPECT_EQ(*season.CurrentLevel, grade) << total;
        EXPECT_EQ(season.CurrencyNeededForNextGrade(), next) << total;
    }
}

TEST(TheWonder, IsLoadedWithTheGradesOfBothSeasons) {
    TestWonder game;
    EXPECT_EQ(*game.Current().CurrentLevel, 0);
    EXPECT_EQ(*(*game.Whole.FormerSeason)->CurrentLevel, 1);

    TestWonder first({season(0)}, {});
    EXPECT_EQ(first.Current().SeasionID, 0);
    EXPECT_FALSE(*first.Whole.FormerSeason);
}

TEST(TheWonder, IsLoadedAgainAfterAnyUnusableAnswer) {
    std::vector<Reply> replies(std::begin(unusableReplies), std::end(unusableReplies));
    replies.push_back(season(5, 0, "{ no document"));
    for (const Reply& reply : replies) {
        for (const bool isFormer : {false, true}) {
            TestWonder game({isFormer ? season(5) : reply}, {isFormer ? reply : season(4)});
            game.Play(10);
            EXPECT_FALSE(*game.Whole.CurrentSeason) << reply.Body;
            game.Server.Replies[currentSeason] = {season(5)};
            game.Server.Replies[anySeason] = {season(4)};
            game.Play(30);
            EXPECT_TRUE(*game.Whole.CurrentSeason && *game.Whole.FormerSeason) << reply.Body;
        }
    }
}

TEST(TheWonder, SwitchesOnceTheServerNamesTheNextSeason) {
    TestWonder game;
    const WonderSeasonPtr ending = game.Whole.CurrentSeason;
    Journal journal;
    const auto former = game.Whole.FormerSeason.Subscribe([&] { journal.Write("former"); });
    const auto current = game.Whole.CurrentSeason.Subscribe([&] { journal.Write("current"); });

    // The end is noticed when the season is selected, before WonderTimer's next Tick.
    game.Clock.SetServerTime(engine::DateTime(2030, 5, 2, 12));
    game.Get<WonderViewModel>().CurrentSelectedSeason = ending;
    EXPECT_FALSE(*ending->Running);
    const std::size_t sentBefore = game.Server.Sent.size();
    game.Play(30);
    EXPECT_THAT(game.Server.Sent.size() - sentBefore, testing::AllOf(testing::Gt(10), testing::Lt(60)));
    EXPECT_EQ(journal.Read(), "");

    game.Server.Replies[currentSeason] = {season(6, 150)};
    game.Play(3);
    EXPECT_EQ(journal.Read(), "former current");
    EXPECT_EQ(*game.Whole.FormerSeason, ending);
    EXPECT_EQ(*game.Current().CurrentLevel, 1);
}

TEST(ADonation, CountsForTheSeasonAndIsSaved) {
    TestWonder game;
    game.Server.Replies[addScore] = {{}};
    EXPECT_THROW(game.Service.Donate(31, game.Whole), std::invalid_argument);
    game.Service.Donate(12.7, game.Whole);
    game.Service.Donate(5, game.Whole);
    game.Settle();
    EXPECT_THAT(game.Server.Sent, testing::Contains(testing::Field(&engine::HttpRequest::Body,
                                                                   testing::Optional(HasSubstr(R"("score":12)")))));
    EXPECT_NEAR(*game.Material, 12.3, 1e-9);
    EXPECT_EQ(game.Service.UsesLeft(), 1);
    EXPECT_NEAR(*game.Current().CurrentDonatedCurrency, 112.7, 1e-9);
    EXPECT_EQ(*game.Current().CurrentLevel, 1);

    game.Server.Replies[currentSeason] = {season(5, 140)};
    game.Get<WonderRepository>().UpdateCurrentSeason();
    game.Settle();
    EXPECT_EQ(*game.Current().CurrentDonatedCurrency, 140);
    EXPECT_THAT(TestWonder({season(5)}, {season(4)}, game.Save()).Seasons(), ElementsAre(5));
}

TEST(ADonation, ComesBackUnlessTheServerHasCountedIt) {
    for (const Reply& reply : unusableReplies) {
        TestWonder game;
        game.Server.Replies[addScore] = {reply};
        std::vector<bool> results;
        game.Service.OnDonatingFinished.Add([&](bool hasArrived) { results.push_back(hasArrived); });
        game.Service.Donate(30, game.Whole);
        EXPECT_EQ(*game.Material, 0);
        game.Play(30);
        EXPECT_THAT(results, ElementsAre(false)) << reply.Body;
        EXPECT_EQ(*game.Material, 30);
        EXPECT_EQ(game.Service.UsesLeft(), 3);
        EXPECT_EQ(*game.Current().CurrentDonatedCurrency, 95);
        EXPECT_THAT(game.Seasons(), IsEmpty());
    }
}

// The player has given 4 or nothing before, and now gives 5.
TEST(ADonation, IsNotGivenBackIfOnlyItsAnswerIsMissing) {
    const auto ownTotal = [](int score) -> Reply {
        return {R"({"success":true,"rank":{"score":)" + std::to_string(score) + "}}"};
    };
    const Reply lost{"", 0};
    const std::pair<std::deque<Reply>, bool> cases[] = {{{ownTotal(4), ownTotal(9)}, true},
                                                        {{{}, ownTotal(5)}, true},
                                                        {{ownTotal(4), ownTotal(4)}, false},
                                                        {{ownTotal(4), lost, ownTotal(9)}, true},
                                                        {{ownTotal(4), lost, ownTotal(4)}, false}};
    for (const auto& [totals, isCounted] : cases) {
        for (const Reply& reply : unusableReplies) {
            TestWonder game;
            game.Server.Replies[addScore] = {reply};
            game.Server.Replies[rankOfPlayer] = totals;
            game.Service.Donate(5, game.Whole);
            game.Play(30);
            EXPECT_FALSE(game.Service.IsDonating());
            EXPECT_EQ(*game.Material, isCounted ? 25 : 30) << totals.back().Body << reply.Body;
            EXPECT_EQ(game.Service.UsesLeft(), isCounted ? 2 : 3);
            EXPECT_EQ(game.Seasons().size(), isCounted);
        }
    }
}

TEST(ADonation, IsSettledAtTheNextStart) {
    const auto ownTotal = [](int score) -> Reply {
        return {R"({"success":true,"rank":{"score":)" + std::to_string(score) + "}}"};
    };
    const struct {
        bool IsSent;
        Reply Total, Answer;
        bool IsCounted;
        std::string Asked;
    } cases[] = {{false, {}, {}, true, addScore},
                 {true, ownTotal(5), {}, true, ""},
                 {true, ownTotal(0), {}, true, addScore},
                 {true, ownTotal(0), {"the season is over", 400}, false, addScore}};
    for (const auto& each : cases) {
        std::map<std::string, std::string> saved;
        {
            TestWonder game;
            if (!each.IsSent) game.Server.Replies[rankOfPlayer] = {{"", 0}};
            game.Service.Donate(5, game.Whole);
            if (each.IsSent) {
                for (int frame = 0; frame < 4; ++frame) game.Pass(0);
                EXPECT_THAT(game.Server.Asked(), HasSubstr(addScore));
            }
            saved = game.Save();
        }
        TestWonder later({season(5)}, {season(4)}, saved, {{rankOfPlayer, {each.Total}}, {addScore, {each.Answer}}});
        EXPECT_EQ(*later.Material, each.IsCounted ? 30 : 35) << each.Total.Body << each.Answer.Body;
        EXPECT_EQ(later.Whole.Data.Participates(5), each.IsCounted);
        EXPECT_THAT(later.Server.Asked(), HasSubstr(each.Asked));
    }
}

// The save game has lost both donations, as another device has replaced it. An older version has not stored which
// rewards are paid, so the last season's might be.
TEST(ADonation, IsFoundAgainAtTheNextStartUnlessItsRewardIsPaid) {
    const Reply donor{R"({"success":true,"rank":{"score":5}})"}, other{R"({"success":true,"rank":{"score":0}})"};
    const struct {
        std::string Settled;
        std::deque<Reply> Ranks;
        std::vector<int> Seasons;
    } cases[] = {
        {R"({"LastSettledSeason":3})", {donor}, {4, 5}}, {R"({"LastSettledSeason":4})", {donor}, {5}},
        {R"({"LastSettledSeason":5})", {donor}, {}},     {R"({"LastSettledSeason":1})", {{"no", 500}, donor}, {5, 4}},
        {R"({"LastSettledSeason":1})", {other}, {}},     {"{}", {donor}, {5}}};
    for (const auto& [settled, ranks, seasons] : cases) {
        TestWonder game({season(5)}, {season(4)}, {{"WonderData", settled}}, {{rankOfPlayer, ranks}});
        game.Play(30);
        EXPECT_EQ(game.Seasons(), seasons) << settled;
    }
}

// After its clock was wrong, the server may drop seasons that were paid already, and give their numbers to new ones. A
// paid season that it still has can also come again. The player now gives 5 to season 5.
TEST(ADonation, IsPaidUnlessTheSeasonItselfWasPaidBefore) {
    const Reply none{R"({"success":true,"rank":{"score":0}})"}, some{R"({"success":true,"rank":{"score":4}})"};
    const struct {
        int LastSettled;
        std::deque<Reply> Totals;  // in the last settled season if that comes later, then in season 5
        std::vector<int> Seasons;
        int LastSettledAfterwards;
    } cases[] = {{35, {none, none}, {5}, 5}, {35, {none, some}, {}, 5}, {35, {{"no", 500}, none}, {5}, 35},
                 {6, {some, none}, {5}, 6},  {6, {some, some}, {}, 6},  {5, {none}, {5}, 5},
                 {5, {some}, {}, 5},         {4, {some}, {5}, 4}};
    for (const auto& [settled, totals, seasons, afterwards] : cases) {
        SCOPED_TRACE(std::to_string(settled) + totals.front().Body + totals.back().Body);
        TestWonder game({season(5)}, {season(4)},
                        {{"WonderData", R"({"LastSettledSeason":)" + std::to_string(settled) + "}"}},
                        {{rankOfPlayer, totals}, {addScore, {{}}}});
        game.Service.Donate(5, game.Whole);
        game.Play(30);
        EXPECT_EQ(game.Seasons(), seasons);
        EXPECT_EQ(game.Whole.Data.LastSettledSeason, afterwards);
    }
}

TEST(ADonation, CountsAlsoIfTheClockWasAheadAtThePlayersFirstStart) {
    const auto saved = TestWonder({season(6)}, {season(5)}).Save();
    TestWonder game({season(5)}, {season(4)}, saved, {{addScore, {{}}}});
    game.Service.Donate(5, game.Whole);
    game.Settle();
    EXPECT_THAT(game.Seasons(), ElementsAre(5));
}

TEST(ADonation, WhoseAnswerComesAfterTheSeasonsRewardBringsNoSecondOne) {
    TestWonder game;
    game.Server.Replies[addScore] = {{}};
    game.Service.Donate(5, game.Whole);
    for (int frame = 0; frame < 4; ++frame) game.Pass(0);
    EXPECT_THAT(game.Server.Asked(), HasSubstr(addScore));
    game.Whole.Data.ParticipatingWonderSeasons = {5};
    EXPECT_TRUE(game.Get<WonderRewardService>().Collect(game.Current(), 0));
    game.Settle();
    EXPECT_FALSE(game.Service.IsDonating());
    EXPECT_THAT(game.Seasons(), IsEmpty());
}

TEST(ADonation, IsNotSentWhileTheFormerTotalIsUnknown) {
    for (const Reply& reply : unusableReplies) {
        TestWonder game;
        game.Server.Replies[rankOfPlayer] = {reply};
        game.Server.Asked();
        game.Service.Donate(5, game.Whole);
        game.Play(30);
        EXPECT_THAT(game.Server.Asked(), Not(HasSubstr(addScore))) << reply.Body;
        EXPECT_EQ(*game.Material, 30);
        EXPECT_EQ(game.Service.UsesLeft(), 3);
    }
}

TEST(ADonation, ThatFailsAfterMidnightGivesNoExtraUse) {
    TestWonder game;
    game.Server.Replies[addScore] = {{"no", 500}};
    game.Service.Donate(5, game.Whole);
    game.Clock.SetServerTime(engine::DateTime(2030, 5, 2, 11, 59));
    game.Settle();
    EXPECT_EQ(game.Service.UsesLeft(), 3);
}

TEST(ADonation, BelongsToTheSeasonThatItWasSentFor) {
    TestWonder game;
    game.Server.Replies[addScore] = {{}};
    const WonderSeasonPtr sentFor = game.Whole.CurrentSeason;
    game.Service.Donate(5, game.Whole);
    game.Whole.CurrentSeason = std::make_shared<WonderSeason>(WonderSeason{.SeasionID = 6});
    game.Settle();
    EXPECT_EQ(*sentFor->CurrentDonatedCurrency, 100);
    EXPECT_THAT(game.Seasons(), ElementsAre(5));
}

TEST(ASeasonReward, IsPaidOnceByTheFirstEntryThatCoversTheRank) {
    const std::tuple<int, int, double> cases[] = {{100, 0, 50}, {100, 1, 20}, {100, 2, 20}, {100, 3, 5},
                                                  {100, 9, 5},  {100, 10, 0}, {50, 0, 0},   {5, 0, 0}};
    for (const auto& [total, rank, diamonds] : cases) {
        TestWonder game({season(5)}, {season(4, total)});
        WonderRewardService& rewards = game.Get<WonderRewardService>();
        game.Whole.Data.ParticipatingWonderSeasons = {5, 4};
        EXPECT_EQ(rewards.NextFinishedSeason(), 4);
        EXPECT_TRUE(rewards.Collect(**game.Whole.FormerSeason, rank));
        EXPECT_FALSE(rewards.Collect(**game.Whole.FormerSeason, rank));
        EXPECT_EQ(game.Whole.Data.LastSettledSeason, 4);
        EXPECT_EQ(*game.Diamonds, diamonds) << total << ' ' << rank;

        EXPECT_EQ(rewards.NextFinishedSeason(), std::nullopt);
        game.Whole.Data.ParticipatingWonderSeasons = {6, 5};
        EXPECT_EQ(rewards.NextFinishedSeason(), std::nullopt) << "the clock was ahead when season 6 got a gift";
        game.Pass(day);
        EXPECT_EQ(rewards.NextFinishedSeason(), 5) << "it has ended, though the server still names it";
    }
}

TEST(TheDonors, AreNumberedByTheirPageAndMarkAPlayerWhoHasDonated) {
    const std::pair<Reply, std::string> cases[] = {
        {{R"({"success":true,"rank":{"rank":101,"score":4}})"}, "101 102* 103"},
        {{R"({"success":true,"rank":{"rank":101,"score":0}})"}, "101 102 103"},
        {{}, "101 102 103"},
        {{"no", 500}, "101 102 103"}};
    for (const auto& [ownRank, rows] : cases) {
        TestWonder game;
        game.Server.Replies[rankOfPlayer] = {ownRank};
        game.Server.Replies["GET /ranking/getSeasonRanks"] = {{R"({"success":true,"ranks":[{},{},{}]})"}};
        game.Get<WonderViewModel>().CurrentSelectedSeason = game.Whole.FormerSeason;
        game.Settle();

        Journal journal;
        const auto write = [&](const std::vector<RankingEntry>& page) {
            for (const RankingEntry& entry : page)
                journal.Write(std::to_string(entry.Rank) + (entry.IsMyRanking ? "*" : ""));
        };
        game.Get<WonderRanking>().LoadRanking(100, 50, write, {});
        game.Settle();
        EXPECT_THAT(game.Server.Asked(), HasSubstr("getSeasonRanks?seasonID=4&from=100&count=50"));
        EXPECT_EQ(journal.Read(), rows) << ownRank.Body;
    }
}

// A failed page is loaded again. An empty page would tell the player that nobody has donated.
TEST(TheDonors, AreAFailedPageAfterAnyUnusableAnswer) {
    for (const Reply& reply : unusableReplies) {
        TestWonder game;
        game.Server.Replies[rankOfPlayer] = {{}};
        game.Server.Replies["GET /ranking/getSeasonRanks"] = {reply};
        game.Get<WonderViewModel>().CurrentSelectedSeason = game.Whole.FormerSeason;
        game.Settle();

        Journal journal;
        const auto onPage = [&](const std::vector<RankingEntry>&) { journal.Write("page"); };
        game.Get<WonderRanking>().LoadRanking(0, 50, onPage, [&] { journal.Write("failed"); });
        game.Play(30);
        EXPECT_EQ(journal.Read(), "failed") << reply.Body;
    }
}
