#include <gmock/gmock.h>

#include "backend/accounts/backend_user.hpp"
#include "battle/bridge/fight_observer.hpp"
#include "clash/matchmaking/deck_creation.hpp"
#include "clash/matchmaking/enemy_towns.hpp"
#include "clash/matchmaking/fight_rewards.hpp"
#include "clash/matchmaking/match_progress.hpp"
#include "clash/matchmaking/match_reporter.hpp"
#include "clash/matchmaking/rigged_fights.hpp"
#include "clash/scene/navigation.hpp"
#include "engine/core/scenes.hpp"
#include "engine/design/register.hpp"
#include "foundation/config/config.hpp"
#include "journal.hpp"
#include "kingdom_map/map/town_spot.hpp"
#include "military/services/battle_experience.hpp"
#include "shell/views/setup.hpp"
#include "test_matches.hpp"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

const Reply serverAway{"", 503};

TEST(TheSearch, GoesOnAfterErrorsAndGivesBackOpponentsWithoutAUsableDeck) {
    TestMatches game;
    game.Server.Replies["GET /match/find"] = {serverAway, opponent("a", "no deck"), opponent("b", R"({"Deck":[]})"),
                                              opponent("c", R"({"Deck":[{"Id":"Dragon"}]})"), opponent("d")};
    game.Matches.SearchForMatch(RiggedFightType::Unset);
    game.Play(3.4);
    EXPECT_EQ(game.Sent("/match/find").size(), 1u);
    game.Play(10);

    EXPECT_THAT(game.Sent("/match/cancel"), ElementsAre(HasSubstr("=a"), HasSubstr("=b"), HasSubstr("=c")));
    const MatchData& match = *game.Matches.CurrentMatchData();
    EXPECT_EQ(match.MatchId, "d");
    EXPECT_EQ(*match.OpponentLeagueData.CurrentPlayerRank, 5);
    EXPECT_EQ(*match.OpponentLeagueData.CurrentPlayerScore, 1310);
    EXPECT_THAT(game.Sent("RunningMatches"), ElementsAre(HasSubstr(R"("MatchId":"d")")));
}

TEST(TheSearch, ThatIsCancelledTwiceInARowPublishesNothingAndGivesBothMatchesBack) {
    TestMatches game;
    game.Server.Replies["GET /match/find"] = {opponent("a"), opponent("b")};
    game.Matches.SearchForMatch(RiggedFightType::Unset);
    game.Play(2);
    game.Matches.CancelMatch();
    game.Matches.SearchForMatch(RiggedFightType::Unset);
    game.Play(1.5);
    game.Matches.CancelMatch();
    game.Play(10);

    EXPECT_FALSE(game.Matches.CurrentMatchData());
    EXPECT_THAT(game.Sent("/match/cancel"), ElementsAre(HasSubstr("=a"), HasSubstr("=b")));
}

TEST(TheSearch, FindsAnotherOpponentForTheNextFight) {
    TestMatches game;
    game.Server.Replies["GET /match/find"] = {opponent("a"), opponent("b")};
    for (const char* match : {"a", "b"}) {
        game.Search();
        EXPECT_EQ(game.Matches.CurrentMatchData()->MatchId, match);
    }
}

TEST(TheSearch, DoesNotBeginWithoutACardToPlay) {
    TestMatches game;
    game.Collection.OffenseDeck.MandatoryCards = {"", "Dragon"};
    game.Search();
    EXPECT_THAT(game.Sent("/match/find"), ElementsAre());
}

