#pragma once
#include <filesystem>
#include <map>

#include "engine/core/describe.hpp"
#include "engine/core/names.hpp"
#include "engine/records/json.hpp"

namespace server {

struct LeagueSeed {
    int FromScore = 0;  // the lowest score of the league
    // The rivals that start in the league, from the weakest to the strongest.
    int Rivals = 0;
    std::vector<int> Scores, KingdomLevels, CardLevels;
    std::vector<std::vector<std::string>> Decks;
    DESCRIBE(LeagueSeed, (FromScore, Rivals, Scores, KingdomLevels, CardLevels, Decks))
};

struct LeagueRules {
    int StartScore = 0;
    double AttackStake = 0, DefenceStake = 0;  // the most points that one fight can move
    int NearestOpponents = 0;                  // an opponent is chosen among so many players with similar scores
    std::vector<LeagueSeed> Leagues;           // the highest league first
    DESCRIBE(LeagueRules, (StartScore, AttackStake, DefenceStake, NearestOpponents, Leagues))
};

// First names and surnames, which can be combined freely. The first names are grouped by the portraits that suit them.
struct NameSeed {
    std::map<std::string, std::vector<std::string>> First;
    std::vector<std::string> Last;
    DESCRIBE(NameSeed, (First, Last))
};

// A rival with a designed name and picture.
struct CharacterSeed {
    std::string Name;
    std::string Picture;  // a portrait, or a file among the server's pictures
    bool Fights = true, Donates = true;
    DESCRIBE(CharacterSeed, (Name, Picture, Fights, Donates))
};

struct LifeSeed {
    double FightsPerHour = 0, DonationsPerHour = 0, MessagesPerHour = 0;  // of all rivals together
    double HoursBetweenAttacks = 0;                                       // on a player who is away
    std::vector<int> Donations;
    std::string PublicRoom;
    // Ids of texts and emojis that players can send in such rooms.
    std::vector<std::string> PublicMessages, PrivateMessages;
    NameSeed Names;                                             // none that players can choose from the wheels
    std::map<std::string, std::vector<std::string>> Portraits;  // for each group of first names
    std::vector<CharacterSeed> Characters;
    DESCRIBE(LifeSeed, (FightsPerHour, DonationsPerHour, MessagesPerHour, HoursBetweenAttacks, Donations, PublicRoom,
                        PublicMessages, PrivateMessages, Names, Portraits, Characters))
};

struct SeasonSeed {
    double Days = 0;
    std::vector<double> Zeal = {1};  // factors for how often rivals donate; each season uses the next one
    engine::Json Reward;
    DESCRIBE(SeasonSeed, (Days, Zeal, Reward))
};

struct PublisherSeed {
    engine::Json News;
    std::map<std::string, std::map<std::string, engine::Json>> PlainNews;  // news of other games, by id and language
    std::map<std::string, std::map<std::string, double>> Coupons;          // for each code, the goods and their amounts
    DESCRIBE(PublisherSeed, (News, PlainNews, Coupons))
};

// Keys that the game and its server share. A key is empty if the deployment's settings do not name it.
struct SharedKeys {
    std::string apiKey, couponSalt, newsSecret, paymentSecret, crossPromotionSecret, supportSecret;
    DESCRIBE(SharedKeys, (apiKey, couponSalt, newsSecret, paymentSecret, crossPromotionSecret, supportSecret))
};

// The state with which a new server begins, and the numbers for its rules.
struct Seeds {
    // Throws if the server cannot begin with them.
    Seeds(const std::filesystem::path& designFolder, const std::filesystem::path& settingsFile);
    std::size_t CountRivals() const;

    LeagueRules Leagues;
    LifeSeed Life;
    SeasonSeed Season;
    PublisherSeed Publisher;
    SharedKeys Keys;
};

engine::Json ReadJson(const std::filesystem::path& file);  // an error names the file

}
