/*
 * Loads the design files and the deployment's settings into the records that a new server begins
 * with, and throws when they do not fit together. The Seeds constructor reads the files in its
 * member initialisers and checks the results in its body, so a finished Seeds has passed these
 * checks. The settings file may be absent, which leaves the shared keys empty, but the design
 * files are read unconditionally.
 */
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

static void require(bool isSo, const std::string& file, const std::string& need) {
    if (!isSo) throw std::runtime_error("design/server/" + file + " needs " + need);
}

Seeds::Seeds(const fs::path& designFolder, const fs::path& settingsFile)
    : Leagues(read<LeagueRules>(designFolder / "server/leagues.json")),
      Life(read<LifeSeed>(designFolder / "server/rivals.json")),
      Season(read<SeasonSeed>(designFolder / "server/season.json")),
      Publisher(read<PublisherSeed>(designFolder / "server/publisher.json")),
      Keys(fs::exists(settingsFile) ? read<SharedKeys>(settingsFile) : SharedKeys()) {
    const char* const leagues = "leagues.json";
    // The emptiness test must come first, as back() needs an element. Leagues run from the highest
    // down, so a last one that begins at 0 catches the lowest scores.
    require(!Leagues.Leagues.empty() && Leagues.Leagues.back().FromScore == 0, leagues,
            "a last league with FromScore 0");
    require(Leagues.NearestOpponents > 0, leagues, "NearestOpponents");
    for (const LeagueSeed& league : Leagues.Leagues) {
        require(league.Rivals > 1 && !league.Decks.empty(), leagues, "Rivals and Decks in every league");
        for (const auto& range : {league.Scores, league.KingdomLevels, league.CardLevels})
            require(range.size() == 2, leagues, "Scores, KingdomLevels and CardLevels as [lowest, highest]");
    }
    const char* const rivals = "rivals.json";
    require(!Life.Donations.empty() && !Life.PublicMessages.empty() && !Life.PrivateMessages.empty() &&
                !Life.Portraits.empty(),
            rivals, "Donations, PublicMessages, PrivateMessages and Portraits");
    std::size_t people = Life.Characters.size();
    for (const auto& [group, names] : Life.Names.First) {
        require(Life.Portraits.contains(group) && !Life.Portraits.at(group).empty(), rivals, "Portraits for " + group);
        // Each first name goes with each surname: 5 characters, 10 first names and 20 surnames
        // make 205 people.
        people += names.size() * Life.Names.Last.size();
    }
    require(people >= CountRivals(), rivals, "more Names, as leagues.json has more Rivals");
    require(Life.HoursBetweenAttacks >= 1, rivals, "HoursBetweenAttacks");
    require(!Season.Zeal.empty() && Season.Days > 0, "season.json", "its Days and a Zeal");
}

// The constructor calls this after it has checked that each Rivals is above 1, so no negative
// number enters the unsigned sum.
std::size_t Seeds::CountRivals() const {
    std::size_t count = 0;
    for (const LeagueSeed& league : Leagues.Leagues) count += league.Rivals;
    return count;
}

}
