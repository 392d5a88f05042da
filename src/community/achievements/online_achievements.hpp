#pragma once
// Copies the progress of the tiers to the platform's achievements. Each tier is an achievement with 100 steps there.
#include "achievements.hpp"
#include "engine/platform/game_services.hpp"

struct SocialUser;

using PlatformAchievements = std::vector<engine::PlatformAchievement>;

// A platform that uses the keys of the tiers as ids. It takes the whole progress in each report, and not the steps that
// were added.
class AchievementService : public engine::Object {
public:
    explicit AchievementService(engine::GameServices& platform) : _platform(platform) {}

    virtual engine::SpriteName Icon() const { return {}; }
    virtual TextId Name() const { return {"="}; }
    virtual std::optional<std::string> GetOnlineID(const std::string& offlineID) const { return offlineID; }

    void LoadAchievements();
    bool Initialized() const { return _initialized; }
    engine::Event<const PlatformAchievements&> OnLoaded;

    void UnlockAchievement(const std::string& id) { ReportProgress(id, 100); }
    virtual void ReportProgress(const std::string& id, double progress);
    virtual void Increment(const std::string& /*id*/, int /*steps*/) {}
    void ShowUI(engine::Callback<> whenClosed) { _platform.ShowAchievements(std::move(whenClosed)); }

protected:
    engine::GameServices& _platform;

private:
    void onAchievementsLoaded(const std::optional<PlatformAchievements>& records);

    bool _initialized = false;
};

// The platform that this game uses. It has ids of its own, and is told how many steps are added.
class GoogleAchievementService : public AchievementService {
public:
    GoogleAchievementService(engine::GameServices& platform, const AchievementTemplates& templates);

    engine::SpriteName Icon() const override { return {"icons/achievements"}; }
    TextId Name() const override { return {"platform.name"}; }
    std::optional<std::string> GetOnlineID(const std::string& offlineID) const override;
    void ReportProgress(const std::string& id, double progress) override { _platform.ReportAchievement(id, progress); }
    void Increment(const std::string& id, int steps) override;

private:
    std::map<std::string, std::string> idDict;  // by the key of the tier in lower case
};

// Loads the platform's records at every sign-in. If the player's progress is higher, it sends the difference.
class OnlineAchievements : public engine::Hooks {
public:
    OnlineAchievements(AchievementService& service, const SocialUser& user, const ConfigService& config)
        : _service(service), _user(user), _config(config) {}

    bool Initialized() const { return _achievementItems.has_value(); }
    engine::Event<> OnLoaded;

    // Updates all three tiers; does nothing unless the player is signed in.
    void Report(const std::string& id, double value);
    double GetAchievementProgress(const std::string& onlineID);  // 0 to 100; -1 if the platform has no record
    void Submit(const std::string& onlineID, int oldProgress, int newProgress);

private:
    void Initialize() override;
    void onSignInChanged();
    void onLoaded(const PlatformAchievements& records);
    engine::PlatformAchievement* getAchievement(const std::string& onlineID);

    AchievementService& _service;
    const SocialUser& _user;
    const ConfigService& _config;
    // The loaded records, updated with everything that was sent since then.
    std::optional<PlatformAchievements> _achievementItems;
    engine::Subscription _loads, _signIns;
};
