#pragma once
#include "backend/endpoints/save_game_service.hpp"
#include "foundation/repository.hpp"
#include "local_data.hpp"

class DeviceIdHandler;

// Holds the save game while it is played, and keeps it on the server. Before it is loaded nothing is read or written.
class RemoteSaveLoadService : public engine::Object, public IDataRepository {
public:
    using Stored = Request<GetSaveGameResponse<LocalData>>;
    using Waiting = RequestHandler::Waiting;

    RemoteSaveLoadService(SaveGameService& server, RequestHandler& requests, DeviceIdHandler& device)
        : _server(server), _requests(requests), _device(device) {}

    std::string GetText(const std::string& key) override;
    void SetText(const std::string& key, std::string text) override;
    const LocalData& Container() const { return _data; }

    bool IsLoaded() const { return _isLoaded; }
    Stored Load();                         // an account that has never saved begins empty
    Stored LookAtStored() const;           // and leaves what is played as it is
    void Initialize(LocalData container);  // takes this one as loaded
    bool IsOfAnotherDevice(const LocalData& container) const;
    engine::Event<> OnLoadingSucceeded;
    engine::Event<RequestError> OnLoadingFailed;

    // The player has played on elsewhere. The flag keeps that for a view that is not listening yet.
    engine::Event<> OnLoadingSucceededDeviceMismatch;
    bool HasUnhandledDeviceMismatchMessages = false;

    Request<SaveGameResponse> Save();
    Request<SaveGameResponse> FailToSave(const std::string& reason);
    // True if it has surely arrived. It raises neither of these two events.
    bool SaveSync(Waiting waiting, engine::DeferredCallback<> onFailure = {});
    engine::Event<> OnSavingSucceeded;
    engine::Event<RequestError> OnSavingFailed;
    engine::Event<LocalData> OnSending;  // of both kinds

    // Sends only what differs from the container on the server; all of it while that one is not known for sure.
    void UpdateToBackend(engine::DeferredCallback<> callback, engine::DeferredCallback<RequestError> errorCallback);

private:
    bool mayUse(const char* deed) const;
    bool countSave();
    void onLoaded(const GetSaveGameResponse<LocalData>& answer);
    void onLoadFailed(const RequestError& error);
    void onSaved() { OnSavingSucceeded(); }
    void onSaveFailed(const RequestError& error) { OnSavingFailed(error); }

    SaveGameService& _server;
    RequestHandler& _requests;
    DeviceIdHandler& _device;
    LocalData _data;
    std::optional<LocalData> _lastData;  // as the server has it
    bool _isLoaded = false;
    std::int64_t _saves = 0;
};
