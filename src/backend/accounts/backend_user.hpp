#pragma once
#include "foundation/observable.hpp"
#include "token_store.hpp"

namespace engine {
class DeviceInfo;
class Files;
}

// The id and PIN that open an account.
struct Credentials {
    std::string UserId, CurrentPin;

    bool IsInitialized() const { return !UserId.empty() && !CurrentPin.empty(); }
    bool operator==(const Credentials&) const = default;
    DESCRIBE(Credentials, (UserId, CurrentPin))
};

// The account of the running game. Id and PIN change together, so watchers never see a new id with an old PIN.
class BackendUser : public ObservableObject {
public:
    const Credentials& Account() const { return _account; }
    const std::string& UserId() const { return _account.UserId; }
    const std::string& CurrentPin() const { return _account.CurrentPin; }
    bool IsInitialized() const { return _account.IsInitialized(); }

private:
    friend class BackendUserService;
    Credentials _account;
};

// Stores the account on this device, both in the preferences and in a file.
class BackendUserService {
public:
    BackendUserService(BackendUser& user, ProtectedPreferences& preferences, JWTUtil& tokens, engine::Files& files,
                       engine::Secrets& secrets)
        : _user(user), _preferences(preferences), _tokens(tokens), _files(files), _secrets(secrets) {}

    bool TryLoad();
    // Whether this device has an account. True even if its files are damaged, or encrypted with a key that this machine
    // lacks.
    bool HasStoredAccount() const;
    std::string StoredUserId() const;  // empty if it is not known
    // The path of the key file if it cannot decrypt the stored PIN; otherwise empty.
    std::string UnfittingKeyFile() const;
    // The only way to change the account. Without a token, the stored one is kept if it belongs to this account. A
    // different account that was stored before is kept in a copy.
    void SaveUserCredentials(const Credentials& account, const std::string& token = "");

    // A running game never changes its account. This stores the new one for the next start.
    void SavePendingSwitch(const Credentials& account, const std::string& token);
    bool HasPendingSwitch() const;
    void AdoptPendingSwitch();

private:
    Credentials read(const char* idKey, const char* pinKey) const;
    Credentials readFile() const;
    void save(const std::string& token);

    BackendUser& _user;
    ProtectedPreferences& _preferences;
    JWTUtil& _tokens;
    const engine::Files& _files;
    engine::Secrets& _secrets;
};

// Identifies this installation among all devices of the player. If its data folder is used on another machine, too, it
// has another id there, so that the server can tell the two apart.
class DeviceIdHandler {
public:
    DeviceIdHandler(engine::Preferences& preferences, const engine::DeviceInfo& device);
    const std::string& Id() const { return _id; }

private:
    std::string _id;
};
