// Plays many fights between scripted players and the castle, for tuning design/config/balance.toml and
// design/server/leagues.json. From the project's folder:
//     scripts/prepare release battle_balance && build/release/battle_balance [SEEDS [lessons rivals lords leagues
//     cards rares]]
#include <array>
#include <cstdio>
#include <functional>
#include <set>

#include "clash/real_fights.hpp"
#include "engine/core/verbose.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/unit_sections.hpp"

namespace {

using Ids = std::vector<std::string>;
using Fight = std::function<FightOutcome(Tactic, int seed)>;

struct Results {
    void Add(const FightOutcome& outcome) {
        Wins += outcome.IsWon;
        Seconds.insert(outcome.Seconds);
        constexpr float longWait = 10;
        LongWaits += outcome.SecondsWithoutCards > longWait;
    }
    float PercentOf(int fights) const { return 100.f * float(fights) / float(Seconds.size()); }
    float WinPercent() const { return PercentOf(Wins); }

    int Wins = 0;
    int LongWaits = 0;  // fights in which the player's hand was empty for more than 10 seconds
    std::multiset<float> Seconds;
};
using Row = std::array<Results, 2>;  // for the simple and the patient player
constexpr Tactic Tactics[] = {Tactic::Simple, Tactic::Patient};

// Plays the fights, and prints their results as a table.
class BalanceTable {
public:
    explicit BalanceTable(int seeds) : _seeds(seeds) {
        std::printf("%-40s %11s %11s %11s %17s\n", "simple / patient player", "won %", "median s", "longest s",
                    "% without cards");
    }

    void Lessons() {
        _fights.SetCardLevels(0);
        for (const RiggedFightType kind :
             {RiggedFightType::TutorialFightBasics, RiggedFightType::TutorialFightAdvanced})
            print(engine::NameOf(kind), play(scripted(kind)));
    }

    void FirstRivals() {
        std::array<Row, RealFights::FirstRivals> rows;
        const auto [all, spread] = playFirstRivals(0, &rows);
        for (std::size_t number = 0; number < rows.size(); ++number)
            print("rival " + std::to_string(number + 1), rows[number]);
        print("the first ten rivals", all);
        std::puts(spread.c_str());
        for (const int levelsBehind : {1, 2}) {
            const auto [weaker, weakerSpread] = playFirstRivals(levelsBehind);
            print("the same, own cards " + std::to_string(levelsBehind) + " lower", weaker);
            std::puts(weakerSpread.c_str());
        }
    }

    void Lords() {
        const std::pair<RiggedFightType, int> fights[] = {{RiggedFightType::DragonTown, 2},
                                                          {RiggedFightType::DragonTown, 3},
                                                          {RiggedFightType::DragonTown, 4},
                                                          {RiggedFightType::KrakenTown, 4},
                                                          {RiggedFightType::KrakenTown, 5}};
        for (const auto& [kind, level] : fights) {
            _fights.SetCardLevels(level);
            print(engine::NameOf(kind) + ", own cards at level " + std::to_string(level), play(scripted(kind)));
        }
    }

    void Leagues() {
        for (const auto& [league, level] : {std::pair(3, 0), {3, 1}, {3, 2}, {2, 3}, {2, 4}, {1, 5}, {0, 6}, {0, 7}}) {
            _fights.SetCardLevels(level);
            const Ids rivals = _fights.League(league);
            print("league " + std::to_string(league) + ", own cards at level " + std::to_string(level),
                  play([&](Tactic tactic, int seed) {
                      return _fights.FightRival(rivals[seed * rivals.size() / _seeds], tactic, seed);
                  }));
        }
    }

    void BoughtCards() {
        const Fight even = match(_startDeck, _startDeck);
        print("start deck against itself", play(even));
        for (const UnitData& kind : _data.Units.Units)
            if (qualityOf(kind) != UnitQualities::Common)
                print("with two " + kind.Id, play(match(startDeckWith(kind.Id), _startDeck)));
    }

