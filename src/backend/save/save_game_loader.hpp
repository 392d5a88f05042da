#pragma once
#include "remote_save_load_service.hpp"

class AuthenticationService;
class BackendUser;
class SaveLoadService;

// Loads the save game at the start. An account without one begins with the save game that an older version of the game
// has stored on this device, if there is one.
class SaveGameLoader : public engine::Object {
public:
    SaveGameLoader(RemoteSaveLoadService& saves, const SaveLoadService& olderSave,
                   AuthenticationService& authentication, const BackendUser& user)
        : _saves(saves), _olderSave(olderSave), _authentication(authentication), _user(user) {}

    engine::Routine Load();  // ends in one of the next two events
    engine::Event<> OnLoadSuccess, OnLoadFailed;
    // The server reports that it is damaged, so trying again does not help.
    bool IsSaveDamaged() const { return _isSaveDamaged; }

    // For a player whose account cannot be opened. The callback gets true if there is a new account; the game must
    // then be restarted.
    engine::Routine StartNewAccount(engine::Callback<bool> whenDone);
    bool IsServerFull() const { return _isServerFull; }  // so there is no new account

private:
    Request<SaveGameResponse> uploadOlderSave();

    RemoteSaveLoadService& _saves;
    const SaveLoadService& _olderSave;
    AuthenticationService& _authentication;
    const BackendUser& _user;
    bool _isSaveDamaged = false, _isServerFull = false;
};