TEST(TheRunningMatch, IsWrittenOnlyIntoARecordThatWasReadAndKeepsThoseOfOtherDevices) {
    TestMatches game;
    game.Play(3);
    const std::string other = R"("tablet":{"MatchId":"theirs"})";
    const std::string own = '"' + game.Get<DeviceIdHandler>().Id() + R"(":{"MatchId":"mine"})";
    game.Server.Replies["GET /savegame"] = {serverAway, serverAway, runningMatches(other),
                                            runningMatches(other + ',' + own)};
    auto& progress = game.Get<SFL::Data::MatchProgressHandler>();
    progress.StartMatch("mine", "rival");
    progress.FinishMatch("an earlier one");
    progress.FinishMatch("mine");
    game.Play(8);

    EXPECT_THAT(game.Sent("RunningMatches"), ElementsAre(AllOf(HasSubstr("theirs"), HasSubstr("mine")),
                                                         AllOf(HasSubstr("theirs"), Not(HasSubstr("mine")))));
}

TEST(AResult, IsPaidOnceAndReportedUntilTheServerAccepts) {
    struct Case {
        bool Won, Conceded;
        float TimeShare;
        double Score;
        const char* Winner;
    };
    for (const Case& fight : {Case{true, false, 1, 21, "player"}, Case{false, false, 1, -19, "rival"},
                              Case{false, true, 0.2f, -19, "rival"}}) {
        TestMatches game;
        game.Search();
        game.Server.Replies["PUT /match/finish"].push_front(serverAway);
        game.Observer.FightTimePercentile = 0.25f;
        const auto reward = game.EndFight(fight.Won, fight.Conceded);

        constexpr int betterLeague = 2;
        EXPECT_EQ(*game.Experience,
                  game.Get<IBattleExperienceService>().CalculateExperience(fight.Won, fight.TimeShare, betterLeague));
        EXPECT_EQ(reward->Score, fight.Score);
        EXPECT_EQ(reward->RewardId.empty(), !fight.Won);
        EXPECT_EQ(reward->BonusReward.has_value(), fight.Won);
        EXPECT_THAT(game.Sent("/match/finish"), ElementsAre(HasSubstr(fight.Winner), HasSubstr(fight.Winner)));
        const MilitaryData& profile = game.Get<MilitaryData>();
        EXPECT_EQ(*profile.AttackerWins, int(fight.Won));
        EXPECT_EQ(*profile.WinsWithoutDamage, int(fight.Won));
        EXPECT_EQ(*profile.MostTimeLeftOverAfterWin, fight.Won ? game.Rules.ClashGameTime() / 4 : 0);
    }
}

