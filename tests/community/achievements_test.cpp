#include <gmock/gmock.h>

#include <boost/algorithm/string/replace.hpp>

#include "backend/accounts/social_sign_in.hpp"
#include "community/achievements/achievements.hpp"
#include "community/achievements/online_achievements.hpp"
#include "community/bind_achievements.hpp"
#include "foundation/config/config.hpp"
#include "foundation/messaging_service.hpp"
#include "journal.hpp"
#include "kingdom_map/boss_towns/boss_town_data.hpp"
#include "military/test_military.hpp"

namespace {

class TestAchievements : public TestMilitary {
public:
    explicit TestAchievements(const std::map<std::string, std::string>& saved = {},
                              const std::function<void(Config&)>& numbers = {})
        : TestMilitary({.More = BindShippedAchievements, .Numbers = numbers, .Saved = saved}) {
        Settle();
    }

    Achievements& Goals = Get<Achievements>();
    MilitaryData& Profile = Get<MilitaryData>();
    SocialService& Social = Get<SocialService>();

    void SignIn() {
        Social.SignIn();
        Settle();
    }
    std::vector<double> PercentagesOf(const std::string& id) {
        std::vector<double> percentages;
        Get<engine::GameServices>().LoadAchievements([&](const std::optional<PlatformAchievements>& records) {
            for (const engine::PlatformAchievement& record : records.value())
                if (record.Id.starts_with("toy." + id)) percentages.push_back(record.PercentCompleted);
        });
        Settle();
        return percentages;
    }
};

}

TEST(Achievements, EachFollowsItsOwnSource) {
    using Game = TestAchievements;
    const auto bossLevel = [](Game& game, BossTownType type) -> Observable<int>& {
        return game.Get<BossTownDataRepository>().GetBossTownData(type).HighestLevelReached;
    };
    const auto raiseProducers = [](Game& game, int level) {
        for (ProducerData* producer : game.First.GetProducerDatas()) producer->OutputLevel = level;
        game.Get<MessagingService>().Broadcast(ProducerEvents::ProducerOutputLevelChange,
                                               *game.First.GetProducerDatas()[0]);
    };
    const std::pair<std::string, std::function<void(Game&)>> actions[] = {
        {"buildBuildings", [&](Game& game) { raiseProducers(game, 1); }},
        {"producerOutputLevel", [&](Game& game) { raiseProducers(game, 25); }},
        {"buildTowns", [](Game& game) { game.Build("GrasSettingTown2"); }},
        {"levelOfTown",
         [](Game& game) {
             game.First.Level = 10;
             game.Get<MessagingService>().Broadcast(TownEvents::TownLevelChanged, game.First);
         }},
        {"earnMoney",
         [](Game& game) {
             game.First.TotalEarnedCurrencies[SoftCurrency::Money] = 1e5;
             game.Get<MessagingService>().Broadcast(TownEvents::CurrencyEarned, game.First);
         }},
        {"kingdomLevel", [](Game& game) { game.Kingdom.Level = 20; }},
        {"winsAsAttacker", [](Game& game) { game.Profile.AttackerWins = 3; }},
        {"winsAsDefender", [](Game& game) { game.Profile.DefenderWins = 1; }},
        {"fastestWinsAchieved", [](Game& game) { game.Profile.WinsWithoutDamage = 1; }},
        {"highestLeagueReached", [](Game& game) { game.Profile.LeagueData.CurrentPlayerLeague = 2; }},
        {"unitsAtMaxLevel",
         [](Game& game) {
             game.Card("SmallAxe").Level = 8;
             game.Get<MessagingService>().Broadcast(MilitaryEvents::UNIT_UPGRADED);
         }},
        {"grasBossLevel", [&](Game& game) { bossLevel(game, BossTownType::GrasSettingBoss) = 10; }},
        {"tropicsBossLevel", [&](Game& game) { bossLevel(game, BossTownType::TropicsSettingBoss) = 10; }}};

    Game game;
    game.SignIn();
    EXPECT_EQ(game.Goals.LoadedAchievements().size(), std::size(actions));
    for (const auto& [id, action] : actions) {
        SCOPED_TRACE(id);
        Achievement& tier = *game.Goals.LoadNext(id);
        EXPECT_FALSE(tier.completed());
        action(game);
        EXPECT_TRUE(game.Goals.Claim(tier));
        EXPECT_FALSE(game.Goals.LoadNext(id)->completed());
        EXPECT_EQ(game.PercentagesOf(id).at(0), 100);
    }
}