    // Prints, for each rare card, the first rival's deck against which the card clearly helps the patient player.
    void RareCards() {
        constexpr float clearLead = 5;
        std::vector<const UnitData*> rares;
        for (const UnitData& kind : _data.Units.Units)
            if (qualityOf(kind) == UnitQualities::Rare) rares.push_back(&kind);
        for (std::size_t league = 0; league < _leagues.size(); ++league)
            for (std::size_t deck = 0; deck < _leagues[league].size() && !rares.empty(); ++deck) {
                const Ids& rival = _leagues[league][deck];
                const Row unchanged = play(match(_startDeck, rival));
                std::erase_if(rares, [&](const UnitData* rare) {
                    const Row changed = play(match(startDeckWith(rare->Id), rival));
                    if (changed[1].WinPercent() < unchanged[1].WinPercent() + clearLead) return false;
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

    // Each player meets ten rivals. Returns the results of all fights, and how they differ from player to player.
    std::pair<Row, std::string> playFirstRivals(int levelsBehind,
                                                std::array<Row, RealFights::FirstRivals>* rows = nullptr) {
        Row all;
        std::string spread;
        for (const std::size_t player : {0, 1}) {
            RealFights fights;  // has a server of its own, as each lets only some hundred players sign up in a row
            std::multiset<std::ptrdiff_t> wins;  // of each player
            int unlucky = 0;                     // players who have lost three times in a row
            for (int seed = 0; seed < _seeds; ++seed) {
                fights.BeginAnew();
                std::string story;
                for (int rival = 0; rival < RealFights::FirstRivals; ++rival) {
                    const FightOutcome outcome = fights.FightNextRival(Tactics[player], seed, levelsBehind);
                    if (rows) (*rows)[rival][player].Add(outcome);
                    all[player].Add(outcome);
                    story += outcome.IsWon ? 'W' : 'L';
                }
                wins.insert(std::ranges::count(story, 'W'));
                unlucky += story.find("LLL") != story.npos;
            }
            const auto winsOf = [&](int tenths) {
                return std::to_string(*std::next(wins.begin(), _seeds * tenths / 10));
            };
            spread += (player == 0 ? "  8 of 10 players win " : " / ") + winsOf(1) + " to " + winsOf(9) + ", " +
                      std::to_string(100 * unlucky / _seeds) + " % lose three in a row";
        }
        return {all, spread};
    }

    Fight scripted(RiggedFightType kind) {
        return [=, this](Tactic tactic, int seed) { return _fights.FightScripted(kind, tactic, seed); };
    }

    Fight match(const Ids& attack, const Ids& defence) const {
        return [=, this](Tactic tactic, int seed) {
            Arena arena(_data.Config);
            PrepareMatch(arena, _data.DeckOf(attack), _data.DeckOf(defence));
            return PlayFight(arena, tactic, seed);
        };
    }

    Row play(const Fight& fight) const {
        Row row;
        for (const std::size_t player : {0, 1})
            for (int seed = 0; seed < _seeds; ++seed) row[player].Add(fight(Tactics[player], seed));
        return row;
    }

    static void print(const std::string& name, const Row& row) {
        const auto& [a, b] = row;
        const auto median = [](const Results& results) {
            return *std::next(results.Seconds.begin(), std::ptrdiff_t(results.Seconds.size() / 2));
        };
        std::printf("%-40s %5.0f / %3.0f %5.0f / %3.0f %5.0f / %3.0f %8.0f / %3.0f\n", name.c_str(), a.WinPercent(),
                    b.WinPercent(), median(a), median(b), *a.Seconds.rbegin(), *b.Seconds.rbegin(),
                    a.PercentOf(a.LongWaits), b.PercentOf(b.LongWaits));
        std::fflush(stdout);
    }

    static std::vector<std::vector<Ids>> readDecks() {
        std::vector<std::vector<Ids>> leagues;
        const engine::Json file = engine::Json::Parse(engine::ReadFile("design/server/leagues.json"));
        for (const auto& [number, league] : file.Find("Leagues")->Parts) {
            std::vector<Ids>& decks = leagues.emplace_back();
            for (const auto& [index, deck] : league.Find("Decks")->Parts) {
                Ids& ids = decks.emplace_back();
                for (const auto& [place, id] : deck.Parts) ids.push_back(id.Text);
            }
        }
        return leagues;
    }

    int _seeds;
    RealFights _fights;
    BattleData _data{Balance::Shipped};
    Ids _startDeck = _data.Config.Numbers.unitCollectionDataConfig._attackerStartDeck;
    std::vector<std::vector<Ids>> _leagues = readDecks();  // the decks of each league's rivals
};

}

int main(int count, char** arguments) {
    engine::SetVerbose(false);
    BalanceTable table(count > 1 ? std::max(std::atoi(arguments[1]), 1) : 100);
    const std::set<std::string> wanted(arguments + std::min(count, 2), arguments + count);
    const std::pair<const char*, void (BalanceTable::*)()> sections[] = {
        {"lessons", &BalanceTable::Lessons},   {"rivals", &BalanceTable::FirstRivals},
        {"lords", &BalanceTable::Lords},       {"leagues", &BalanceTable::Leagues},
        {"cards", &BalanceTable::BoughtCards}, {"rares", &BalanceTable::RareCards}};
    for (const auto& [name, print] : sections)
        if (wanted.empty() || wanted.contains(name)) (table.*print)();
}
