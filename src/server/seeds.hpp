#pragma once
#include <filesystem>
#include <map>

#include "engine/core/describe.hpp"
#include "engine/core/names.hpp"
#include "engine/records/json.hpp"

namespace server {

struct LeagueSeed {
    int FromScore = 0;  // with which a player is in it
    // The rivals who start there, from the weakest to the strongest.
    int Rivals = 0;
    std::vector<int> Scores, KingdomLevels, CardLevels;
    std::vector<std::vector<std::string>> Decks;
    DESCRIBE(LeagueSeed, (FromScore, Rivals, Scores, KingdomLevels, CardLevels, Decks))
};

struct LeagueRules {
    int StartScore = 0;
    double AttackStake = 0, DefenceStake = 0;  // the most points that one fight can move
    int NearestOpponents = 0;                  // among which a match is found
    std::vector<LeagueSeed> Leagues;           // the best one first
    DESCRIBE(LeagueRules, (StartScore, AttackStake, DefenceStake, NearestOpponents, Leagues))
};

// Every first name goes with every surname.
struct NameSeed {
    std::vector<std::string> First, Last;
    std::string Between;
    DESCRIBE(NameSeed, (First, Last, Between))
};

// A rival who is not like the others.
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
    std::vector<std::string> PublicMessages, PrivateMessages;  // ids of texts and emojis that such rooms offer
    std::vector<NameSeed> Names;
    std::vector<std::string> Portraits;
    std::vector<CharacterSeed> Characters;
    DESCRIBE(LifeSeed, (FightsPerHour, DonationsPerHour, MessagesPerHour, HoursBetweenAttacks, Donations, PublicRoom,
                        PublicMessages, PrivateMessages, Names, Portraits, Characters))
};

struct SeasonSeed {
    double Days = 0;
    std::vector<double> Zeal = {1};  // factors on how often rivals donate, which the seasons take in turn
    engine::Json Reward;
    DESCRIBE(SeasonSeed, (Days, Zeal, Reward))
};

struct PublisherSeed {
    engine::Json News;
    std::map<std::string, std::map<std::string, engine::Json>> PlainNews;  // of other games, by id and language
    std::map<std::string, std::map<std::string, double>> Coupons;          // the goods for each code
    DESCRIBE(PublisherSeed, (News, PlainNews, Coupons))
};

// What the game and its server must agree on. Each is empty until the deployment's settings name it.
struct SharedKeys {
    std::string apiKey, couponSalt, newsSecret, paymentSecret, crossPromotionSecret, supportSecret;
    DESCRIBE(SharedKeys, (apiKey, couponSalt, newsSecret, paymentSecret, crossPromotionSecret, supportSecret))
};

// The world with which a server begins, and the numbers by which it goes on.
struct Seeds {
    Seeds(const std::filesystem::path& designFolder, const std::filesystem::path& settingsFile);

    LeagueRules Leagues;
    LifeSeed Life;
    SeasonSeed Season;
    PublisherSeed Publisher;
    SharedKeys Keys;
};

engine::Json ReadJson(const std::filesystem::path& file);  // a mistake is told with the file's name

}
