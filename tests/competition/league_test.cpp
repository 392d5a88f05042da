#include <gmock/gmock.h>

#include "backend/endpoints/match_backend.hpp"
#include "competition/league/daily_league_bonus.hpp"
#include "competition/league/defence_reports.hpp"
#include "competition/league/league_change_popup.hpp"
#include "competition/league/rank_changes.hpp"
#include "competition/league/setup.hpp"
#include "competition/setup.hpp"
#include "engine/design/register.hpp"
#include "military/services/battle_experience.hpp"
#include "military/test_military.hpp"
#include "profile/alias.hpp"
#include "profile/setup.hpp"
#include "shell/texts/localizer.hpp"
#include "shell/texts/setup.hpp"
#include "shell/views/setup.hpp"
#include "toolkit/pictures/player_picture.hpp"
#include "toolkit/pictures/setup.hpp"
#include "toolkit/toolkit_fixture.hpp"

using namespace SFL::DailyLeagueBonus;
using namespace SFL::League;

namespace {

constexpr double day = 24 * 3600;

class TestLeagues : public TestMilitary {
public:
    explicit TestLeagues(const std::map<std::string, std::string>& saved = {})
        : TestMilitary({.More = bind, .Saved = saved}) {
        Settle();
    }

    DailyLeagueBonusService& Bonus = Get<DailyLeagueBonusService>();
    OfflineFightsChecker& Reports = Get<OfflineFightsChecker>();
    MilitaryData& Profile = Get<MilitaryData>();

    void Stand(int league, int place) {
        MilitaryRank entry;
        entry.league = league;
        entry.rank = place - 1;
        Profile.LeagueData.Apply(entry);
        Pass(0);
    }
    void ChooseName() { Get<PlayerAliasViewModel>().InitDefault(); }
    bool IsBonusDue() const { return Bonus.CanRecieveBonus(); }

    void AskForReport(const ScriptedHttp::Reply& reply) {
        Server.Replies["GET /match/results"] = {reply};
        Pass(OfflineFightsChecker::SecondsToWaitAfterLastCheck);
    }
    void FetchReport(const ScriptedHttp::Reply& reply) {
        AskForReport(reply);
        Settle();
    }
    bool HasReport() { return Get<DefenseReportStatus>().UnseenOfflineFights; }

private:
    static void bind(engine::Container& context) {
        shell::texts::Bind(context, "design/texts");
        toolkit::pictures::Bind(context);
        profile::Bind(context);
        competition::league::Bind(context);
    }
};

// The player is attacked three times, and wins two of these fights. In the fourth match the player is the attacker, and
// the fifth one has no result.
const ScriptedHttp::Reply aNightOfFights{R"({"success":true,"matches":[
    {"opponent":{"userID":"player"},"winner":{"userID":"player"},"scoreWinner":5,"scoreLoser":-20},
    {"opponent":{"userID":"player"},"winner":{"userID":"rival"},"scoreWinner":21,"scoreLoser":-14},
    {"opponent":{"userID":"player"},"winner":{"userID":"player"},"scoreWinner":6,"scoreLoser":-19},
    {"opponent":{"userID":"rival"},"winner":{"userID":"player"},"scoreWinner":20,"scoreLoser":-6},
    {"opponent":{"userID":"player"},"winner":null,"scoreWinner":20,"scoreLoser":-6}]})"};

}

TEST(RankChanges, AddUpUntilTheyAreShownAndEndWithTheLeague) {
    TestLeagues game;
    RankChangeTracker& changes = game.Get<RankChangeTracker>();
    game.Stand(3, 40);
    EXPECT_EQ(changes.TakePlacesGained(), 0) << "a first place";
    game.Stand(3, 30);
    game.Stand(3, 33);
    EXPECT_EQ(changes.TakePlacesGained(), 7);
    game.Stand(3, 2);
    game.Stand(2, 55);
    EXPECT_EQ(changes.TakePlacesGained(), 0) << "a new league";
    game.Stand(1, 55);
    game.Stand(1, 58);
    EXPECT_EQ(changes.TakePlacesGained(), -3) << "after a new league with the same place";
}

class TheFanfareOfANewLeague : public ToolkitTest {};

