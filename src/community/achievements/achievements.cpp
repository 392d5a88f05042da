/*
 * Builds the tiers from design data, configuration and saved data, and moves their progress. Each
 * Achievement writes straight into its entry of AchievementsData, so no separate step copies
 * results back. Report and Increment pass a value to the open tiers of an id, and setProgress
 * stores it and marks completion. Claim then marks the tier and raises OnClaim, on which
 * GrantReward adds the diamonds.
 */
#include "achievements.hpp"

#include "backend/time_sync_service.hpp"
#include "economy/wallets.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/config/player_sections.hpp"
#include "foundation/config/section.hpp"
#include "foundation/text_tools.hpp"

template struct engine::RecordText<AchievementsData>;

// The same key finds a tier in the saved data and in the configuration. With another format,
// progress saved before would no longer be found.
std::string AchievementTierKey(const std::string& id, int level) { return Format("{0}_{1}", id, level); }

Achievement::Achievement(AchievementData& data, AchievementTemplate kind, const AchievementConfig& numbers,
                         const TimeSyncService& clock)
    : _data(data), _template(std::move(kind)), _max(numbers.max), _reward(numbers.reward), _clock(clock) {
    // A newer balance may have lowered the target to what was reached before.
    if (_data.Progress < _max) return;
    // With 50 saved and a target of 40, progress becomes 40 and the tier is completed. A raised
    // target does not undo completion, because Completed is not set back to false here.
    _data.Progress = _max;
    _data.Completed = true;
}

std::string Achievement::ToString() const {
    return Format("{0} : {1}% - {2}/{3}", id(), percentCompleted(), Current(), _max);
}

void Achievement::ReportProgress(double current, const Answer& callback) {
    if (Current() < current) setProgress(current, callback);
}

void Achievement::Increment(double amount, const Answer& callback) { setProgress(Current() + amount, callback); }

void Achievement::setProgress(double value, const Answer& callback) {
    // With a target of 10, 8 plus 5 is stored as 10. The data is complete before the callback and
    // the event, so both see the new state.
    _data.Progress = std::min(value, _max);
    _data.LastReported = _clock.UtcNow();
    if (_data.Progress >= _max) _data.Completed = true;
    callback(completed());
    OnProgressUpdate();
}

Achievements::Achievements(AchievementsData& saved, const AchievementTemplates& templates, const ConfigService& config,
                           const TimeSyncService& clock) {
    for (const AchievementTemplate& kind : templates.achievementTemplates) {
        const std::string key = AchievementTierKey(kind.iD, kind.level);
        const AchievementConfig* numbers = Section<AchievementsConfig>(config).achievements.Find(key);
        if (!numbers) {
            engine::LogWarning("The configuration has no achievement " + key);
            continue;  // its saved data stays for a configuration that has it again
        }
        // Keeps the data of a tier that was saved before, and starts a new one at zero. The tier
        // refers to this entry, which stays in place because std::map does not move its elements;
        // saved must outlive the tiers.
        const auto entry = saved.Achievements.try_emplace(key, AchievementData{.LastReported = clock.UtcNow()}).first;
        _tiers.emplace_back(entry->second, kind, *numbers, clock);
    }
}

void Achievements::Report(const std::string& id, double current, const Achievement::Answer& callback) {
    if (id == ACHIEVEMENT_FAST_WINS)
        engine::LogInfo(Format("OfflineAchievements Report | ID {0} | current {1}", id, current));
    // With targets of 10, 50 and 100, a first report of 60 completes two tiers and leaves the
    // third at 60. The callback runs once for each tier that changes.
    for (Achievement& tier : _tiers)
        if (tier.id() == id && !tier.completed()) tier.ReportProgress(current, callback);
    OnProgressChange();
}

void Achievements::Increment(const std::string& id, double amount, const Achievement::Answer& callback) {
    for (Achievement& tier : _tiers)
        if (tier.id() == id && !tier.completed()) tier.Increment(amount, callback);
    OnProgressChange();
}

bool Achievements::Claim(Achievement& tier) {
    if (!tier.IsClaimable()) return false;
    // Set before the event, so that listeners already see the tier as claimed, and a second Claim
    // from one of them returns false.
    tier._data.Claimed = true;
    OnClaim(tier);
    return true;
}

std::vector<Achievement*> Achievements::LoadedAchievements() {
    std::vector<Achievement*> firsts;
    for (Achievement& tier : _tiers)
        if (std::ranges::count(firsts, tier.id(), &Achievement::id) == 0) firsts.push_back(&tier);
    return firsts;
}

Achievement* Achievements::LoadNext(const std::string& id) {
    for (Achievement& tier : _tiers)
        if (tier.id() == id && !tier.Claimed()) return &tier;
    return nullptr;
}

Achievement* Achievements::LoadLast(const std::string& id) {
    Achievement* lowestOpen = nullptr;
    Achievement* highest = nullptr;
    // Finds both candidates in one pass, by level and not by list order. With only level 1
    // claimed, the result is level 2; for an unknown id it is null.
    for (Achievement& tier : _tiers) {
        if (tier.id() != id) continue;
        if (!tier.Claimed() && (!lowestOpen || tier.Level() < lowestOpen->Level())) lowestOpen = &tier;
        if (!highest || tier.Level() > highest->Level()) highest = &tier;
    }
    return lowestOpen ? lowestOpen : highest;
}

double Achievements::ProgressOf(const std::string& id) const {
    const auto first = std::ranges::find(_tiers, id, &Achievement::id);
    return first == _tiers.end() ? -1 : first->Current();
}

// Counts tiers, so one achievement can add more than one.
int Achievements::AmountClaimable() const { return int(std::ranges::count_if(_tiers, &Achievement::IsClaimable)); }
int Achievements::AmountCompleted() const { return int(std::ranges::count_if(_tiers, &Achievement::completed)); }

GrantReward::GrantReward(Achievements& achievements, HardCurrencyService& diamonds)
    : _claims(achievements.OnClaim.Subscribe(
          [&diamonds](const Achievement& tier) { diamonds.AddHardCurrency(tier.Reward()); })) {}
