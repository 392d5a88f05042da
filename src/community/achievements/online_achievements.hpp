#pragma once
// The mirror of the tiers at the platform, where each is an achievement of 100 steps.
#include "achievements.hpp"
#include "engine/platform/game_services.hpp"

struct SocialUser;

using PlatformAchievements = std::vector<engine::PlatformAchievement>;

// A platform that knows the tiers under their own keys, and takes whole reports but no steps.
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

// The platform of this build: it has ids of its own, and counts in steps.
class GoogleAchievementService : public AchievementService {
public:
    GoogleAchievementService(engine::GameServices& platform, const AchievementTemplates& templates);

    engine::SpriteName Icon() const override { return {"icons/achievements"}; }
    TextId Name() const override { return {"platform.name"}; }
    std::optional<std::string> GetOnlineID(const std::string& offlineID) const override;
    void ReportProgress(const std::string& id, double progress) override { _platform.ReportAchievement(id, progress); }
    void Increment(const std::string& id, int steps) override;

private:
    std::map<std::string, std::string> idDict;  // by the tier's key in small letters
};

// Loads the platform's percentages at every sign-in, and sends it what the player has gained beyond them.
class OnlineAchievements : public engine::Hooks {
public:
    OnlineAchievements(AchievementService& service, const SocialUser& user, const ConfigService& config)
        : _service(service), _user(user), _config(config) {}

    bool Initialized() const { return _achievementItems.has_value(); }
    engine::Event<> OnLoaded;

    void Report(const std::string& id, double value);            // to all three tiers, if the player is signed in
    double GetAchievementProgress(const std::string& onlineID);  // 0 to 100; -1 without a record
    void Submit(const std::string& onlineID, int oldProgress, int newProgress);

private:
    void Initialize() override;
    void onSignInChanged();
    void onLoaded(const PlatformAchievements& records);
    engine::PlatformAchievement* getAchievement(const std::string& onlineID);

    AchievementService& _service;
    const SocialUser& _user;
    const ConfigService& _config;
    std::optional<PlatformAchievements> _achievementItems;  // as loaded, plus what was sent since
    engine::Subscription _loads, _signIns;
};
