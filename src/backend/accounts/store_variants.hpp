#pragma once
// What the builds for other stores bind in place of SocialService and SocialBackendUserSaver. None of these stores
// keeps a copy of the account.
#include "engine/core/node.hpp"
#include "social_sign_in.hpp"

// Game services that contact no platform: every sign-in fails, and Read and Write succeed without storing anything.
class AmazonSavegameService : public engine::GameServices {
public:
    bool IsAuthenticated() const override { return false; }
    void Authenticate(engine::Callback<bool> whenDone) override { whenDone(false); }
    void SignOut() override {}
    void Read(const std::string& name, engine::Callback<engine::CloudStatus, engine::CloudSave> whenDone) override;
    void Write(const std::string& name, const engine::CloudSave& save,
               engine::Callback<engine::CloudStatus> whenDone) override;
    void LoadAchievements(engine::Callback<std::optional<std::vector<engine::PlatformAchievement>>>) override {}
    void IncrementAchievement(const std::string&, int) override {}
    void ReportAchievement(const std::string&, double) override {}
    void ShowAchievements(engine::Callback<> whenClosed) override { whenClosed(); }
};

// The player is never signed in, and signing out always succeeds.
class AmazonSocialService : public SocialService {
public:
    AmazonSocialService(SocialUser& user, AmazonSavegameService& platform, engine::Preferences& preferences)
        : SocialService(user, platform, preferences) {}

    bool ShouldShowSignInOutButton() const override { return false; }
};

class AmazonSocialBackendUserSaver : public SocialBackendUserSaver {
public:
    AmazonSocialBackendUserSaver(SocialUser& social, const BackendUser& user, AmazonSavegameService& platform,
                                 const TimeSyncService& clock, engine::World& world)
        : SocialBackendUserSaver(social, user, platform, clock, world) {}
};

struct SteamSavegameService {
    void OpenGameData() {}
    void LoadGameData() {}
    void SaveGame() {}
};

// Neither reads nor writes a copy, and leaves the SocialUser as it is.
class SteamSocialBackendUserSaver : public engine::Hooks {
    void Initialize() override { engine::LogInfo("SocialBackendUserSaver Init"); }
};

// Removes its node one frame after the start. The design data cannot name it, because this build has another store.
class SteamManagerInstaller : public engine::Component {
    void OnStart() override { Start(leave()); }
    engine::Routine leave();
    DESCRIBE(SteamManagerInstaller, ())
};

// The copy is always the running account, so there is never anything to write.
class GameCenterSocialBackendUserSaver : public engine::Object, public engine::Hooks, engine::Subscriber {
public:
    GameCenterSocialBackendUserSaver(SocialUser& social, const BackendUser& user) : _social(social), _user(user) {}

private:
    void Initialize() override;
    void checkBackendUser();
    void checkSaveBackendUser() { _social.SaveBackendUser = false; }

    SocialUser& _social;
    const BackendUser& _user;
};
