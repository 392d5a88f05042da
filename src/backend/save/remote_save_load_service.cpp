#include "remote_save_load_service.hpp"

#include "backend/accounts/backend_user.hpp"
#include "engine/records/record_members.hpp"

using namespace engine;

static constexpr auto containerKey = "LocalData";
static constexpr auto fallenBehind = "Increment smaller than expected.";

// The server stores a newer save game from another device.
static bool isOvertaken(const RequestError& error) { return error.responsCode == 409; }

static std::string tooEarly(const std::string& deed) {
    return "Trying to " + deed + " data before it's loaded completely";
}

bool RemoteSaveLoadService::mayUse(const char* deed) const {
    if (!_isLoaded) LogError(tooEarly(deed));
    return _isLoaded;
}

std::string RemoteSaveLoadService::GetText(const std::string& key) {
    const auto found = _data.Data.find(key);
    return mayUse("get") && found != _data.Data.end() ? found->second : "";
}

void RemoteSaveLoadService::SetText(const std::string& key, std::string text) {
    if (mayUse("set")) _data.Data[key] = std::move(text);
}

RemoteSaveLoadService::Stored RemoteSaveLoadService::Load() {
    _isLoaded = false;
    return LookAtStored().Then({this, &RemoteSaveLoadService::onLoaded}, {this, &RemoteSaveLoadService::onLoadFailed});
}

RemoteSaveLoadService::Stored RemoteSaveLoadService::LookAtStored() const {
    return _server.LoadGame<LocalData>(containerKey, "Data");
}

void RemoteSaveLoadService::Initialize(LocalData container) {
    _data = std::move(container);
    _lastData.reset();
    _isLoaded = true;
}

bool RemoteSaveLoadService::IsOfAnotherDevice(const LocalData& container) const {
    return container.DeviceId != _device.Id();
}

void RemoteSaveLoadService::onLoaded(const GetSaveGameResponse<LocalData>& answer) {
    const LocalData stored = answer.saveGame.value_or(LocalData());
    std::optional<LocalData> unsent = _unsent.Find();
    _isUnsent = unsent && unsent->Order().Includes(stored.Order());
    if (unsent && !_isUnsent) LogWarning("An unsent save is given up, for another device has saved since.");
    Initialize(_isUnsent ? std::move(*unsent) : stored);
    _lastData = answer.saveGame;
    _data.Increment = _saves;
    if (answer.saveGame && IsOfAnotherDevice(_data)) {
        HasUnhandledDeviceMismatchMessages = OnLoadingSucceededDeviceMismatch.IsEmpty();
        OnLoadingSucceededDeviceMismatch();
    }
    OnLoadingSucceeded();
}

void RemoteSaveLoadService::onLoadFailed(const RequestError& error) {
    LogError("Loading data from backend failed: " + error.message);
    OnLoadingFailed(error);
}

Request<SaveGameResponse> RemoteSaveLoadService::Save() {
    if (!_isLoaded) return _requests.Refuse<SaveGameResponse>({tooEarly("save")});
    if (!countSave()) return FailToSave(fallenBehind);
    return send().Then({this, &RemoteSaveLoadService::onSaved}, {this, &RemoteSaveLoadService::onSaveFailed});
}

Request<SaveGameResponse> RemoteSaveLoadService::send() {
    const auto onStored = [self = Ref(this), save = _data.Increment](const SaveGameResponse&) {
        if (self) self->onArrived(save);
    };
    const auto onFailed = [self = Ref(this)](const RequestError& error) {
        if (self && isOvertaken(error)) self->OnOvertaken();
    };
    return _server.SaveGame(containerKey, _data).Then(onStored, onFailed);
}

void RemoteSaveLoadService::onArrived(std::int64_t save) {
    if (save == _saves) _unsent.Forget();
    OnArrived(save);
}

// Nothing can be tried again after another device has saved, so nobody is asked to.
void RemoteSaveLoadService::onSaveFailed(const RequestError& error) {
    if (!isOvertaken(error)) OnSavingFailed(error);
}

Request<SaveGameResponse> RemoteSaveLoadService::FailToSave(const std::string& reason) {
    return _requests.Refuse<SaveGameResponse>({reason}).Then({}, {this, &RemoteSaveLoadService::onSaveFailed});
}

bool RemoteSaveLoadService::SaveSync(Waiting waiting, DeferredCallback<> onFailure) {
    if (!mayUse("save")) return false;
    if (!countSave()) {
        LogError(fallenBehind);
        onFailure();
        return false;
    }
    if (waiting == Waiting::No) {
        send().Then({}, [onFailure](const RequestError&) { onFailure(); });
        return false;
    }
    const bool hasArrived = _server.SaveGameSync(containerKey, _data, waiting, onFailure);
    if (hasArrived) onArrived(_data.Increment);
    return hasArrived;
}

void RemoteSaveLoadService::KeepForNextStart() {
    if (mayUse("save")) countSave();
}

void RemoteSaveLoadService::UpdateToBackend(DeferredCallback<> callback, DeferredCallback<RequestError> errorCallback) {
    const std::optional<LocalData> old = _lastData;
    if (!_isLoaded || !countSave()) {
        _requests.Refuse<BaseResponse>({_isLoaded ? fallenBehind : tooEarly("save")}).Then({}, errorCallback);
        return;
    }
    const auto onStored = [self = Ref(this), sent = _data, callback](const BaseResponse&) {
        if (self && self->_saves == sent.Increment) self->_lastData = sent;
        if (self) self->onArrived(sent.Increment);
        callback();
    };
    if (old) _server.UpdateGame(containerKey, *old, _data).Then(onStored, errorCallback);
    else _server.SaveGame(containerKey, _data).Then(onStored, errorCallback);
}

// Refuses to save a container that lacks earlier saves of this run, as it would undo them.
bool RemoteSaveLoadService::countSave() {
    if (_data.Increment < _saves) return false;
    _lastData.reset();
    ++_saves;
    ++_data.Increment;
    _data.CountSaveOf(_device.Id());
    _unsent.Keep(_data);
    OnSending(_data);
    return true;
}
