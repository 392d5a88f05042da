/*
 * Builds the requests that load, save, patch and delete the records under /savegame. The helpers
 * whole, loading and saving make the calls for entire records, while UpdateValues and LoadValues
 * reach single values inside one. Before a call is sent, refusalOf checks the key and the data, so
 * a bad argument ends as an error without reaching the server.
 */
#include "save_game_service.hpp"

#include "engine/records/encoding.hpp"
#include "engine/records/record_members.hpp"
#include "patch_request.hpp"

using namespace engine;

struct SaveGameRequest {
    // Holds a record that is JSON already. Write puts the text out as it is, whereas a plain
    // string member would be quoted and escaped. Text must therefore be one complete JSON value.
    struct AnyRecord {
        std::string Text;
        friend void Write(JsonWriter& writer, const AnyRecord& record) { writer.Token(record.Text); }
        friend bool Read(JsonReader& reader, const Json&, AnyRecord&) { return reader.Fail("it is only ever sent"); }
    };
    std::string key;
    AnyRecord saveGame;
    bool isSync;
    DESCRIBE(SaveGameRequest, (key, saveGame, isSync))
};

// Gives the reason why a request with this key and data cannot be sent; empty if it can.
std::optional<RequestError> SaveGameService::refusalOf(const std::string& key, bool hasData) {
    // The word null counts as a missing key, too. The key is judged before the data, so if both
    // are missing the error is 5001.
    const bool isKey = !key.empty() && key != "null";
    if (isKey && hasData) return {};
    LogError("SaveGameService SAVEGAME Error : " + (isKey ? "" : key));
    return isKey ? RequestError{"SaveData is null", "", 5000} : RequestError{"Key is null", "", 5001};
}

// Puts the text into the form used on the wire, where $type reads #type, before parsing it. The
// paths of a patch then use the names that the server sees.
Json SaveGameService::stored(std::string text) { return Json::Parse(MetajsonImplementation::ToWire(std::move(text))); }

Call SaveGameService::whole(RequestType type, const std::string& key) {
    return {.Type = type, .Path = Query("/savegame", {{"key", key}}), .Document = key};
}

Call SaveGameService::loading(const std::string& key, const std::string& requiredMember) const {
    Call call = whole(RequestType::Get, key);
    // The lambda copies what it needs because it runs after this function has returned. The user
    // id is the one at the time of the call, so an answer for another account is turned down.
    call.IsAnsweredBy = [key, requiredMember, userId = _requests.UserId()](const Json& answer) {
        const auto says = [&](const char* name, const std::string& text) {
            return answer.Find(name) && answer.Find(name)->Text == text;
        };
        const Json* const record = answer.Find("saveGame");
        if (!record || !says("id", userId) || !says("key", key)) return false;
        // Null has to be accepted first: it has no members, so the last test would refuse it and
        // an account with nothing stored could not load.
        return record->Kind == Json::Null || requiredMember.empty() || record->Find(requiredMember);
    };
    return call;
}

Call SaveGameService::saving(const std::string& key, std::string text, Waiting waiting) {
    // Only Waiting::UntilSent sets isSync; SaveGame passes Waiting::No and so sends false.
    const SaveGameRequest request{key, {std::move(text)}, waiting == Waiting::UntilSent};
    return {RequestType::Post, "/savegame", MetajsonImplementation::SerializeObject(request), Access::Player, key};
}

Request<UpdateSaveGameResponse> SaveGameService::UpdateValues(const std::string& key,
                                                              const std::vector<PatchObject>& patch) {
    const UpdateSaveGameRequest request{patch, key};
    return about<UpdateSaveGameResponse>(key, {RequestType::Post, "/savegame/values", ToJson(request)});
}

Request<LoadValuesResponse> SaveGameService::LoadValues(const std::string& key,
                                                        const std::vector<std::string>& values) {
    std::string path = Query("/savegame/values", {{"key", key}}) + "&values=";
    // Compares addresses and not texts, so a repeated first name still gets its comma. The names
    // gold and level give gold,level; an empty list leaves nothing after the equals sign.
    for (const std::string& name : values) path += (&name == &values.front() ? "" : ",") + EscapeForUrl(name);
    return about<LoadValuesResponse>(key, {RequestType::Get, path});
}

Request<DeleteSaveGameResponse> SaveGameService::DeleteGame(const std::string& key) {
    return about<DeleteSaveGameResponse>(key, whole(RequestType::Delete, key));
}

template struct engine::RecordText<SaveGameResponse>;
template struct engine::RecordText<GetSaveGameResponse<std::int64_t>>;
