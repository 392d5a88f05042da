#pragma once
// Achievements have three tiers each. A tier is completed when its progress reaches its target. Then the player can
// claim its reward once.
#include <deque>

#include "engine/core/asset.hpp"
#include "engine/core/container.hpp"
#include "engine/records/date_time.hpp"
#include "engine/ui/sprites.hpp"
#include "shell/texts/localizer.hpp"

class ConfigService;
class HardCurrencyService;
class TimeSyncService;
struct AchievementConfig;

// A tier as the design data defines it.
struct AchievementTemplate {
    std::string iD;
    int level = 1;
    engine::SpriteName achievementImage;
    std::string platformID;  // empty if the platform does not have this tier
    DESCRIBE(AchievementTemplate, (iD, level, achievementImage, platformID))
};

// The asset "AchievementTemplates". Its order is used wherever tiers are listed.
class AchievementTemplates : public engine::Asset {
public:
    std::vector<AchievementTemplate> achievementTemplates;
    DESCRIBE(AchievementTemplates, (achievementTemplates))
};

// The saved data of a tier.
struct AchievementData {
    static constexpr auto Version = "AchievementData_v1";

    double Progress = 0;
    bool Claimed = false;
    bool Completed = false;
    engine::DateTime LastReported = {};  // in UTC
    DESCRIBE(AchievementData, (Progress, Claimed, Completed, LastReported))
};

struct AchievementsData {
    static constexpr auto Version = "AchievementsData_v1";

    std::map<std::string, AchievementData> Achievements;  // by the result of AchievementTierKey
    DESCRIBE(AchievementsData, (Achievements))
};

std::string AchievementTierKey(const std::string& id, int level);  // "buildTowns_2"

// One tier. Its progress never gets lower, and ends at the target.
class Achievement {
public:
    using Answer = engine::Callback<bool>;  // true if the tier is completed

    Achievement(AchievementData& data, AchievementTemplate kind, const AchievementConfig& numbers,
                const TimeSyncService& clock);

    const std::string& id() const { return _template.iD; }
    int Level() const { return _template.level; }
    const engine::SpriteName& image() const { return _template.achievementImage; }
    double Max() const { return _max; }
    double Reward() const { return _reward; }  // in diamonds

    double Current() const { return _data.Progress; }
    double percentCompleted() const { return _max > 0 ? Current() / _max : 1; }  // 0 to 1
    bool completed() const { return _data.Completed; }
    bool Claimed() const { return _data.Claimed; }
    bool IsClaimable() const { return completed() && !Claimed(); }
    engine::DateTime lastReportedDate() const { return _data.LastReported; }

    TextId title() const { return {"achievements.title." + id()}; }
    TextId unachievedDescription() const { return {"achievements.unachieved." + id()}; }
    TextId achievedDescription() const { return {"achievements.achieved"}; }
    std::string ToString() const;

    void ReportProgress(double current, const Answer& callback = {});  // ignored if the value is lower than before
    void Increment(double amount, const Answer& callback = {});
    engine::Event<> OnProgressUpdate;

private:
    friend class Achievements;
    void setProgress(double value, const Answer& callback);

    AchievementData& _data;
    AchievementTemplate _template;
    double _max, _reward;
    const TimeSyncService& _clock;
};

// Owns all tiers that the configuration has. The ids that its methods take belong to an achievement, so three tiers
// share each of them.
class Achievements {
public:
    static constexpr auto ACHIEVEMENT_BUILD_BUILDINGS = "buildBuildings";
    static constexpr auto ACHIEVEMENT_TAPS_ON_TAP_BUTTON = "tapsOnTapButton";
    static constexpr auto ACHIEVEMENT_BUILD_TOWNS = "buildTowns";
    static constexpr auto ACHIEVEMENT_LEVEL_OF_TOWN = "levelOfTown";
    static constexpr auto ACHIEVEMENT_PRODUCER_OUTPUT_LEVEL = "producerOutputLevel";
    static constexpr auto ACHIEVEMENT_ACTION_EVENTS = "actionEventsPlayed";
    static constexpr auto ACHIEVEMENT_WORKERS_SPENT = "workersSet";
    static constexpr auto ACHIEVEMENT_EARNED_MONEY = "earnMoney";
    static constexpr auto ACHIEVEMENT_KINGDOM_LEVEL = "kingdomLevel";
    static constexpr auto ACHIEVEMENT_GRAS_BOSS_LEVEL = "grasBossLevel";
    static constexpr auto ACHIEVEMENT_TROPICS_BOSS_LEVEL = "tropicsBossLevel";
    static constexpr auto ACHIEVEMENT_ATTACKER_WINS = "winsAsAttacker";
    static constexpr auto ACHIEVEMENT_DEFENDER_WINS = "winsAsDefender";
    static constexpr auto ACHIEVEMENT_FAST_WINS = "fastestWinsAchieved";
    static constexpr auto ACHIEVEMENT_BEST_LEAGUE = "highestLeagueReached";
    static constexpr auto ACHIEVEMENT_UNITS_AT_MAXLEVEL = "unitsAtMaxLevel";
    // The lowest league; progress counts how many leagues the player has risen from there.
    static constexpr int LowestLeague = 3;

    Achievements(AchievementsData& saved, const AchievementTemplates& templates, const ConfigService& config,
                 const TimeSyncService& clock);

    // These two methods change every tier of the achievement that is not completed yet.
    void Report(const std::string& id, double current, const Achievement::Answer& callback = {});
    void Increment(const std::string& id, double amount, const Achievement::Answer& callback = {});
    engine::Event<> OnProgressChange;  // raised after every Report and Increment

    bool Claim(Achievement& tier);  // returns false if the tier is not completed, or was claimed before
    engine::Event<const Achievement&> OnClaim;

    std::vector<Achievement*> LoadedAchievements();  // the first tier of each achievement
    Achievement* LoadNext(const std::string& id);    // the first tier that is not claimed; null if there is none
    // The first tier that is not claimed; the highest tier if all are claimed.
    Achievement* LoadLast(const std::string& id);
    double ProgressOf(const std::string& id) const;  // progress of the first tier; -1 for an unknown id

    int AmountClaimable() const;
    bool HasClaimableAchievements() const { return AmountClaimable() > 0; }
    int AmountCompleted() const;
    int AmountAll() const { return int(_tiers.size()); }

private:
    std::deque<Achievement> _tiers;
};

// Adds the diamonds to the player's stock when a tier is claimed.
class GrantReward : public engine::Hooks {
public:
    GrantReward(Achievements& achievements, HardCurrencyService& diamonds);

private:
    engine::Subscription _claims;
};
