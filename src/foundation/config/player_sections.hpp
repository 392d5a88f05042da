/*
 * Holds default values as plain structs, so a newly made section can be used before anything is
 * loaded into it. Short tables stand in the member initialisers; longer ones come from static
 * functions that are defined in defaults.cpp. Tables about leagues use the number of the league as
 * their key, from 0 to 3. DESCRIBE lists the fields of each struct for generic code.
 */
#pragma once
// The balance of leagues, achievements and the services around the game. League 0 is the highest.
#include "foundation/ordered_map.hpp"
#include "reward_config.hpp"

std::vector<std::string> NumberedIds(const std::string& stem, int count);  // stem1, stem2, ...

struct WheelConfig {
    std::vector<std::string> names = NumberedIds("account.wheel.names.", 9);
    std::vector<std::string> surnames = NumberedIds("account.wheel.surnames.", 9);
    DESCRIBE(WheelConfig, (names, surnames))
};

struct ChatConfig {
    std::vector<std::string> messages = NumberedIds("chat.message.", 3);
    std::vector<int> emojis = {0, 1, 2};
    // Uses the same stem as messages, so its first three ids are the same as the general ones.
    OrderedMap<std::string, std::vector<std::string>> overrideMessages = {{"sfl", NumberedIds("chat.message.", 28)}};
    DESCRIBE(ChatConfig, (messages, emojis, overrideMessages))
};

struct LeagueLocalizeConfig {
    OrderedMap<int, std::string> _leagueNames = defaultNames();
    // The lowest league, 3, has no threshold.
    OrderedMap<int, int> _leagueThresholds = {{0, 1750}, {1, 1500}, {2, 1300}};
    OrderedMap<int, float> _leagueExperienceModifier = {{0, 2}, {1, 1.5f}, {2, 1.2f}, {3, 1}};

    // Gives -1 for a league without a threshold, which lies below all default thresholds; league 3
    // is such a case.
    int ThresholdOf(int league) const { return _leagueThresholds.ValueOr(league, -1); }

private:
    // Static, because the initialiser above calls it while the object is still being made.
    static OrderedMap<int, std::string> defaultNames();
    DESCRIBE(LeagueLocalizeConfig, (_leagueNames, _leagueThresholds, _leagueExperienceModifier))
};

struct LeagueRewardConfig {
    int minutesUntilNewReward = 1;
    // One entry for each of the four leagues; the higher the league, the more experience and
    // diamonds.
    OrderedMap<int, RewardConfig> rewards = defaults();

private:
    static OrderedMap<int, RewardConfig> defaults();
    DESCRIBE(LeagueRewardConfig, (minutesUntilNewReward, rewards))
};

struct WonderConfig {
    std::vector<double> _donationAmounts = {5, 10, 20};  // the highest donation of each button, ascending
    DESCRIBE(WonderConfig, (_donationAmounts))
};

struct AchievementConfig {
    double max = 5;
    double reward = 5;  // diamonds

    std::string ToString() const;
    DESCRIBE(AchievementConfig, (max, reward))
};

struct AchievementsConfig {
    OrderedMap<std::string, AchievementConfig> achievements = defaults();  // by id and tier: "earnMoney_2"

private:
    static OrderedMap<std::string, AchievementConfig> defaults();
    DESCRIBE(AchievementsConfig, (achievements))
};

struct TutorialsConfig {
    // The ids are present, but an empty RewardConfig grants nothing until a configuration fills in
    // amounts.
    OrderedMap<std::string, RewardConfig> tutorialRewards = {
        {"BuildChruchInFirstTownPopup", {}}, {"BuildSixthTownPopup", {}}, {"ReachEndOfIslandPopup", {}}};
    DESCRIBE(TutorialsConfig, (tutorialRewards))
};

struct SilentSaveConfig {
    float minTimeBetweenSaves = 5;  // seconds
    float maxTimeBetweenSaves = 120;
    std::vector<std::string> tutorialIdsAfterWhichToSave = {"ProduceTillUpgradePossible", "BuildMillFinger",
                                                            "BuildWoodcutterFinger",      "BuildSawmillFinger",
                                                            "ReachTownLevel20Popup",      "BuildUpSecondTown"};
    DESCRIBE(SilentSaveConfig, (minTimeBetweenSaves, maxTimeBetweenSaves, tutorialIdsAfterWhichToSave))
};

struct ServerConfig {
    std::string serverUrl;  // must be https, unless the server is on this machine
    int serverPort = 0;     // negative: the address has no port
    std::string serverRoute;
    std::string chatServerUrl;
    int chatServerPort = 0;

    std::string ServiceUrl() const;
    DESCRIBE(ServerConfig, (serverUrl, serverPort, serverRoute, chatServerUrl, chatServerPort))
};

struct BackendConfig {
    // The values are assigned by position: address, port, route, chat address, chat port. A field
    // inserted in the middle of ServerConfig would shift them.
    ServerConfig liveConfig = {"http://127.0.0.1", 8470, "sfl", "ws://127.0.0.1", 0};
    // Members are initialised in the order of their declaration, so liveConfig has to stand first.
    // This is a copy: a later change to liveConfig does not reach it.
    ServerConfig stagingConfig = liveConfig;  // used while cheats are on
    DESCRIBE(BackendConfig, (liveConfig, stagingConfig))
};
