#pragma once
#include "remote_save_load_service.hpp"

class AuthenticationService;
class BackendUser;
class SaveLoadService;

// Brings the save game at the start. An account without one begins with what an older version of the game has kept on
// this device, if anything.
class SaveGameLoader : public engine::Object {
public:
    SaveGameLoader(RemoteSaveLoadService& saves, const SaveLoadService& olderSave,
                   AuthenticationService& authentication, const BackendUser& user)
        : _saves(saves), _olderSave(olderSave), _authentication(authentication), _user(user) {}

    engine::Routine Load();  // ends in one of these
    engine::Event<> OnLoadSuccess, OnLoadFailed;
    bool IsSaveDamaged() const { return _isSaveDamaged; }  // the server says so: trying again does not help

    // For a player whose account the server refuses. Tells whether there is a new one, with which to restart.
    engine::Routine StartNewAccount(engine::Callback<bool> whenDone);

private:
    Request<SaveGameResponse> uploadOlderSave();

    RemoteSaveLoadService& _saves;
    const SaveLoadService& _olderSave;
    AuthenticationService& _authentication;
    const BackendUser& _user;
    bool _isSaveDamaged = false;
};
