#include "seeds.hpp"

#include <algorithm>

#include "engine/records/files.hpp"
#include "engine/records/record_members.hpp"

namespace server {

namespace fs = std::filesystem;

template <class T> static T read(const fs::path& file) {
    try {
        return engine::FromJson<T>(engine::ReadFile(file));
    } catch (const engine::JsonError& error) {
        throw std::runtime_error(file.string() + ": " + error.what());
    }
}

engine::Json ReadJson(const fs::path& file) { return read<engine::Json>(file); }

static void require(bool isSo, const std::string& need) {
    if (!isSo) throw std::runtime_error("the server's design data need " + need);
}

Seeds::Seeds(const fs::path& designFolder, const fs::path& settingsFile)
    : Leagues(read<LeagueRules>(designFolder / "server/leagues.json")),
      Life(read<LifeSeed>(designFolder / "server/rivals.json")),
      Season(read<SeasonSeed>(designFolder / "server/season.json")),
      Publisher(read<PublisherSeed>(designFolder / "server/publisher.json")),
      Keys(fs::exists(settingsFile) ? read<SharedKeys>(settingsFile) : SharedKeys()) {
    require(!Leagues.Leagues.empty() && Leagues.Leagues.back().FromScore == 0, "a last league with FromScore 0");
    require(Leagues.NearestOpponents > 0, "NearestOpponents");
    for (const LeagueSeed& league : Leagues.Leagues) {
        require(league.Rivals > 1 && !league.Decks.empty(), "Rivals and Decks in every league");
        for (const auto& range : {league.Scores, league.KingdomLevels, league.CardLevels})
            require(range.size() == 2, "Scores, KingdomLevels and CardLevels as [lowest, highest]");
    }
    require(!Life.Donations.empty() && !Life.PublicMessages.empty() && !Life.PrivateMessages.empty() &&
                !Life.Portraits.empty(),
            "Donations, PublicMessages, PrivateMessages and Portraits");
    for (const auto& [group, _] : Life.Names.First)
        require(Life.Portraits.contains(group) && !Life.Portraits.at(group).empty(), "Portraits for " + group);
    require(!Season.Zeal.empty(), "the Zeal of at least one season");
    require(Life.HoursBetweenAttacks >= 1 && Season.Days > 0, "HoursBetweenAttacks and the Days of a season");
}

}
