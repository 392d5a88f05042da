#include "rivals.hpp"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "chat.hpp"
#include "database.hpp"
#include "engine/records/hashes.hpp"
#include "engine/records/record_members.hpp"
#include "leagues.hpp"
#include "seasons.hpp"
#include "seeds.hpp"

namespace server {

struct DefenceCard {
    std::string Id;
    int Level = 0;
    DESCRIBE(DefenceCard, (Id, Level))
};

static constexpr double turn = 15 * Minute;
// The longest time without a server that rivals make up for; a new world begins with so much past.
static constexpr double longestPast = 7 * Day;
static constexpr int neighbours = 10;  // an opponent is chosen among so many stronger, and so many weaker rivals
static constexpr double longestAbsence = 3 * Day;  // after that, a player is not attacked any more
static constexpr int maxAttacksAtOnce = 300;
static constexpr double shareOfPrivateMessages = 0.15, shareOfAttackersWhoWrite = 0.3;

// Names and portraits of the rivals.

static int between(const std::vector<int>& range, double share) {
    return int(std::lround(std::lerp(range[0], range[1], share)));
}

// The first cards of the deck get higher levels first.
static std::string defenceOf(const std::vector<std::string>& deck, const std::vector<int>& levels, double share) {
    std::vector<DefenceCard> cards;
    for (const std::string& unit : deck) {
        const double lead = 1 - double(cards.size() + 1) / double(deck.size());
        cards.push_back({unit, int(std::lerp(levels[0], levels[1], share) + lead)});
    }
    return R"({"Deck":)" + engine::ToJson(cards) + R"(,"#version":"OpponentDeckData_v1"})";
}

static void shuffle(std::vector<CharacterSeed>& people, engine::RandomGenerator& random) {
    for (int left = int(people.size()); left > 1; --left) std::swap(people[left - 1], people[random.Below(left)]);
}

// The rivals are the same at every start, unless the seeds have changed. They keep their scores.
void Rivals::Introduce(const std::string& picturesAddress) {
    _rivals.clear();  // the database repeats this if another program writes, or if the disk is full
    _fighters.clear();
    _random = engine::RandomGenerator(1);
    std::vector<CharacterSeed> people;
    for (const auto& [group, firstNames] : _seeds.Life.Names.First)
        for (const std::string& first : firstNames)
            for (const std::string& last : _seeds.Life.Names.Last)
                people.push_back({first + ' ' + last, any(_seeds.Life.Portraits.at(group))});
    shuffle(people, _random);

    people.insert(people.begin(), _seeds.Life.Characters.begin(), _seeds.Life.Characters.end());
    people.resize(_seeds.CountRivals());
    shuffle(people, _random);

    for (const LeagueSeed& league : _seeds.Leagues.Leagues | std::views::reverse) {
        for (int i = 0; i < league.Rivals; ++i) {
            const double share = double(i) / (league.Rivals - 1);
            const CharacterSeed& person = people[_rivals.size()];
            const std::string picture = (person.Picture.ends_with(".png") ? picturesAddress : "") + person.Picture;
            const Rival& rival =
                _rivals.emplace_back(Rival{"rival" + std::to_string(_rivals.size()), person.Name, picture,
                                           between(league.Scores, share), person.Fights, person.Donates});
            _database.Run(R"(INSERT INTO players (id, name, picture, level, score, defence)
                             VALUES (?1, ?2, ?3, ?4, ?5, ?6) ON CONFLICT DO UPDATE
                             SET name = ?2, picture = ?3, level = ?4, score = iif(?5, ifnull(score, ?5), NULL), defence = ?6)",
                          rival.Id, rival.Name, rival.Picture, between(league.KingdomLevels, share) + _random.Below(3),
                          rival.Fights ? std::optional(rival.Strength) : std::nullopt,
                          defenceOf(any(league.Decks), league.CardLevels, share));
            // Other seeds may have given the rival another name.
            _database.Run("UPDATE messages SET name = ?1, picture = NULL WHERE sender = ?2 AND name != ?1", rival.Name,
                          rival.Id);
        }
    }
    std::ranges::copy_if(_rivals, std::back_inserter(_fighters), &Rival::Fights);
}

