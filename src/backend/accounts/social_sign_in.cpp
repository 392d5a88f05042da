/*
 * Signs the player in to the game services and keeps a copy of the account there. The two classes
 * share only the SocialUser: SocialService puts the sign-in state into it, and
 * SocialBackendUserSaver reacts to its changes. A sign-in starts a read, and a set SaveBackendUser
 * starts a write as soon as there is an account. Failed reads and writes set the flags for which
 * the start waits, too.
 */
#include "social_sign_in.hpp"

#include "backend/time_sync_service.hpp"
#include "engine/core/world.hpp"
#include "engine/records/preferences.hpp"
#include "engine/records/record_members.hpp"

using namespace engine;

static constexpr auto signInOnStartKey = "SocialConnectOnStart", saveName = "SocialBackendUser";
static constexpr int maxReads = 3;

// The form in which the account is written. onRead parses it as Credentials, so UserId and
// CurrentPin must have the same names in both.
struct AccountCopy {
    std::string UserId, CurrentPin;
    bool IsInitialized = true;
    DESCRIBE(AccountCopy, (UserId, CurrentPin, IsInitialized))
};

static void logRaised(const std::exception& error) {
    LogError(std::string("Error while opening game data: ") + error.what() + " | GooglePlaySavegameService");
}

// These two errors occur before any data is transferred.
static bool isFailureToOpen(CloudStatus status) {
    // Only the wording of the log depends on this.
    return status == CloudStatus::AuthenticationError || status == CloudStatus::BadInputError;
}

void SocialService::Initialize() {
    // Without a sign-in the current state is adopted, which also sets the flags for the start.
    if (SignInOnStart()) SignIn();
    else adopt(_platform.IsAuthenticated());
}

void SocialService::SignIn(Callback<bool> whenDone) {
    const auto finish = [self = Ref(this), whenDone](bool isSignedIn) {
        // The platform may answer after this service is gone; whenDone is then not called.
        if (!self) return;
        LogInfo(std::string("SOCIAL - Social Signed in | Success: ") + (isSignedIn ? "True" : "False"));
        self->adopt(isSignedIn);
        whenDone(isSignedIn);
    };
    if (_platform.IsAuthenticated()) {
        LogWarning("SOCIAL - The social user already is authenticated");
        return finish(true);
    }
    try {
        LogInfo("SOCIAL - Authenticate social user");
        _platform.Authenticate(finish);
    } catch (const std::exception& error) {
        LogError(std::string("Error while authenticating social user: ") + error.what() + " | SocialService");
        // An exception counts as a failed sign-in, so the caller still gets an answer.
        finish(false);
    }
}

void SocialService::SignOut() {
    _platform.SignOut();
    adopt(_platform.IsAuthenticated());
}

// Without a sign-in there is no copy in the cloud, so the start does not wait for one.
void SocialService::adopt(bool isSignedIn) {
    // A repeated sign-in must not discard the copy that was already read.
    if (isSignedIn && _user.SignedIn) return;
    _user.SaveBackendUser = false;
    _user.SocialBackendUser = std::nullopt;
    _user.SocialBackendUserChecked = !isSignedIn;
    _user.BackendUserDifferenceHandled = !isSignedIn;
    // Set last, because this change starts the read. Set earlier, it could let the lines above
    // erase what the read has found.
    _user.SignedIn = isSignedIn;
}

bool SocialService::SignInOnStart() const { return _preferences.GetNumber(signInOnStartKey) > 0; }
void SocialService::SetSignInOnStart(bool isWanted) { _preferences.SetNumber(signInOnStartKey, isWanted); }

SocialBackendUserSaver::SocialBackendUserSaver(SocialUser& social, const BackendUser& user, GameServices& platform,
                                               const TimeSyncService& clock, World& world)
    : _social(social), _user(user), _platform(platform), _clock(clock), _world(world) {
    Keep(social.SignedIn.Subscribe({this, &SocialBackendUserSaver::checkBackendUser}));
    Keep(social.SaveBackendUser.Subscribe({this, &SocialBackendUserSaver::checkSaveBackendUser}));
    // The account is watched as well, because a request to save may come before there is one.
    Keep(user.Subscribe({this, &SocialBackendUserSaver::checkSaveBackendUser}));
}

void SocialBackendUserSaver::checkBackendUser() {
    // A read that is still running also serves a new sign-in.
    if (_reads > 0 || !_social.SignedIn) return;
    _reads = 1;
    read();
}

void SocialBackendUserSaver::read() try {
    _platform.Read(saveName, {this, &SocialBackendUserSaver::onRead});
} catch (const std::exception& error) {
    logRaised(error);
    // An exception is handled like a failed answer, so it uses up one attempt.
    onRead(CloudStatus::InternalError, {});
}

void SocialBackendUserSaver::onRead(CloudStatus status, const CloudSave& save) {
    const bool isRead = status == CloudStatus::Success;
    // With _reads at 1 and 2, a failure raises the number and reads again. At 3 it gives up, so
    // there are three reads at most.
    if (!isRead && _reads++ < maxReads) return read();
    // Reset even if the player has signed out meanwhile, or the next sign-in would read nothing.
    _reads = 0;
    if (!_social.SignedIn) return;

    Credentials copy;
    if (isRead && !save.Bytes.empty()) Guard(typeid(*this), [&] { copy = FromJson<Credentials>(save.Bytes); });
    if (copy.IsInitialized()) {
        // BackendUserDifferenceHandled stays false here, since the copy may be of another account
        // than the running one.
        _social.SocialBackendUser = copy;
    } else if (isRead) {
        // The cloud has no usable copy, so the running account may fill it.
        _social.SaveBackendUser = true;
    } else {  // the cloud may hold a copy that could not be read, and that must not be overwritten
        LogError((isFailureToOpen(status)
                      ? "Opening save file from google play services backend for load failed! "
                      : "onBackenUserLoaded | Loading backend user from google play services backend failed! ") +
                 NameOf(status));
        _social.BackendUserDifferenceHandled = true;
    }
    // Set after the copy, so that a login waiting for this flag finds the copy in place.
    _social.SocialBackendUserChecked = true;
}

void SocialBackendUserSaver::checkSaveBackendUser() {
    if (!_social.SignedIn || !_social.SaveBackendUser || !_user.IsInitialized()) return;
    // Cleared before the write, so that a request made during it is not lost. A failed write is
    // not repeated by itself.
    _social.SaveBackendUser = false;
    const AccountCopy copy{_user.UserId(), _user.CurrentPin()};
    const CloudSave save{ToJson(copy), "Saved game at " + _clock.Now().ToText(), _world.Clock().Real};
    try {
        _platform.Write(saveName, save, {this, &SocialBackendUserSaver::onWritten});
    } catch (const std::exception& error) {
        logRaised(error);
        onWritten(CloudStatus::InternalError);
    }
}

void SocialBackendUserSaver::onWritten(CloudStatus status) {
    // Signing out has already reset the SocialUser, and a late answer must not fill it again.
    if (!_social.SignedIn) return;
    if (status == CloudStatus::Success) _social.SocialBackendUser = _user.Account();
    else if (isFailureToOpen(status))
        LogError("Opening save file from google play services backend for save failed! " + NameOf(status));
    else LogError("onSaved | Saving backend user to google play services backend failed! " + NameOf(status));
    // Also set after a failure, so that the start does not wait forever.
    _social.BackendUserDifferenceHandled = true;
}