TEST_F(TheFanfareOfANewLeague, LetsTheMusicStepBackAndCanStartItAgain) {
    ISoundService& sounds = _context.Get<ISoundService>();
    sounds.PlayMusic();
    _design.Register<SFL::Sound::LeagueUpSoundControl>();
    Show(R"({ "name": "Fanfare", "LeagueUpSoundControl": { "_musicDelay": 1 } })");
    Pass(30);
    EXPECT_EQ(_speaker.MusicVolume, 0);

    sounds.StopMusic();
    Get<SFL::Sound::LeagueUpSoundControl>("Fanfare").ResumeMusicAfterDelay();
    Pass(50);
    EXPECT_EQ(_speaker.Piece, "");
    Pass(20);
    EXPECT_EQ(_speaker.Piece, "town");
    Pass(30);
    EXPECT_EQ(_speaker.MusicVolume, 1);
}

TEST(TheDailyLeagueBonus, IsDueAfterItsIntervalForARankedPlayerWithAName) {
    TestLeagues game;
    game.Stand(2, 41);
    game.ChooseName();
    game.Pass(day);
    EXPECT_FALSE(game.IsBonusDue());
    game.Pass(1);
    EXPECT_TRUE(game.IsBonusDue());
    EXPECT_TRUE(TestLeagues(game.Save()).IsBonusDue());

    TestLeagues late;
    late.Stand(2, 41);
    late.Pass(3 * day);
    EXPECT_FALSE(late.IsBonusDue()) << "without a name";
    late.Profile.LeagueData.Apply(std::nullopt);
    late.ChooseName();
    late.Pass(1);
    EXPECT_FALSE(late.IsBonusDue()) << "without a place";
    late.Stand(2, 41);
    EXPECT_TRUE(late.IsBonusDue());
}

TEST(TheDailyLeagueBonus, IsPaidOnceAndDoesNotPileUp) {
    TestLeagues game;
    game.Stand(2, 41);
    game.ChooseName();
    game.Pass(3 * day);
    const DailyLeagueBonusRewards lines = game.Bonus.CreateRewards();
    EXPECT_EQ(lines.size(), 2u) << "no line for 0 keys";
    game.Bonus.ClaimRewards(lines);
    game.Pass(day - 1);
    game.Bonus.ClaimRewards(lines);
    EXPECT_EQ(*game.Diamonds, 15);
    EXPECT_EQ(*game.Experience, 1440);
    EXPECT_TRUE(game.Bonus.RewardsOf(4).empty());
}

TEST(ADefenceReport, CountsTheDecidedDefencesAndIsCreditedOnce) {
    TestLeagues game;
    game.FetchReport(aNightOfFights);
    ASSERT_TRUE(game.HasReport());
    const OfflineFightsWithinTime report = *game.Reports.Unseen();
    EXPECT_EQ(report.FightsWon, 2);
    EXPECT_EQ(report.FightsLost, 1);
    EXPECT_EQ(report.EarnedLeaguePoints, -3);

    // Another report with the same fights is requested before the first one is credited.
    game.AskForReport(aNightOfFights);
    game.Reports.Apply(report);
    game.Reports.Apply(report);
    game.Settle();
    EXPECT_FALSE(game.HasReport());
    const IBattleExperienceService& fights = game.Get<IBattleExperienceService>();
    EXPECT_EQ(*game.Experience, 2 * fights.CalculateExperience(true, 1, 3) + fights.CalculateExperience(false, 1, 3));
    EXPECT_EQ(*game.Profile.DefenderWins, 2);
    EXPECT_EQ(*game.Profile.LastTimeOfflineFightsChecked, engine::DateTime(2030, 5, 1, 12, 1).ToUtc())
        << "the report's end";
}

TEST(ADefenceReport, OutlastsFailedChecks) {
    TestLeagues game;
    const ScriptedHttp::Reply failures[] = {{"", 0}, {"", 500}, {R"({"success":false})"}, {""}};
    for (const auto& failure : failures) {
        game.FetchReport(aNightOfFights);
        game.FetchReport(failure);
        EXPECT_TRUE(game.HasReport()) << failure.Status << failure.Body;
    }
    game.FetchReport({R"({"success":true})"});
    EXPECT_FALSE(game.HasReport());
}