bool Rivals::LiveUntil(Moment now) {
    const Moment latest = now - std::fmod(now, turn);
    Moment lived = _database.Kept<Moment>("lived until").value_or(0);
    if (lived > latest) {  // the clock was ahead for a while
        lived = latest;
        _database.Keep("lived until", lived);
    }
    if (lived >= latest) return true;
    if (const Moment past = latest - longestPast - turn; lived < past) {
        finishSeason(lived, past);
        lived = past;
    }
    _random = engine::RandomGenerator(std::uint64_t(lived / turn));
    const auto players = _database.All<Player>(
        "SELECT id, seen FROM accounts JOIN players USING (id) WHERE seen > ? AND defence != '' AND score NOT NULL",
        lived - longestAbsence);
    for (int attacks = 0; lived < latest && attacks < maxAttacksAtOnce;) {
        lived += turn;
        live(lived);
        attacks += attack(players, lived);
    }
    _database.Keep("lived until", lived);
    return lived >= latest;
}

// However long ago the season was running in which the rivals have stopped, it still pays its donors.
void Rivals::finishSeason(Moment lived, Moment until) {
    _random = engine::RandomGenerator(std::uint64_t(lived / turn));
    const Moment end = _seasons.EndAt(lived);
    while (lived < until && lived + turn < end) donate(lived += turn);
}

int Rivals::howOften(double perHour) {
    const double mean = perHour * turn / Hour;
    return int(mean) + happens(std::fmod(mean, 1));
}

void Rivals::live(Moment when) {
    const LifeSeed& life = _seeds.Life;
    for (int i = howOften(life.FightsPerHour); i > 0; --i) fight();
    donate(when);
    for (int i = howOften(life.MessagesPerHour); i > 0; --i)
        say(any(_rivals), happens(shareOfPrivateMessages) ? any(_rivals).Id : life.PublicRoom,
            when - _random.Next() * turn);
}

void Rivals::donate(Moment when) {
    const LifeSeed& life = _seeds.Life;
    const int season = _seasons.At(when);
    const double zeal = _seeds.Season.Zeal[season % _seeds.Season.Zeal.size()];
    for (int i = howOften(life.DonationsPerHour * zeal); i > 0; --i) {
        // The stronger one of two, so that strong rivals donate more often.
        const Rival& donor = *std::max(&any(_rivals), &any(_rivals));
        if (donor.Donates) _seasons.Donate(season, donor.Id, any(life.Donations), when);
    }
}

static Leagues::Outcome outcomeOf(bool challengerWon) {
    return challengerWon ? Leagues::Outcome::ChallengerWon : Leagues::Outcome::OpponentWon;
}

void Rivals::fight() {
    const Rival& challenger = any(_fighters);
    const Rival& opponent = equalOf(challenger.Strength);
    if (&challenger == &opponent) return;
    const auto outcome = outcomeOf(happens(Leagues::ChanceToWin(challenger.Strength, opponent.Strength)));
    // With the higher stake, rivals with strong decks could fall to the level of beginners by bad luck.
    _leagues.Settle(challenger.Id, opponent.Id, outcome, _seeds.Leagues.DefenceStake);
}

const Rivals::Rival& Rivals::equalOf(int score) {
    const int place = int(std::ranges::lower_bound(_fighters, score, {}, &Rival::Strength) - _fighters.begin());
    const int other = place - neighbours + _random.Below(2 * neighbours + 1);
    return _fighters[std::clamp(other, 0, int(_fighters.size()) - 1)];
}

int Rivals::attack(const std::vector<Player>& players, Moment when) {
    const auto turnsBetween = std::uint64_t(_seeds.Life.HoursBetweenAttacks * Hour / turn);
    int attacks = 0;
    for (const auto& [player, seen] : players) {
        const bool isAway = seen < when - turn && seen > when - longestAbsence;
        if (!isAway || (std::uint64_t(when / turn) + engine::Fnv1a(player)) % turnsBetween != 0) continue;
        const int score = _leagues.ScoreOf(player);
        const Rival& attacker = equalOf(score);
        _leagues.Attack(attacker.Id, player, outcomeOf(happens(Leagues::ChanceToWin(attacker.Strength, score))), when);
        if (happens(shareOfAttackersWhoWrite)) say(attacker, player, when);
        ++attacks;
    }
    return attacks;
}

void Rivals::say(const Rival& rival, const std::string& room, Moment when) {
    const LifeSeed& life = _seeds.Life;
    const std::string& text = any(room == life.PublicRoom ? life.PublicMessages : life.PrivateMessages);
    _chat.Post({{rival.Id, rival.Name, rival.Picture}, {room}, text, when});
}

}
