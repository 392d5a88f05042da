/*
 * Loads, saves, patches and deletes the records of an account, and declares the answers to these
 * requests. The templates turn the caller's type into JSON text with textOf, and the plain helpers
 * build a Call from it. The call then passes through about, which either executes it or returns a
 * Request that is refused. SaveGameSync makes the same check itself, because it returns a bool.
 * UpdateGame goes through UpdateValues after comparing the two values.
 */
#pragma once
#include "client.hpp"
#include "json_patch.hpp"

template <class T> struct GetSaveGameResponse : BaseResponse {
    std::string id;
    std::optional<T> saveGame;  // empty if nothing was ever stored
    std::string key;

    // An answer that reports a failure is not usable here, whereas LoginResponse accepts one.
    bool IsUsable() const { return success; }
    DESCRIBE(GetSaveGameResponse, (id, saveGame, key), BaseResponse)
};
struct SaveGameResponse : BaseResponse {
    int modifiedCount = 0;
    std::string key;

    bool IsUsable() const { return success; }
    DESCRIBE(SaveGameResponse, (modifiedCount, key), BaseResponse)
};
struct DeleteSaveGameResponse : BaseResponse {
    std::string id;
    int deletedEntries = 0;
    std::string key;
    DESCRIBE(DeleteSaveGameResponse, (id, deletedEntries, key), BaseResponse)
};
struct UpdateSaveGameResponse : BaseResponse {
    int updatedValues = 0;
    DESCRIBE(UpdateSaveGameResponse, (updatedValues), BaseResponse)
};
// The values stay as Json, because each name can stand for a value of another type.
struct LoadValuesResponse : BaseResponse {
    std::map<std::string, engine::Json> entries;
    DESCRIBE(LoadValuesResponse, (entries), BaseResponse)
};

// The records that the server stores for an account, one for each key. Loads and saves of the same key keep their
// order.
class SaveGameService : public BackendClient {
public:
    using BackendClient::BackendClient;
    using Waiting = RequestHandler::Waiting;

    // The request fails unless the answer names this account and this key, and holds a record or an explicit null. A
    // record that lacks `requiredMember` is an error, too.
    template <class T>
    Request<GetSaveGameResponse<T>> LoadGame(const std::string& key, const std::string& requiredMember = "") {
        // There is no data to check when loading, so hasData keeps its default and only the key
        // can lead to a refusal.
        return about<GetSaveGameResponse<T>>(key, loading(key, requiredMember));
    }
    template <class T> Request<SaveGameResponse> SaveGame(const std::string& key, const T& data) {
        // The text is made before about checks anything, so an empty optional is serialized first
        // and then refused.
        return about<SaveGameResponse>(key, saving(key, textOf(data), Waiting::No), isGiven(data));
    }
    template <class T>
    bool SaveGameSync(const std::string& key, const T& data, Waiting waiting,
                      engine::DeferredCallback<> onFailure = {}) {
        // A refused save returns false without passing onFailure on, so the caller has to act on
        // the result as well as on the callback.
        if (refusalOf(key, isGiven(data))) return false;
        return _requests.SendAndForget(saving(key, textOf(data), waiting), waiting, onFailure);
    }
    // Sends only the differences between the two values.
    template <class T> Request<UpdateSaveGameResponse> UpdateGame(const std::string& key, const T& old, const T& now) {
        // The old value must be what the server holds, since the steps for lists count positions
        // in it. Changing gold from 5 to 7 gives one step that replaces /saveGame/gold with 7.
        // Equal values give an empty patch, which is still sent.
        return UpdateValues(key, DiffUtil::GetPatchJson(stored(textOf(old)), stored(textOf(now))));
    }
    Request<UpdateSaveGameResponse> UpdateValues(const std::string& key, const std::vector<PatchObject>& patch);
    Request<LoadValuesResponse> LoadValues(const std::string& key, const std::vector<std::string>& values);
    Request<DeleteSaveGameResponse> DeleteGame(const std::string& key);

private:
    static std::optional<RequestError> refusalOf(const std::string& key, bool hasData);
    // Only a type with has_value, such as std::optional, can count as missing. Zero or an empty
    // string is data like any other.
    template <class T> static bool isGiven(const T& data) {
        if constexpr (requires { data.has_value(); }) return data.has_value();
        else return true;
    }
    static std::string textOf(const auto& data) { return engine::StringSerializationAPI::SerializeObject(data); }
    static engine::Json stored(std::string text);
    static Call whole(RequestType type, const std::string& key);
    Call loading(const std::string& key, const std::string& requiredMember) const;
    static Call saving(const std::string& key, std::string text, Waiting waiting);

    // Both outcomes are a Request of the same type, so callers handle a refusal in the same way as
    // a failed request.
    template <class T> Request<T> about(const std::string& key, Call call, bool hasData = true) {
        const std::optional<RequestError> refusal = refusalOf(key, hasData);
        return refusal ? _requests.Refuse<T>(*refusal) : _requests.Execute<T>(std::move(call));
    }
};