TEST(AResult, ThatTheServerDidNotGetIsReportedAtTheNextStartAndAnAbandonedMatchIsLost) {
    for (const bool isDecided : {true, false}) {
        SCOPED_TRACE(isDecided);
        TestMatches game;
        game.Search();
        game.Server.Replies["PUT /match/finish"] = {serverAway};
        if (isDecided) {
            const auto reward = game.EndFight(true);
            game.Play(2);
            EXPECT_TRUE(reward->HasScore);
            EXPECT_FALSE(reward->Score);
        }

        TestMatches later({}, game.Save());
        later.Server.Replies["GET /savegame"] = {
            runningMatches('"' + later.Get<DeviceIdHandler>().Id() + R"(":{"MatchId":"m1","OpponentId":"rival"})")};
        later.Play(5);
        EXPECT_THAT(later.Sent("/match/finish"), ElementsAre(HasSubstr(isDecided ? "player" : "rival")));
        later.Play(DeedService::RetrySeconds);
        EXPECT_EQ(later.Sent("/match/finish").size(), 1u);
    }
}

TEST(AResult, IsStillPaidAndReportedWhenTheChestCannotBeRolled) {
    TestMatches game([](Config& numbers) { numbers.clashRewardConfig._chestValues = {{"chest2", 1}}; });
    game.Search();
    const auto reward = game.EndFight(true);
    EXPECT_GT(*game.Experience, 0);
    EXPECT_EQ(reward->Score, 21);
}

TEST(TheChestRoll, ReadsCumulativeBoundsAndTheStreakLowersOnlyTheFirst) {
    TestConfig config;
    config.Numbers.clashRewardConfig._chestValues = {{"chest1", 0.6}, {"chest2", 0.9}, {"chest3", 0.97}};
    config.Numbers.clashRewardConfig._chest1ValueDeteriation = 0.1f;
    const std::tuple<double, int, const char*> rolls[] = {{0.59, 0, "chest1"}, {0.6, 0, "chest2"},  {0.95, 0, "chest3"},
                                                          {0.99, 0, "chest3"}, {0.39, 2, "chest1"}, {0.41, 2, "chest2"},
                                                          {0.89, 2, "chest2"}, {0, 7, "chest2"}};
    for (const auto& [roll, streak, chest] : rolls) EXPECT_EQ(ChestForRoll(roll, streak, config), chest) << roll;
}

TEST(AScriptedFight, NeedsNoServerHasNoScoreAndLeavesNothingToTheNextSearch) {
    TestMatches game([](Config& numbers) {
        numbers.riggedFightsConfig.RiggedFights[RiggedFightType::TutorialFightBasics] = {
            .UnitLevelDefender = {{"Tank", 3}}, .DefenderUnits = {"Tank", "Flak"}, .AttackerStartMana = -1};
    });
    game.Matches.SearchForMatch(RiggedFightType::TutorialFightBasics);
    const auto& defense = game.Matches.CurrentMatchData()->OpponentDefenderDeck.Deck;
    EXPECT_THAT((std::vector{defense.at(0).Level, defense.at(1).Level}), ElementsAre(3, 0));
    EXPECT_EQ(game.Parameters.AttackerStartMana, game.Rules.ClashStartMana());
    EXPECT_TRUE(*game.Get<RiggedAISettings>().IsAIRigged);

    game.Observer.InvokeOnFightWon();
    EXPECT_FALSE(game.EndFight(true)->HasScore);
    EXPECT_THAT(game.Sent("/match/"), ElementsAre());
    EXPECT_EQ(*game.Get<MilitaryData>().AttackerWins, 0);

    game.Search();
    EXPECT_TRUE(game.Matches.CurrentMatchData()->MatchmakingFight);
    EXPECT_EQ(*game.Parameters.CastleDamageModifier, 1);
    EXPECT_FALSE(*game.Get<RiggedAISettings>().IsAIRigged);
}

struct NoNavigation : IClashNavigationHandler {
    void NavigateToDeckCreation() override {}
    void NavigateToFight() override {}
    void NavigateBack() override {}
};

TEST(AScriptedFight, HasCardsOfLevelsThatNoOtherPlayerCanHave) {
    using enum RiggedFightType;
    TestMatches game([](Config& numbers) {
        numbers.riggedFightsConfig.RiggedFights[KrakenTown] = {.UnitLevelDefender = {{"Tank", 30}, {"Flak", -30}},
                                                               .DefenderUnits = {"Tank", "Flak"}};
    });
    game.Server.Replies["GET /match/find"] = {
        opponent("m1", R"({"Deck":[{"Id":"Tank","Level":30},{"Id":"Flak","Level":-30}]})")};
    NoNavigation navigation;
    game.Base.Context().Instance<IClashNavigationHandler>(navigation);
    game.Design.Add(R"({ "name": "Decks", "InitializeClash": {} })", "decks.json");
    const LogCapture log;
    for (const auto& [kind, highest] : {std::pair(KrakenTown, 30), {Unset, 9}}) {
        game.Matches.SearchForMatch(kind);
        game.Play(8);
        game.World.Make("Decks", game.Base);
        game.Play(0.1);
        const Cards& deck = game.Get<DefenderDataHandler>().Data.DefendingDeck;
        EXPECT_EQ(deck.at(0)->UnitCreationData.Level, highest);
        EXPECT_EQ(deck.at(1)->UnitCreationData.Level, 0);
    }
    EXPECT_THAT(log.Text(), HasSubstr("The level 30 of Tank is out of range."));
}

TEST(AScriptedFight, ConquersItsTownOnlyWhenWon) {
    using enum RiggedFightType;
    struct Case {
        RiggedFightType Kind;
        void (GlobalFightObserver::*End)() const;  // null: the player concedes
        bool IsConquered;
    };
    const Case cases[] = {{KrakenTown, &GlobalFightObserver::InvokeOnFightWon, true},
                          {KrakenTown, &GlobalFightObserver::InvokeOnFightLost, false},
                          {KrakenTown, nullptr, false},
                          {DragonTown, &GlobalFightObserver::InvokeOnFightWon, false}};
    for (const Case& fight : cases) {
        TestMatches game;
        game.Parameters.RiggedFightType = fight.Kind;
        if (fight.End) (game.Observer.*fight.End)();
        EXPECT_EQ(*game.Town("TropicalSettingTown2").EnemyDefeated, fight.IsConquered);
    }
}

TEST(AnEnemy, ReturnsToItsTownUntilAConditionHolds) {
    TestMatches game;
    game.Design.Add(R"([
        { "name": "Always", "ConditionSet": {} },
        { "name": "Never", "OrConditionSet": {} },
        { "name": "Reactivator", "ReactivateEnemyTownUnlessCondition": { "_entries": [
            { "TownID": "Nowhere", "ReactivateUntilCondition": "Never" },
            { "TownID": "GrasSettingTown5", "ReactivateUntilCondition": "Never" },
            { "TownID": "TropicalSettingTown2", "ReactivateUntilCondition": "Always" } ] } } ])",
                    "reactivator.json");
    game.Town("GrasSettingTown5").EnemyDefeated = true;
    game.Town("TropicalSettingTown2").EnemyDefeated = true;
    game.World.Make("Reactivator", game.Base);
    EXPECT_FALSE(*game.Town("GrasSettingTown5").EnemyDefeated);
    EXPECT_TRUE(*game.Town("TropicalSettingTown2").EnemyDefeated);
}

