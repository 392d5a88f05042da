// Plays many fights between scripted attackers and the castle, for tuning design/config/balance.toml and
// design/server/leagues.json. Attacker A plays on a random lane, B where it is most behind. From the project's folder:
//     scripts/prepare release battle_balance && build/release/battle_balance [SEEDS [lessons towns leagues cards
//     rares]]
#include <cmath>
#include <cstdio>
#include <set>

#include "battle/duel.hpp"

namespace {

using Ids = std::vector<std::string>;
using Preparation = std::function<void(Arena&, int seed)>;

struct Results {
    float WinPercent = 0;
    std::vector<float> Seconds;  // length of each fight, ascending

    float Median() const { return Seconds[Seconds.size() / 2]; }
    float PercentWithin(float limit) const {
        return 100.f * float(std::ranges::upper_bound(Seconds, limit) - Seconds.begin()) / float(Seconds.size());
    }
};
using Row = std::array<Results, 2>;  // for attacker A and attacker B

struct LeagueRivals {
    std::vector<Ids> Decks;
    int MinLevel;
    int MaxLevel;
};

std::vector<LeagueRivals> readLeagues() {
    std::vector<LeagueRivals> leagues;
    const engine::Json file = engine::Json::Parse(ReadText("design/server/leagues.json"));
    for (const auto& [number, league] : file.Find("Leagues")->Parts) {
        const auto& levels = league.Find("CardLevels")->Parts;
        leagues.push_back({{}, std::stoi(levels.at(0).second.Text), std::stoi(levels.at(1).second.Text)});
        for (const auto& [index, deck] : league.Find("Decks")->Parts) {
            Ids& ids = leagues.back().Decks.emplace_back();
            for (const auto& [place, id] : deck.Parts) ids.push_back(id.Text);
        }
    }
    return leagues;
}

// Plays the fights, and prints their results as a table.
class BalanceTable {
public:
    explicit BalanceTable(int seeds) : _seeds(seeds) {
        std::printf("%-46s %11s %13s %13s %13s\n", "A / B", "won %", "median s", "longest s", "% in 300 s");
    }

    void Lessons() {
        for (const RiggedFightType kind :
             {RiggedFightType::TutorialFightBasics, RiggedFightType::TutorialFightAdvanced})
            print(engine::NameOf(kind), play(scripted(kind, 0)));
    }

    void Towns() {
        const std::pair<RiggedFightType, int> fights[] = {{RiggedFightType::DragonTown, 0},
                                                          {RiggedFightType::DragonTown, 2},
                                                          {RiggedFightType::DragonTown, 3},
                                                          {RiggedFightType::KrakenTown, 3},
                                                          {RiggedFightType::KrakenTown, 5}};
        for (const auto& [kind, level] : fights)
            print(engine::NameOf(kind) + ", level " + std::to_string(level), play(scripted(kind, level)));
    }

    void Leagues() {
        const int lowest = int(_leagues.size()) - 1;
        const auto show = [&](int league, int level) {
            print("league " + std::to_string(league) + ", level " + std::to_string(level),
                  play(againstLeague(_leagues[league], level)));
        };
        for (int league = lowest; league >= 0; --league) show(league, 2 * (lowest - league));
        for (int league = lowest - 1; league >= 0; --league) show(league, 0);
    }

    void BoughtCards() {
        const Preparation even = match(_startDeck, _startDeck);
        print("start deck against itself", play(even));
        const Results idle = play(even, Tactic::DoNothing);
        print("the same, doing nothing", {idle, idle});
        for (const UnitData& kind : _data.Units.Units)
            if (qualityOf(kind) != UnitQualities::Common)
                print("with two " + kind.Id, play(match(startDeckWith(kind.Id), _startDeck)));
    }

