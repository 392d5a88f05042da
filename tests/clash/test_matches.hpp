#pragma once
#include "battle/bridge/fight_observer.hpp"
#include "battle/bridge/fight_parameters.hpp"
#include "clash/matchmaking/match_data.hpp"
#include "clash/scene/fight_reward.hpp"
#include "military/test_military.hpp"

using namespace SFL::Clashes;
using namespace SFL::Clashes::Matchmaking;
using namespace SFL::Communication;
using Reply = ScriptedHttp::Reply;

Reply opponent(const std::string& matchId, const std::string& deck = R"({"Deck":[{"Id":"Tank","Level":2}]})");
Reply runningMatches(const std::string& entries);

// A player with a name. The server accepts reports, and has no unfinished match of this player.
class TestMatches : public TestMilitary {
public:
    explicit TestMatches(const std::function<void(Config&)>& numbers = {},
                         const std::map<std::string, std::string>& saved = {}, Balance from = Balance::Frozen);

    IMatchHandler& Matches = Get<IMatchHandler>();
    GlobalFightParameters& Parameters = Get<GlobalFightParameters>();
    GlobalFightObserver& Observer = Get<GlobalFightObserver>();

    void Search(double seconds = 8);
    std::shared_ptr<FightReward> EndFight(bool won, bool conceded = false);
    // Returns the address and the body of each request in which either of them contains `part`.
    std::vector<std::string> Sent(const std::string& part) const;
};
