#include "saves.hpp"

#include <algorithm>

#include "backend/save/save_order.hpp"
#include "clock.hpp"
#include "database.hpp"
#include "json_patch.hpp"

namespace server {

using engine::Json;

static constexpr int maxKeys = 32;    // greatest number of keys of an account
static constexpr int maxNames = 100;  // greatest number of names in a request
// Greatest size of all values of an account together. Its matches, chat messages and answers need the rest.
static constexpr int maxSavesBytes = Saves::MaxAccountBytes / 4 * 3;
static constexpr auto overtaken = "another device has saved since";
static constexpr std::size_t maxPatchedBytes = 2 << 20;  // a larger save game can only be replaced as a whole

Saves::Saves(Routes& routes, Database& database, const Clock& clock) : _database(database), _clock(clock) {
    using enum Access;
    routes.Add("GET /savegame", Player, this, &Saves::load);
    routes.Add("POST /savegame", Player, this, &Saves::save);
    routes.Add("DELETE /savegame", Player, this, &Saves::remove);
    routes.Add("GET /savegame/values", Player, this, &Saves::loadValues);
    routes.Add("POST /savegame/values", Player, [this](const Call& call) { return patch(call.UserId, call.Body()); });
    routes.Add("POST /admin/values", Administrator,
               [this](const Call& call) { return patch(call.Query.Name("userId"), call.Body()); });
}

std::optional<std::string> Saves::stored(const std::string& account, const std::string& key) const {
    return _database.First<std::string>("SELECT json FROM saves WHERE account = ? AND key = ?", account, key);
}

void Saves::store(const std::string& account, const std::string& key, const std::string& json) {
    const auto bytes = [&] {
        return *_database.First<double>("SELECT total(length(json)) FROM saves WHERE account = ?", account);
    };
    const double before = bytes();
    _database.Run("REPLACE INTO saves (account, key, json) VALUES (?, ?, ?)", account, key, json);
    if (_database.First<int>("SELECT count(*) FROM saves WHERE account = ?", account) > maxKeys)
        throw Refusal("the account has too many keys");
    const double after = bytes();
    if (after > maxSavesBytes && after >= before) throw Refusal("the account has no more space", 413);
}

Answer Saves::load(const Call& call) const {
    const std::string key = call.Query.Name("key");
    const std::string json = stored(call.UserId, key).value_or("null");
    try {
        ParseShort(json);
    } catch (const engine::JsonError& error) {
        throw Refusal(std::string("the stored save game is damaged: ") + error.what(), 422);
    }
    return Reply().With("id", call.UserId).With("key", key).WithJson("saveGame", json);
}

// What tells the order of two save games. Other values have none of it, so they can always be replaced.
static SaveOrder orderOf(const Json& value) {
    SaveOrder order;
    const Json *const device = value.Find("DeviceId"), *const data = value.Find("Data");
    const Json* const counts = data ? data->Find(SaveOrder::Key) : nullptr;
    if (device) order.DeviceId = device->Text;
    if (counts) order.Counts = counts->Text;
    return order;
}

void Saves::refuseOutdated(const std::string& account, const std::string& key, const Json& value) const {
    const std::string before = stored(account, key).value_or("null");
    SaveOrder last;
    try {
        last = orderOf(Json::Parse(before));
    } catch (const engine::JsonError&) {
        return;  // a damaged save game may be replaced
    }
    if (!orderOf(value).Includes(last)) throw Refusal(overtaken, 409);
}

Answer Saves::save(const Call& call) {
    const Fields body = call.Body();
    refuseOutdated(call.UserId, body.Name("key"), body.Any("saveGame"));
    store(call.UserId, body.Name("key"), engine::ToJson(body.Any("saveGame")));
    _database.Run("UPDATE accounts SET seen = ? WHERE id = ?", _clock.Now(), call.UserId);
    return Reply().With("modifiedCount", 1).With("key", body.Name("key"));
}

Answer Saves::remove(const Call& call) {
    const std::string key = call.Query.Name("key");
    const int count = _database.Run("DELETE FROM saves WHERE account = ? AND key = ?", call.UserId, key);
    return Reply().With("id", call.UserId).With("deletedEntries", count).With("key", key);
}

Answer Saves::loadValues(const Call& call) const {
    const std::vector<std::string> wanted = Split(call.Query.Text("values", 4096), ',');
    if (wanted.size() > maxNames) throw Refusal("these are too many names");
    Json entries = ParseShort(stored(call.UserId, call.Query.Name("key")).value_or("{}"));
    if (entries.Kind != Json::Object) entries = {Json::Object};
    std::erase_if(entries.Parts, [&](const auto& entry) { return std::ranges::count(wanted, entry.first) == 0; });
    return Reply().With("entries", entries);
}

Answer Saves::patch(const std::string& account, const Fields& body) {
    const auto before = stored(account, body.Name("key"));
    if (!before) throw Refusal("nothing is stored under this key");
    if (before->size() > maxPatchedBytes) throw Refusal("the save game is too large for a patch", 413);
    const Json& operations = body.Any("patchJson");
    // The paths of the changes begin with /saveGame.
    Json wrapper{Json::Object, "", {{"saveGame", ParseShort(*before)}}};
    const SaveOrder last = orderOf(wrapper.Parts.front().second);
    ApplyPatch(wrapper, operations);
    // The result must pass the checks for a whole save game, or it could perhaps never be read again.
    const Fields result = Fields::FromJson(engine::ToJson(wrapper));
    const Json& patched = result.Any("saveGame");
    // A device that does not know the last save would mix its changes with those of the other device.
    const SaveOrder order = orderOf(patched);
    if (order.Counts != last.Counts && !order.IncludesLastSaveOf(last)) throw Refusal(overtaken, 409);
    store(account, body.Name("key"), engine::ToJson(patched));
    return Reply().With("updatedValues", int(operations.Parts.size()));
}

}
