#pragma once
#include "backend/endpoints/save_game_service.hpp"
#include "foundation/repository.hpp"
#include "unsent_save.hpp"

class DeviceIdHandler;

// Holds the save game while the game runs, and saves it to the server. Each save stays on the device until it has
// arrived; the next start continues with it, unless another device has saved since. Nothing can be read or written
// before the save game is loaded.
class RemoteSaveLoadService : public engine::Object, public IDataRepository {
public:
    using Stored = Request<GetSaveGameResponse<LocalData>>;
    using Waiting = RequestHandler::Waiting;

    RemoteSaveLoadService(SaveGameService& server, RequestHandler& requests, DeviceIdHandler& device,
                          UnsentSave& unsent)
        : _server(server), _requests(requests), _device(device), _unsent(unsent) {}

    std::string GetText(const std::string& key) override;
    void SetText(const std::string& key, std::string text) override;
    const LocalData& Container() const { return _data; }

    bool IsLoaded() const { return _isLoaded; }
    Stored Load();                         // for an account that has never saved, the save game is empty
    Stored LookAtStored() const;           // reads the save game on the server without replacing the one in use
    void Initialize(LocalData container);  // uses this save game as if it had been loaded
    bool IsOfAnotherDevice(const LocalData& container) const;
    bool IsUnsent() const { return _isUnsent; }  // the loaded save game was on this device only, and is to be saved
    engine::Event<> OnLoadingSucceeded;
    engine::Event<RequestError> OnLoadingFailed;

    // Raised when another device has saved last. The flag is set if nobody has subscribed yet, for a view that comes
    // later.
    engine::Event<> OnLoadingSucceededDeviceMismatch;
    bool HasUnhandledDeviceMismatchMessages = false;

    // Asks for all records of the running game, before a save that must have them. Throws if there can be no such save.
    engine::Event<> OnCollecting;
    Request<SaveGameResponse> Save();
    Request<SaveGameResponse> FailToSave(const std::string& reason);
    // Returns true if the save has certainly arrived. It raises neither of the next two events.
    bool SaveSync(Waiting waiting, engine::DeferredCallback<> onFailure = {});
    void KeepForNextStart();  // saves on this device only
    engine::Event<> OnSavingSucceeded;
    engine::Event<RequestError> OnSavingFailed;
    engine::Event<LocalData> OnSending;     // raised for every save, even if it stays on this device
    engine::Event<std::int64_t> OnArrived;  // passes the Increment of the save that the server has now
    engine::Event<> OnOvertaken;            // another device has saved since; the server refuses the saves of this run

    // Sends only the differences to the save game on the server, or all of it while the server's state is not known.
    void UpdateToBackend(engine::DeferredCallback<> callback, engine::DeferredCallback<RequestError> errorCallback);

private:
    bool mayUse(const char* deed) const;
    bool countSave();
    Request<SaveGameResponse> send();
    void onArrived(std::int64_t save);
    void onLoaded(const GetSaveGameResponse<LocalData>& answer);
    void onLoadFailed(const RequestError& error);
    void onSaved() { OnSavingSucceeded(); }
    void onSaveFailed(const RequestError& error);

    SaveGameService& _server;
    RequestHandler& _requests;
    DeviceIdHandler& _device;
    UnsentSave& _unsent;
    LocalData _data;
    std::optional<LocalData> _lastData;  // the save game on the server; empty if it is not known
    bool _isLoaded = false;
    bool _isUnsent = false;
    std::int64_t _saves = 0;
};
