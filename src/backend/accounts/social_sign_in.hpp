#pragma once
#include "backend_user.hpp"
#include "engine/core/container.hpp"
#include "engine/platform/game_services.hpp"

namespace engine {
class World;
}
class TimeSyncService;

// Whether the player is signed in to the device's game services, and what is known of the copy of the account there.
struct SocialUser {
    Observable<bool> SignedIn;
    Observable<std::optional<Credentials>> SocialBackendUser;  // the account in the cloud's copy, if it has one
    Observable<bool> SaveBackendUser;                          // asks for the running account to be written to the copy

    // The start waits for the first of these flags before it logs in, and for the second before it loads the save game.
    Observable<bool> SocialBackendUserChecked;
    Observable<bool> BackendUserDifferenceHandled;
};

// Signs the player in and out, and signs them in at every start if they have chosen that.
class SocialService : public engine::Object, public engine::Hooks {
public:
    SocialService(SocialUser& user, engine::GameServices& platform, engine::Preferences& preferences)
        : _user(user), _platform(platform), _preferences(preferences) {}

    void SignIn(engine::Callback<bool> whenDone = {});
    void SignOut();
    bool SignInOnStart() const;
    void SetSignInOnStart(bool isWanted);

    virtual bool ShouldShowSignInOutButton() const { return true; }
    virtual bool ShouldShowSocialAchievementsButton() const { return ShouldShowSignInOutButton(); }

private:
    void Initialize() override;
    void adopt(bool isSignedIn);

    SocialUser& _user;
    engine::GameServices& _platform;
    engine::Preferences& _preferences;
};

// Reads the copy of the account once for each sign-in, and writes it on request. If that fails, the start goes on.
class SocialBackendUserSaver : public engine::Object, public engine::Hooks, engine::Subscriber {
public:
    SocialBackendUserSaver(SocialUser& social, const BackendUser& user, engine::GameServices& platform,
                           const TimeSyncService& clock, engine::World& world);

private:
    void checkBackendUser();
    void read();
    void onRead(engine::CloudStatus status, const engine::CloudSave& save);
    void checkSaveBackendUser();
    void onWritten(engine::CloudStatus status);

    SocialUser& _social;
    const BackendUser& _user;
    engine::GameServices& _platform;
    const TimeSyncService& _clock;
    engine::World& _world;
    int _reads = 0;  // attempts made by the current check; 0 when none is running
};
