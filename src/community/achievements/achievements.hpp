#pragma once
// Goals with three tiers each. A tier is completed when its progress reaches its target, and is then claimed once.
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

// One tier that the game offers.
struct AchievementTemplate {
    std::string iD;
    int level = 1;
    engine::SpriteName achievementImage;
    std::string platformID;  // empty if the platform does not know it
    DESCRIBE(AchievementTemplate, (iD, level, achievementImage, platformID))
};

// The asset "AchievementTemplates". Its order is that of the tiers everywhere.
class AchievementTemplates : public engine::Asset {
public:
    std::vector<AchievementTemplate> achievementTemplates;
    DESCRIBE(AchievementTemplates, (achievementTemplates))
};

// What is saved of a tier.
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

    std::map<std::string, AchievementData> Achievements;  // by the key of the tier
    DESCRIBE(AchievementsData, (Achievements))
};

std::string AchievementTierKey(const std::string& id, int level);  // "buildTowns_2"

// One tier. Its progress never falls, and never passes its target.
class Achievement {
public:
    using Answer = engine::Callback<bool>;  // whether the tier is completed

    Achievement(AchievementData& data, AchievementTemplate kind, const AchievementConfig& numbers,
                const TimeSyncService& clock);

    const std::string& id() const { return _template.iD; }
    int Level() const { return _template.level; }
    const engine::SpriteName& image() const { return _template.achievementImage; }
    double Max() const { return _max; }
    double Reward() const { return _reward; }  // diamonds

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

    void ReportProgress(double current, const Answer& callback = {});  // only a higher value counts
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

// Owns all tiers. Everything here is asked for by the id that three tiers share.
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
    static constexpr int LowestLeague = 3;  // the best league is counted in steps up from it

    Achievements(AchievementsData& saved, const AchievementTemplates& templates, const ConfigService& config,
                 const TimeSyncService& clock);

    // Both go to every tier that is not completed.
    void Report(const std::string& id, double current, const Achievement::Answer& callback = {});
    void Increment(const std::string& id, double amount, const Achievement::Answer& callback = {});
    engine::Event<> OnProgressChange;  // after each of the two

    bool Claim(Achievement& tier);  // false unless it is completed and not yet claimed
    engine::Event<const Achievement&> OnClaim;

    std::vector<Achievement*> LoadedAchievements();  // the first tier of each id
    Achievement* LoadNext(const std::string& id);    // the first that is not claimed, or none
    Achievement* LoadLast(const std::string& id);    // the lowest that is not claimed, else the highest
    double ProgressOf(const std::string& id) const;  // of its first tier; -1 if the game does not offer it

    int AmountClaimable() const;
    bool HasClaimableAchievements() const { return AmountClaimable() > 0; }
    int AmountCompleted() const;
    int AmountAll() const { return int(_tiers.size()); }

private:
    std::deque<Achievement> _tiers;
};

// Pays the diamonds of every tier that is claimed.
class GrantReward : public engine::Hooks {
public:
    GrantReward(Achievements& achievements, HardCurrencyService& diamonds);

private:
    engine::Subscription _claims;
};
