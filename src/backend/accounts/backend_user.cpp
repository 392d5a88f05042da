#include "backend_user.hpp"

#include "engine/core/assign.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/ciphers.hpp"
#include "engine/records/preferences.hpp"
#include "engine/records/record_members.hpp"
#include "engine/records/secrets.hpp"

using namespace engine;

static constexpr auto idKey = "USER_ID", pinKey = "USER_PIN", fileName = "user.cry";
static constexpr auto deviceKey = "DEVICE_ID", machineKey = "DEVICE_ID_MADE_ON";
static constexpr auto nextIdKey = "LOGINSERVICE_USER_ID", nextPinKey = "LOGINSERVICE_USER_PIN",
                      nextTokenKey = "LOGINSERVICE_USER_TOKEN";

struct AccountFile {
    std::string _userId, _currentPin;
    DESCRIBE(AccountFile, (_userId, _currentPin))
};

bool BackendUserService::TryLoad() {
    Credentials account = read(idKey, pinKey);
    if (!account.IsInitialized()) account = readFile();
    if (account.IsInitialized()) SaveUserCredentials(account);
    return account.IsInitialized();
}

bool BackendUserService::HasStoredAccount() const {
    return (_preferences.All.Has(idKey) && _preferences.All.Has(pinKey)) || _files.Has(fileName) ||
           _preferences.All.WereEverDamaged();
}

std::string BackendUserService::StoredUserId() const { return _preferences.All.GetText(idKey); }

std::string BackendUserService::UnfittingKeyFile() const {
    return _preferences.All.Has(pinKey) && _preferences.Get(pinKey).empty() ? _secrets.KeyFile().string() : "";
}

Credentials BackendUserService::read(const char* id, const char* pin) const {
    return {_preferences.All.GetText(id), _preferences.Get(pin)};
}

Credentials BackendUserService::readFile() const try {
    if (!_files.Has(fileName)) return {};
    const std::string text = _secrets.Reveal(_files.Read(fileName));
    if (text.empty()) {
        LogWarning("Couldn't establish user, file was empty.");
        return Credentials();
    }
    const AccountFile file = StringSerializationAPI::Deserialize<AccountFile>(text).value_or(AccountFile());
    return {file._userId, file._currentPin};
} catch (const std::exception& error) {
    LogError(std::string("Userdata load failed: ") + error.what());
    return {};
}

// Watchers are notified last, so that their requests already use the new token.
void BackendUserService::SaveUserCredentials(const Credentials& account, const std::string& token) {
    const bool isChanged = engine::Assign(_user._account, account);
    if (account.IsInitialized()) save(token);
    if (isChanged) _user.notifyObservers();
}

void BackendUserService::save(const std::string& token) try {
    const bool isTheStoredOne = _preferences.All.GetText(idKey) == _user.UserId();
    const std::string valid = token.empty() && isTheStoredOne ? _tokens.GetUserToken() : token;
    const bool isReplacing = read(idKey, pinKey) != _user.Account() && readFile() != _user.Account();
    if (isReplacing && _preferences.All.Has(pinKey)) _preferences.All.KeepCopy();
    _preferences.Set(pinKey, _user.CurrentPin());
    _preferences.All.SetText(idKey, _user.UserId());
    if (valid.empty()) _tokens.DeleteUserToken();
    else _tokens.SaveUserToken(valid);
    _preferences.All.Flush();
    if (isReplacing && _files.Has(fileName)) _files.Move(fileName, _files.FreeName(std::string(fileName) + ".old"));
    const AccountFile file{_user.UserId(), _user.CurrentPin()};
    _files.Write(fileName, _secrets.Protect(StringSerializationAPI::Serialize(file)));
} catch (const std::exception& error) {
    LogError(std::string("Userdata save failed: ") + error.what());
    LogError("Saving newly created account failed");
}

void BackendUserService::SavePendingSwitch(const Credentials& account, const std::string& token) {
    _preferences.All.SetText(nextIdKey, account.UserId);
    _preferences.Set(nextPinKey, account.CurrentPin);
    _preferences.Set(nextTokenKey, token);
    _preferences.All.Flush();
}

bool BackendUserService::HasPendingSwitch() const {
    return read(nextIdKey, nextPinKey).IsInitialized() && _preferences.All.Has(nextTokenKey);
}

void BackendUserService::AdoptPendingSwitch() {
    const Credentials account = read(nextIdKey, nextPinKey);
    const std::string token = _preferences.Get(nextTokenKey);
    for (const char* key : {nextIdKey, nextPinKey, nextTokenKey}) _preferences.All.Delete(key);
    SaveUserCredentials(account, token);
}

// An id that was stored before its machine was noted stays, for it may well be from here.
DeviceIdHandler::DeviceIdHandler(Preferences& preferences, const DeviceInfo& device)
    : _id(preferences.GetText(deviceKey)) {
    const std::string madeOn = preferences.GetText(machineKey);
    if (!_id.empty() && (!device.HasLastingId || madeOn == device.Id)) return;
    if (!madeOn.empty()) {  // each machine finds its own id again
        const std::string otherKey = deviceKey + std::string("_OF_");
        preferences.SetText(otherKey + madeOn, _id);
        _id = preferences.GetText(otherKey + device.Id);
    }
    if (_id.empty()) _id = NewGuid();
    preferences.SetText(deviceKey, _id);
    if (device.HasLastingId) preferences.SetText(machineKey, device.Id);
    // If the disk is full, the game must still be saved to the server.
    Guard(typeid(*this), [&] { preferences.Flush(); });
}
