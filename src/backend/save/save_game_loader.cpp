#include "save_game_loader.hpp"

#include "backend/accounts/player_authenticator.hpp"
#include "older_save.hpp"

using namespace engine;

// Only the server's word that it has nothing lets a first save go out, however new the account may look.
Routine SaveGameLoader::Load() {
    const auto loading = _saves.Load();
    co_await loading;
    constexpr long unprocessable = 422;
    _isSaveDamaged = loading->Failure && loading->Failure->responsCode == unprocessable;
    if (loading->Failure) co_return OnLoadFailed();
    if (!loading->Answer.saveGame) {
        const auto saving = uploadOlderSave();
        co_await saving;
        if (saving->Failure) co_return OnLoadFailed();
    }
    OnLoadSuccess();
}

Routine SaveGameLoader::StartNewAccount(Callback<bool> whenDone) {
    const std::string before = _user.UserId();
    const auto creation = _authentication.CreateNewAccount();
    co_await creation;
    if (_user.UserId() == before) co_return whenDone(false);
    const auto saving = uploadOlderSave();  // if it fails, the next start does it
    co_await saving;
    whenDone(true);
}

Request<SaveGameResponse> SaveGameLoader::uploadOlderSave() {
    LocalData first = _olderSave.Load();
    first.Increment = _saves.Container().Increment;  // an upload that has failed does not bar the next one
    _saves.Initialize(std::move(first));
    return _saves.Save();
}
