#pragma once
#include "battle/bridge/fight_observer.hpp"
#include "clash/matchmaking/deck_creation.hpp"
#include "clash/matchmaking/fight_rewards.hpp"
#include "clash/matchmaking/match_data.hpp"
#include "clash/matchmaking/setup.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/async_processor.hpp"
#include "foundation/config/config.hpp"
#include "kingdom_map/map/town_spot.hpp"
#include "military/test_military.hpp"
#include "profile/alias.hpp"
#include "profile/setup.hpp"
#include "shell/texts/setup.hpp"
#include "toolkit/pictures/setup.hpp"

using namespace SFL::Clashes;
using namespace SFL::Clashes::Matchmaking;
using namespace SFL::Communication;
using Reply = ScriptedHttp::Reply;

inline Reply opponent(const std::string& matchId, const std::string& deck = R"({"Deck":[{"Id":"Tank","Level":2}]})") {
    return {R"({"success":true,"matchID":")" + matchId +
            R"(","opponent":{"userID":"rival","userName":"Ann","score":1310.7,"league":2,"rank":4,"gameData":)" +
            engine::ToJson(deck) + "}}"};
}

inline Reply runningMatches(const std::string& entries) {
    return {R"({"success":true,"id":"player","key":"MatchProgress","saveGame":{"RunningMatches":{)" + entries + "}}}"};
}

// A player with a name. The server accepts reports, and has no unfinished match of this player.
class TestMatches : public TestMilitary {
public:
    explicit TestMatches(const std::function<void(Config&)>& numbers = {},
                         const std::map<std::string, std::string>& saved = {}, Balance from = Balance::Frozen)
        : TestMilitary({.More = bind, .Numbers = numbers, .Saved = saved, .From = from}) {
        Server.Replies["GET /savegame"] = {runningMatches("")};
        Server.Replies["GET /match/find"] = {opponent("m1")};
        Server.Replies["DELETE /match/cancel"] = {{}};
        Server.Replies["PUT /match/finish"] = {{R"({"success":true,"match":{"scoreWinner":21,"scoreLoser":-19}})"}};
        Get<PlayerAliasViewModel>().InitDefault();
    }

    IMatchHandler& Matches = Get<IMatchHandler>();
    GlobalFightParameters& Parameters = Get<GlobalFightParameters>();
    GlobalFightObserver& Observer = Get<GlobalFightObserver>();

    void Search(double seconds = 8) {
        Matches.SearchForMatch(RiggedFightType::Unset);
        Play(seconds);
    }
    std::shared_ptr<FightReward> EndFight(bool won, bool conceded = false) {
        const auto reward = std::make_shared<FightReward>();
        Get<AsyncProcessor>().Start(Get<IFightRewardService>().CreateRewards(won, conceded, reward));
        Play(5);
        return reward;
    }
    // Returns the address and the body of each request in which either of them contains `part`.
    std::vector<std::string> Sent(const std::string& part) const {
        std::vector<std::string> found;
        for (const engine::HttpRequest& request : Server.Sent)
            if (const std::string text = request.Address + request.Body.value_or(""); text.find(part) != text.npos)
                found.push_back(text);
        return found;
    }

private:
    static void bind(engine::Container& context) {
        shell::texts::Bind(context, "design/texts");
        toolkit::pictures::Bind(context);
        context.Single<SFL::DeckCreationService>();
        profile::Bind(context);
        engine::Design& design = context.Get<engine::Design>();
        clash::matchmaking::Register(design);
        design.Add(engine::ReadFile("design/templates/clash/enemies.json"), "enemies.json");
        context.Single<FallenLords>();
        clash::matchmaking::Bind(context);
    }
};