    // Prints, for each rare card, the first rival's deck against which the card clearly helps both attackers.
    void RareCards() {
        constexpr float clearLead = 5;
        std::vector<const UnitData*> rares;
        for (const UnitData& kind : _data.Units.Units)
            if (qualityOf(kind) == UnitQualities::Rare) rares.push_back(&kind);
        for (std::size_t league = 0; league < _leagues.size(); ++league)
            for (std::size_t deck = 0; deck < _leagues[league].Decks.size() && !rares.empty(); ++deck) {
                const Ids& rival = _leagues[league].Decks[deck];
                const Row unchanged = play(match(_startDeck, rival));
                std::erase_if(rares, [&](const UnitData* rare) {
                    const Row changed = play(match(startDeckWith(rare->Id), rival));
                    for (int attacker : {0, 1})
                        if (changed[attacker].WinPercent < unchanged[attacker].WinPercent + clearLead) return false;
                    print("start deck against deck " + std::to_string(deck) + " of league " + std::to_string(league),
                          unchanged);
                    print("  with two " + rare->Id, changed);
                    return true;
                });
            }
        for (const UnitData* rare : rares) std::printf("%s helps against no rival's deck\n", rare->Id.c_str());
    }

private:
    UnitQualities qualityOf(const UnitData& kind) const { return _data.Config.GetUnitLevelData(kind.Id)._quality; }

    Ids startDeckWith(const std::string& bought) const {
        Ids deck = _startDeck;
        for (int changed = 0; changed < 2; ++changed)
            if (const auto axe = std::ranges::find(deck, "SteamAxe"); axe != deck.end()) *axe = bought;
        return deck;
    }

    Preparation scripted(RiggedFightType kind, int level) const {
        return [=, this](Arena& arena, int) { PrepareScriptedFight(arena, _data, kind, level); };
    }

    Preparation match(const Ids& attack, const Ids& defence) const {
        return [=, this](Arena& arena, int) { PrepareMatch(arena, _data.DeckOf(attack), _data.DeckOf(defence)); };
    }

    // Prepares fights against the rivals of a league as the server creates them: level by level from the weakest to the
    // strongest. The first cards of a deck reach each level before the last ones do.
    Preparation againstLeague(const LeagueRivals& league, int level) const {
        return [&league, level, this](Arena& arena, int seed) {
            const Ids& ids = league.Decks[seed % league.Decks.size()];
            const double rivalLevel = std::lerp(league.MinLevel, league.MaxLevel, seed / std::max(_seeds - 1., 1.));
            Cards defence;
            for (const std::string& id : ids) {
                const double lead = 1 - double(defence.size() + 1) / double(ids.size());
                defence.push_back(_data.CardOf(id, int(rivalLevel + lead)));
            }
            PrepareMatch(arena, _data.StartDeck(level), defence);
        };
    }

    Results play(const Preparation& prepare, Tactic tactic) const {
        Results results;
        for (int seed = 0; seed < _seeds; ++seed) {
            Arena arena(_data.Config);
            prepare(arena, seed);
            const Outcome outcome = PlayFight(arena, tactic, seed);
            if (outcome.IsWon) results.WinPercent += 100.f / float(_seeds);
            results.Seconds.push_back(outcome.Seconds);
        }
        std::ranges::sort(results.Seconds);
        return results;
    }

    Row play(const Preparation& prepare) const {
        return {play(prepare, Tactic::RandomLane), play(prepare, Tactic::WeakestLane)};
    }

    static void print(const std::string& name, const Row& row) {
        const auto& [a, b] = row;
        std::printf("%-46s %5.0f / %3.0f %7.0f / %3.0f %7.0f / %3.0f %5.1f / %5.1f\n", name.c_str(), a.WinPercent,
                    b.WinPercent, a.Median(), b.Median(), a.Seconds.back(), b.Seconds.back(), a.PercentWithin(300),
                    b.PercentWithin(300));
        std::fflush(stdout);
    }

    int _seeds;
    BattleData _data{Balance::Shipped};
    Ids _startDeck = _data.Config.Numbers.unitCollectionDataConfig._attackerStartDeck;
    std::vector<LeagueRivals> _leagues = readLeagues();
};

}

int main(int count, char** arguments) {
    BalanceTable table(count > 1 ? std::max(std::atoi(arguments[1]), 1) : 200);
    const std::set<std::string> wanted(arguments + std::min(count, 2), arguments + count);
    const std::pair<const char*, void (BalanceTable::*)()> sections[] = {{"lessons", &BalanceTable::Lessons},
                                                                         {"towns", &BalanceTable::Towns},
                                                                         {"leagues", &BalanceTable::Leagues},
                                                                         {"cards", &BalanceTable::BoughtCards},
                                                                         {"rares", &BalanceTable::RareCards}};
    for (const auto& [name, print] : sections)
        if (wanted.empty() || wanted.contains(name)) (table.*print)();
}
