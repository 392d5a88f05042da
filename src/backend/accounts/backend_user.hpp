#pragma once
#include "foundation/observable.hpp"
#include "token_store.hpp"

namespace engine {
class Files;
}

// What opens an account.
struct Credentials {
    std::string UserId, CurrentPin;

    bool IsInitialized() const { return !UserId.empty() && !CurrentPin.empty(); }
    bool operator==(const Credentials&) const = default;
    DESCRIBE(Credentials, (UserId, CurrentPin))
};

// The account of the running game. Id and PIN change together, so no watcher sees half of each.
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

// Keeps the account on this device, in the preferences and once more in a file.
class BackendUserService {
public:
    BackendUserService(BackendUser& user, ProtectedPreferences& preferences, JWTUtil& tokens, engine::Files& files,
                       engine::Secrets& secrets)
        : _user(user), _preferences(preferences), _tokens(tokens), _files(files), _secrets(secrets) {}

    bool TryLoad();
    bool HasStoredAccount() const;     // even if its files are damaged, or sealed with a key that this machine lacks
    std::string StoredUserId() const;  // empty if it is not known
    std::string UnfittingKeyFile() const;  // empty unless the stored PIN was sealed with another key than this one
    // The one way to change the account. Without a token, the stored one stays unless it is somebody else's. Other
    // credentials that were stored before are set aside.
    void SaveUserCredentials(const Credentials& account, const std::string& token = "");

    // A running game never changes its account: it leaves a note for the next start.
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

// Tells this installation from the player's others.
class DeviceIdHandler {
public:
    explicit DeviceIdHandler(engine::Preferences& preferences) : _preferences(preferences) {}
    std::string Id();

private:
    engine::Preferences& _preferences;
};
