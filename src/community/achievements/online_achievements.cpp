/*
 * Sends the player's progress to the platform as steps. A sign-in makes OnlineAchievements request
 * the records through AchievementService; the answer comes back through OnLoaded and is kept as a
 * copy. Report compares a value with that copy for each tier, and Submit sends the difference and
 * updates the copy. Until the records are there, Report does nothing.
 */
#include "online_achievements.hpp"

#include "backend/accounts/social_sign_in.hpp"
#include "engine/core/characters.hpp"
#include "foundation/config/player_sections.hpp"
#include "foundation/config/section.hpp"
#include "foundation/text_tools.hpp"

static constexpr int tiersOfAnAchievement = 3;

void AchievementService::LoadAchievements() {
    try {
        _platform.LoadAchievements({this, &AchievementService::onAchievementsLoaded});
    } catch (const std::exception& error) {
        engine::LogError(std::string("Failed to load achievements or achievement descriptions! ") + error.what());
    }
}

void AchievementService::onAchievementsLoaded(const std::optional<PlatformAchievements>& records) {
    // Without records, nothing is announced and OnlineAchievements keeps waiting.
    if (!records) return;
    engine::LogInfo(Format("ACHIEVEMENTS successfully initialized {0} achievements", int(records->size())));
    // Set before the event, so that a listener can already send progress through ReportProgress.
    _initialized = true;
    OnLoaded(*records);
}

void AchievementService::ReportProgress(const std::string& id, double progress) {
    if (_initialized) _platform.ReportAchievement(id, progress);
}

GoogleAchievementService::GoogleAchievementService(engine::GameServices& platform,
                                                   const AchievementTemplates& templates)
    : AchievementService(platform) {
    // Tiers without a platform id are left out, so GetOnlineID returns nothing for them and Report
    // skips them. Keys are put in lower case here and in the search, so the two must stay alike.
    for (const AchievementTemplate& kind : templates.achievementTemplates)
        if (!kind.platformID.empty())
            idDict[engine::ToLower(AchievementTierKey(kind.iD, kind.level))] = kind.platformID;
}

std::optional<std::string> GoogleAchievementService::GetOnlineID(const std::string& offlineID) const {
    const auto entry = idDict.find(engine::ToLower(offlineID));
    if (entry == idDict.end()) return std::nullopt;
    return entry->second;
}

void GoogleAchievementService::Increment(const std::string& id, int steps) {
    if (steps != 0) _platform.IncrementAchievement(id, steps);
}

void OnlineAchievements::Initialize() {
    // Comes before the watch on the sign-in, so that the answer to a load started there is not
    // missed.
    _loads = _service.OnLoaded.Subscribe({this, &OnlineAchievements::onLoaded});
    _signIns = _user.SignedIn.Watch({this, &OnlineAchievements::onSignInChanged});
}

void OnlineAchievements::onSignInChanged() {
    // Cleared at sign-out as well as sign-in. Otherwise Initialized would stay true, and onLoaded
    // would refuse the records of the next sign-in.
    _achievementItems.reset();
    if (*_user.SignedIn) _service.LoadAchievements();
}

// Only the first answer after a sign-in counts. A later one may lack the progress that was sent meanwhile, so that it
// would be sent twice.
void OnlineAchievements::onLoaded(const PlatformAchievements& records) {
    // An answer that arrives after the player has signed out is dropped too.
    if (!*_user.SignedIn || Initialized()) return;
    _achievementItems = records;
    OnLoaded();
}

void OnlineAchievements::Report(const std::string& id, double value) {
    if (!Initialized()) return;
    for (int level = 1; level <= tiersOfAnAchievement; ++level) {
        const std::string key = AchievementTierKey(id, level);
        const std::optional<std::string> onlineID = _service.GetOnlineID(key);
        const AchievementConfig* numbers = Section<AchievementsConfig>(_config).achievements.Find(key);
        if (!onlineID || !numbers) continue;
        const double known = GetAchievementProgress(*onlineID);
        const double share = value / numbers->max;
        // The share is capped at 1 and the percentage is cut to a whole number: 2 of 3 gives 66,
        // and 5 of 3 gives 100. A known value of -1 means that the platform has no record, so
        // nothing is sent.
        if (known >= 0 && share > 0) Submit(*onlineID, int(known), int(float(std::min(share, 1.0)) * 100));
    }
}

double OnlineAchievements::GetAchievementProgress(const std::string& onlineID) {
    const engine::PlatformAchievement* record = getAchievement(onlineID);
    if (!record) return -1;
    // A completed record counts as 100 whatever its percentage says, so Submit has nothing to add.
    return record->IsCompleted ? 100 : record->PercentCompleted;
}

void OnlineAchievements::Submit(const std::string& onlineID, int oldProgress, int newProgress) {
    if (oldProgress >= newProgress) return;
    engine::PlatformAchievement* record = getAchievement(onlineID);
    engine::LogInfo(
        Format("ACHIEVEMENTS - OnlineAchievements Submit : id {0} | achievement ID {1} | "
               "achievement Progress {2} | oldProgress {3} | newProgress {4}",
               onlineID, record ? record->Id : "", record ? record->PercentCompleted : 0, oldProgress, newProgress));
    if (!record || record->IsCompleted) return;
    // Increment takes added steps, not a total: from 50 to 75, it is told 25. The record is then
    // set to 75, so that reporting the same value again sends nothing.
    _service.Increment(onlineID, newProgress - oldProgress);
    record->PercentCompleted = newProgress;
}

// The pointer leads into _achievementItems, so it must not be kept beyond the next change of
// sign-in, which clears them.
engine::PlatformAchievement* OnlineAchievements::getAchievement(const std::string& onlineID) {
    if (!_achievementItems) return nullptr;
    const auto record = std::ranges::find(*_achievementItems, onlineID, &engine::PlatformAchievement::Id);
    return record == _achievementItems->end() ? nullptr : &*record;
}