TEST(TheAttackDeck, GivesEachCardTheBonusOfItsPositionWhereGapsCount) {
    TestMatches game;
    game.Collection.UnitSlotsData.UnitSlotDatas.at(2).Level() = 3;
    game.Rules.Numbers.unitLevelDataConfig._unitLevelData.erase("Flak");
    const Cards cards = game.Get<SFL::DeckCreationService>().CreateUnitTemplateList(
        MilitaryDeckData::Row{"Tank", "", "Tank", "Dragon", "Flak"});
    const auto healthAt = [&](int level) { return game.Rules.GetUnitCreationData("Tank", level).MaxHitpoints; };
    ASSERT_EQ(cards.size(), 2u);
    EXPECT_EQ(cards[0]->UnitCreationData.MaxHitpoints, healthAt(game.Military.GetSlotLevelBonus(0)));
    EXPECT_EQ(cards[1]->UnitCreationData.MaxHitpoints, healthAt(game.Military.GetSlotLevelBonus(2)));
    EXPECT_GT(cards[1]->UnitCreationData.MaxHitpoints, healthAt(game.Military.GetSlotLevelBonus(1)));
}

// Test scenes without the kingdom use another scene between the search and the fight.
TEST(AScriptedFight, IsMadeInATestSceneThatLoadsItsDeckCreationByPath) {
    TestMatches game;
    game.Design.Add(R"([
        { "name": "TestEnemies", "RiggedFightTemplates": { "Template": [ { "Type": "KrakenTown", "EnemyTemplate": { "Level": 7 } } ] } },
        { "name": "DeckCreationNew", "within": "TestScene" },
        { "name": "TestScene", "RiggedFightCreationInstaller": { "_templates": "TestEnemies" }, "DeckCreationSceneLoader": {} } ])",
                    "test_scene.json");
    const engine::Node& scene = game.World.Make("TestScene", game.Base);
    const auto& fights = scene.Context().Get<SFL::RiggedFightService>();
    EXPECT_NE(&fights, &game.Get<SFL::RiggedFightService>());
    EXPECT_EQ(fights.GetEnemyTemplateOfFightType(RiggedFightType::KrakenTown).Level, 7);
    game.Play(1);
    EXPECT_TRUE(game.Get<engine::Scenes>().IsLoaded("DeckCreationNew"));
}

}
