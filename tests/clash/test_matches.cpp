#include "test_matches.hpp"

#include "clash/matchmaking/deck_creation.hpp"
#include "clash/matchmaking/fight_rewards.hpp"
#include "clash/matchmaking/setup.hpp"
#include "engine/design/design.hpp"
#include "engine/records/json.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/async_processor.hpp"
#include "kingdom_map/map/town_spot.hpp"
#include "profile/alias.hpp"
#include "profile/setup.hpp"
#include "shell/texts/setup.hpp"
#include "toolkit/pictures/setup.hpp"

Reply opponent(const std::string& matchId, const std::string& deck) {
    return {R"({"success":true,"matchID":")" + matchId +
            R"(","opponent":{"userID":"rival","userName":"Ann","score":1310.7,"league":2,"rank":4,"gameData":)" +
            engine::ToJson(deck) + "}}"};
}

Reply runningMatches(const std::string& entries) {
    return {R"({"success":true,"id":"player","key":"MatchProgress","saveGame":{"RunningMatches":{)" + entries + "}}}"};
}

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

TestMatches::TestMatches(const std::function<void(Config&)>& numbers, const std::map<std::string, std::string>& saved,
                         Balance from)
    : TestMilitary({.More = bind, .Numbers = numbers, .Saved = saved, .From = from}) {
    Server.Replies["GET /savegame"] = {runningMatches("")};
    Server.Replies["GET /match/find"] = {opponent("m1")};
    Server.Replies["DELETE /match/cancel"] = {{}};
    Server.Replies["PUT /match/finish"] = {{R"({"success":true,"match":{"scoreWinner":21,"scoreLoser":-19}})"}};
    Get<PlayerAliasViewModel>().InitDefault();
}

void TestMatches::Search(double seconds) {
    Matches.SearchForMatch(RiggedFightType::Unset);
    Play(seconds);
}

std::shared_ptr<FightReward> TestMatches::EndFight(bool won, bool conceded) {
    const auto reward = std::make_shared<FightReward>();
    Get<AsyncProcessor>().Start(Get<IFightRewardService>().CreateRewards(won, conceded, reward));
    Play(5);
    return reward;
}

std::vector<std::string> TestMatches::Sent(const std::string& part) const {
    std::vector<std::string> found;
    for (const engine::HttpRequest& request : Server.Sent)
        if (const std::string text = request.Address + request.Body.value_or(""); text.find(part) != text.npos)
            found.push_back(text);
    return found;
}