TEST(Achievements, TiersAreClaimedOnceEachAndSaved) {
    TestAchievements game;
    const std::string id = "winsAsAttacker";  // its tiers need 3, 15 and 50 wins, and pay 5, 15 and 40 diamonds
    Achievement& first = *game.Goals.LoadNext(id);
    EXPECT_FALSE(game.Goals.Claim(first));
    game.Goals.Report(id, 20);
    game.Goals.Report(id, 4);
    EXPECT_EQ(first.Current(), 3);
    EXPECT_TRUE(game.Goals.Claim(first));
    EXPECT_FALSE(game.Goals.Claim(first));
    EXPECT_EQ(*game.Diamonds, 5);

    TestAchievements later(game.Save());
    EXPECT_EQ(later.Goals.AmountCompleted(), 2);
    EXPECT_EQ(later.Goals.LoadLast(id)->Level(), 2);
    later.Goals.Increment(id, 30);
    while (Achievement* tier = later.Goals.LoadNext(id)) ASSERT_TRUE(later.Goals.Claim(*tier));
    EXPECT_EQ(*later.Diamonds, 60);
    EXPECT_EQ(later.Goals.LoadLast(id)->Level(), 3);
    EXPECT_FALSE(later.Goals.HasClaimableAchievements());
}

TEST(Achievements, ArePaidWhenANewerBalanceAsksForNoMoreThanWasReached) {
    TestAchievements game;
    game.Goals.Report("winsAsAttacker", 2);  // 3 are needed
    std::map<std::string, std::string> saved = game.Save();
    boost::replace_all(saved.at("KingdomData"), R"("Progress":2)", R"("Progress":5)");
    TestAchievements later(saved);
    EXPECT_EQ(later.Goals.AmountClaimable(), 1);
    EXPECT_EQ(later.Goals.ProgressOf("winsAsAttacker"), 3);
}

TEST(Achievements, ATierThatABalanceLacksIsLeftOutAndComesBackAsItWas) {
    const LogCapture log;
    const std::string id = "winsAsAttacker";
    TestAchievements before;
    before.Goals.Report(id, 15);
    before.Goals.Claim(*before.Goals.LoadNext(id));

    TestAchievements without(before.Save(), [](Config& config) {
        for (const char* key : {"winsAsAttacker_1", "winsAsAttacker_2"}) config.achievements.achievements.erase(key);
    });
    EXPECT_EQ(without.Goals.AmountAll(), before.Goals.AmountAll() - 2);
    without.SignIn();
    without.Profile.AttackerWins = 25;
    EXPECT_THAT(without.PercentagesOf(id), testing::ElementsAre(0, 0, 50));

    TestAchievements after(without.Save());
    EXPECT_EQ(after.Goals.LoadNext(id)->Level(), 2);
    EXPECT_TRUE(after.Goals.Claim(*after.Goals.LoadNext(id)));
    EXPECT_EQ(after.Goals.LoadNext(id)->Current(), 25);
}

TEST(Achievements, ThePlatformGetsEachPercentOnce) {
    TestAchievements game;
    game.Profile.AttackerWins = 1;
    game.SignIn();
    EXPECT_THAT(game.PercentagesOf("winsAsAttacker"), testing::ElementsAre(33, 6, 2));
    game.Profile.AttackerWins = 2;
    game.Social.SignOut();
    game.Profile.AttackerWins = 10;
    game.SignIn();
    game.Profile.AttackerWins = 5;
    EXPECT_THAT(game.PercentagesOf("winsAsAttacker"), testing::ElementsAre(100, 66, 20));
}
