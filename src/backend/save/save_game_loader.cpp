#include "save_game_loader.hpp"

#include "backend/accounts/player_authenticator.hpp"
#include "older_save.hpp"

using namespace engine;

// A first save is sent only if the server has answered that it has none, even if the account is new.
Routine SaveGameLoader::Load() {
    const auto loading = _saves.Load();
    co_await loading;
    constexpr long unprocessable = 422;
    _isSaveDamaged = loading->Failure && loading->Failure->responsCode == unprocessable;
    if (loading->Failure) co_return OnLoadFailed();
    if (_saves.IsUnsent()) {
        const auto saving = _saves.Save();  // if it fails, it stays on this device, and the next save includes it
        co_await saving;
    } else if (!loading->Answer.saveGame) {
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
    _isServerFull = AuthenticationService::IsServerFull(creation);
    if (_user.UserId() == before) co_return whenDone(false);
    const auto saving = uploadOlderSave();  // if it fails, the next start repeats it
    co_await saving;
    whenDone(true);
}

Request<SaveGameResponse> SaveGameLoader::uploadOlderSave() {
    LocalData first = _olderSave.Load();
    // An earlier upload may have failed; without this number, the next one would be refused.
    first.Increment = _saves.Container().Increment;
    _saves.Initialize(std::move(first));
    return _saves.Save();
}
