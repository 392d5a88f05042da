#include "content.hpp"

#include <algorithm>

#include "database.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/date_time.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/files.hpp"
#include "engine/records/hashes.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/config_check.hpp"
#include "foundation/config/meta_info.hpp"
#include "foundation/config/version.hpp"
#include "seeds.hpp"

namespace server {

namespace fs = std::filesystem;
using engine::Json;

// The entries of a folder by their names. A name from a request is looked up here, and never becomes part of a path.
static std::map<std::string, fs::path> entriesOf(const fs::path& folder) {
    std::map<std::string, fs::path> entries;
    if (fs::is_directory(folder))
        for (const auto& entry : fs::directory_iterator(folder)) entries[entry.path().filename()] = entry;
    std::erase_if(entries, [](const auto& entry) { return entry.first.starts_with('.'); });  // an editor's own files
    return entries;
}

static const auto& lookUp(const auto& entries, const std::string& name, const std::string& kind) {
    const auto found = entries.find(name);
    if (found == entries.end()) throw Refusal("there is no such " + kind, 404);
    return found->second;
}

static std::string versionOf(const Fields& configuration) {
    const Fields version = configuration.Within("configVersion");
    const auto digits = [&](const char* part) { return std::to_string(version.Count(part)); };
    return digits("major") + '.' + digits("minor") + '.' + digits("increment");
}

// Why no game could play the document; empty if one can.
static std::string findMistake(const std::string& document) try {
    if (document.empty()) return "it is empty, or cannot be read";
    versionOf(Fields(Json::Parse(document)));  // throws if the server could not tell it
    const std::vector<std::string> mistakes = CheckConfig(Config::FromJson(document));
    return mistakes.empty() ? "" : mistakes.front();
} catch (const std::exception& error) {
    return error.what();
}

// Whether a document is for newer games than this server's (greater) or for older ones (less). They know other kinds of
// buildings and rewards, so this server cannot tell what they could play.
static std::strong_ordering compareGames(const std::string& document) try {
    const Version own = Version::FromString(engine::DeviceInfo().GameVersion);
    const Version version = Version::FromString(versionOf(Fields(Json::Parse(document))));
    return std::pair(version.major, version.minor) <=> std::pair(own.major, own.minor);
} catch (const std::exception&) {
    return std::strong_ordering::equal;
}

// Empty if it cannot be read. It may be a folder.
static std::string readIfPossible(const fs::path& file) try {
    return engine::ReadFile(file);
} catch (const std::exception&) {
    return "";
}

static bool isSame(const std::string& document, const std::string& other) {
    return Json::Parse(document) == Json::Parse(other);
}

Content::Content(Routes& routes, Database& database, fs::path designFolder, std::string projectKey)
    : _database(database), _designFolder(std::move(designFolder)), _projectKey(std::move(projectKey)) {
    using enum Access;
    routes.Add("GET /api/project/*/versions*", Anybody, this, &Content::listVersions);
    routes.Add("GET /api/project/get/*/config/*/meta", Anybody, this, &Content::getMeta);
    routes.Add("GET /api/project/*/config/Config/*", Anybody, this, &Content::getConfiguration);
    routes.Add("POST /api/project/config/import/json", Anybody, this, &Content::import);
    routes.Add("POST /api/project/config/setActive", Anybody, this, &Content::setActive);
    routes.Add("POST /api/routed/config/setConfig", Anybody, this, &Content::setConfig);
    routes.Add("GET /api/project/*/translations/*/*", Anybody, this, &Content::getTranslations);
    routes.Add(std::string("GET ") + PicturesPath + '*', Anybody, this, &Content::getPicture);
}

void Content::checkMayChange(const Call& call) const {
    if (_projectKey.empty()) throw Refusal("the project has no key, so nobody may change it", 403);
    if (!IsSameSecret(call.Sent.ApiKey, _projectKey)) throw Refusal("this is not the project's key", 403);
}

static std::string changeDateOf(const fs::path& file) {
    const auto time = std::chrono::file_clock::to_sys(fs::last_write_time(file)).time_since_epoch();
    return engine::DateTime::FromUnixMilliseconds(time / std::chrono::milliseconds(1)).ToText();
}

// A document for other games is left to them. It is newer in the moments between an update of the files and a restart,
// and older if players may go on without the update.
bool Content::isPlayable(const std::string& source, const std::string& document) const {
    const auto [entry, isNew] = _verdicts.try_emplace(source);
    Verdict& verdict = entry->second;
    if (!isNew && verdict.Document == document) return verdict.IsPlayable;
    const std::string mistake = findMistake(document);
    verdict = {document, mistake.empty() || compareGames(document) != 0};
    if (!verdict.IsPlayable) engine::LogError(source + " is not sent, as no game could play it: " + mistake);
    return verdict.IsPlayable;
}

static bool hasActive(const auto& configurations) {
    return std::ranges::any_of(configurations, [](const auto& entry) { return entry.second.IsActive; });
}

std::map<std::string, Content::Configuration> Content::configurations() const {
    std::map<std::string, Configuration> all;
    for (const auto& [name, file] : entriesOf(_designFolder / "config")) {
        if (!name.ends_with(".json")) continue;
        const std::string text = readIfPossible(file);
        if (!isPlayable(file, text)) continue;
        const Json document = Json::Parse(text);
        all[versionOf(Fields(document))] = {engine::ToJson(document), changeDateOf(file)};
    }
    for (const std::string& version : _database.All<std::string>(
             "SELECT version FROM switchedOff WHERE version NOT IN (SELECT version FROM configurations)"))
        if (const auto file = all.find(version); file != all.end()) file->second.IsActive = false;

    struct Published {
        std::string Version, Json, Date;
        bool IsActive;
    };
    std::vector<Configuration*> takenBack;
    for (Published& each : _database.All<Published>(R"(
             SELECT version, json, ifnull(date, ''), version NOT IN (SELECT version FROM switchedOff)
             FROM configurations LEFT JOIN imports USING (version))")) {
        const auto file = all.find(each.Version);
        const bool hasFile = file != all.end();
        // An update of the project may have the number of a version that the owner has taken back.
        if (hasFile && !each.IsActive) {
            if (isSame(file->second.Document, each.Json)) takenBack.push_back(&file->second);
            continue;
        }
        if (!isPlayable("configuration " + each.Version, each.Json)) continue;
        if (hasFile && !isSame(file->second.Document, each.Json) && _covered.insert(each.Version).second)
            engine::LogWarning("The file with configuration " + each.Version +
                               " is not sent, as another one was published with this number. Devices keep that one "
                               "until there is a higher number");
        all[each.Version] = {std::move(each.Json), each.Date, each.IsActive};
    }
    // If it is the same one, it stays off, unless nobody could start without it.
    for (Configuration* file : takenBack) file->IsActive = false;
    const bool isNeeded = !hasActive(all);
    for (Configuration* file : takenBack) file->IsActive = isNeeded;
    return all;
}

static const Json& partOf(const Json& json, std::initializer_list<std::string_view> path) {
    static const Json nothing;
    const Json* part = &json;
    for (const std::string_view name : path)
        if (part) part = part->Find(name);
    return part ? *part : nothing;
}

std::map<std::string, int> Content::TopLevelsOfCards() const {
    std::map<std::string, int> levels;
    for (const auto& [_, configuration] : configurations()) {
        const Json document = Json::Parse(configuration.Document);
        // The slots of a deck have levels, too, which raise that of their cards.
        const auto slotLevels = partOf(document, {"unitCollectionDataConfig", "SlotUpgradeCosts"}).Parts.size();
        for (const auto& [id, card] : partOf(document, {"unitLevelDataConfig", "_unitLevelData"}).Parts) {
            const std::string& quality = partOf(card, {"_quality"}).Text;
            const Json& count = partOf(document, {"unitQualityConfigs", "_unitQualityData", quality, "_maxUnitLevel"});
            if (count.Kind != Json::Number) continue;
            levels[id] = std::max(levels[id], std::atoi(count.Text.c_str()) - 1 + int(slotLevels));
        }
    }
    return levels;
}

static QuillopMetaInfo metaOf(const std::string& version, const Content::Configuration& configuration) {
    const std::vector<std::string> numbers = Split(version, '.');
    return {.id = version,
            .version = version,
            .active = configuration.IsActive,
            .last_config_modification = {configuration.ChangeDate, "UTC", "3"},
            .last_config_modified_hash = engine::ToHex(engine::HashOf(configuration.Document, engine::Hash::Md5)),
            .major_version = std::stoi(numbers.at(0)),
            .minor_version = std::stoi(numbers.at(1)),
            .patch_version = std::stoi(numbers.at(2))};
}

Answer Content::listVersions(const Call&) const {
    std::vector<QuillopMetaInfo> versions;
    for (const auto& [version, configuration] : configurations()) versions.push_back(metaOf(version, configuration));
    return {engine::ToJson(versions)};
}

// A version that no longer exists is not an error. It is reported as inactive, so that the game takes another one.
// While no other one is active, as when a broken file was saved, players go on with what they have.
Answer Content::getMeta(const Call& call) const {
    const std::string& version = call.Blanks[1];
    const auto all = configurations();
    QuillopMetaInfo meta = all.contains(version) ? metaOf(version, all.at(version)) : QuillopMetaInfo{version, version};
    if (!hasActive(all)) meta.active = true;
    return {engine::ToJson(meta)};
}

Answer Content::getConfiguration(const Call& call) const {
    return {lookUp(configurations(), call.Blanks[1], "version").Document};
}

Answer Content::import(const Call& call) {
    checkMayChange(call);
    const Fields form = call.Form();
    const std::string document = form.Text("data", MaxBodyBytes), version = form.Name("versionNumber");
    if (form.Name("configName") != "Config") throw Refusal("there is no such configuration");
    if (versionOf(Fields(Json::Parse(document))) != version) throw Refusal("the document has another version");
    return store(version, document);
}

// A version that is switched off still exists, but no game may play it.
Answer Content::setActive(const Call& call) {
    checkMayChange(call);
    const Fields form = call.Form();
    const std::string version = form.Name("versionNumber"), active = form.Name("active");
    if (active != "true" && active != "false") throw Refusal("active is either true or false");
    const Configuration before = lookUp(configurations(), version, "version");
    if (before.IsActive == (active == "true")) return Reply();
    if (!before.IsActive) {
        _database.Run("DELETE FROM switchedOff WHERE version = ?", version);
        return Reply();
    }
    _database.Run("INSERT OR IGNORE INTO switchedOff (version) VALUES (?)", version);
    // What is still on then is the file of an update whose number was published and taken back before.
    const Configuration now = configurations().at(version);
    if (now.IsActive && isSame(now.Document, before.Document))
        _database.Run("DELETE FROM configurations WHERE version = ?", version);
    if (!hasActive(configurations())) throw Refusal("no game could start without this version");
    return Reply();
}

// An older client counts versions with a single number. It becomes the last of the document's three numbers.
Answer Content::setConfig(const Call& call) {
    checkMayChange(call);
    const Fields body = call.Body();
    const std::string text = body.Text("data", MaxBodyBytes);
    const Fields given = Fields(Json::Parse(text)).Within("configVersion");
    const auto number = [](int value) { return Json{Json::Number, std::to_string(value)}; };
    const Json version{Json::Object,
                       "",
                       {{"major", number(given.Count("major"))},
                        {"minor", number(given.Count("minor"))},
                        {"increment", number(body.Count("version"))}}};
    Json document = Json::Parse(text);
    for (auto& [name, part] : document.Parts)
        if (name == "configVersion") part = version;
    return store(versionOf(Fields(document)), engine::ToJson(document));
}

// The games that publish do not show the answer to a refused request, so the log tells the reason, too.
Answer Content::store(const std::string& version, const std::string& document) {
    std::string mistake = findMistake(document);
    const auto all = configurations();
    if (!mistake.empty()) {
        if (compareGames(document) > 0) mistake = "it is for newer games, so update this server first: " + mistake;
    } else if (all.contains(version) && !isSame(all.at(version).Document, document)) {
        mistake = "there is another one with this number, which devices would keep, so raise the number";
    }
    if (!mistake.empty()) {
        engine::LogWarning("configuration " + version + " is refused: " + mistake);
        throw Refusal(mistake);
    }
    _database.Run("REPLACE INTO configurations (version, json) VALUES (?, ?)", version, document);
    _database.Run("REPLACE INTO imports (version, date) VALUES (?, ?)", version, engine::DateTime::UtcNow().ToText());
    _database.Run("DELETE FROM switchedOff WHERE version = ?", version);
    return Reply();
}

Answer Content::getTranslations(const Call& call) const {
    Json texts{Json::Object};
    for (const auto& [name, file] : entriesOf(lookUp(entriesOf(_designFolder / "texts"), call.Blanks[2], "language")))
        if (name.ends_with(".json")) std::ranges::move(ReadJson(file).Parts, std::back_inserter(texts.Parts));
    return {engine::ToJson(texts)};
}

Answer Content::getPicture(const Call& call) const {
    return {engine::ReadFile(lookUp(entriesOf(_designFolder / "server/pictures"), call.Blanks[0], "picture")), 200,
            "image/png"};
}

}
