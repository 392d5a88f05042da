/*
 * Replaces the cloud copy for stores that keep none, by answering at once or by presenting the
 * running account as the copy.
 */
#include "store_variants.hpp"

void AmazonSavegameService::Read(const std::string&,
                                 engine::Callback<engine::CloudStatus, engine::CloudSave> whenDone) {
    engine::LogError("AmazonSavegameService:OpenGameData shouldn't be called.");
    engine::LogError("AmazonSavegameService:LoadGameData shouldn't be called.");
    // Success with an empty save means that there is no copy, so the reader neither tries again
    // nor logs a failed read.
    whenDone(engine::CloudStatus::Success, {});
}

void AmazonSavegameService::Write(const std::string&, const engine::CloudSave&,
                                  engine::Callback<engine::CloudStatus> whenDone) {
    engine::LogError("AmazonSavegameService:OpenGameData shouldn't be called.");
    engine::LogError("AmazonSavegameService:SaveGame shouldn't be called.");
    whenDone(engine::CloudStatus::Success);
}

engine::Routine SteamManagerInstaller::leave() {
    // Waiting a frame keeps the node from being destroyed inside its own OnStart.
    co_await engine::NextFrame();
    Owner().Destroy();
}

void GameCenterSocialBackendUserSaver::Initialize() {
    const engine::Callback<> check{this, &GameCenterSocialBackendUserSaver::checkBackendUser};
    Keep(_social.SignedIn.Subscribe(check));
    // A new sign-in clears the copy and this flag, so both are watched to fill them again.
    Keep(_social.SocialBackendUserChecked.Watch(check));
    Keep(_social.SaveBackendUser.Watch({this, &GameCenterSocialBackendUserSaver::checkSaveBackendUser}));
}

void GameCenterSocialBackendUserSaver::checkBackendUser() {
    // Filled before the flag is set, for those who wait for the flag.
    _social.SocialBackendUser = _user.Account();
    _social.SocialBackendUserChecked = true;
}
