#include "content.hpp"

#include <algorithm>

#include "database.hpp"
#include "engine/records/files.hpp"
#include "engine/records/record_members.hpp"
#include "seeds.hpp"

namespace server {

namespace fs = std::filesystem;
using engine::Json;

struct VersionInfo {
    std::string id, version;
    bool active = false;
    DESCRIBE(VersionInfo, (id, version, active))
};

// By name. What a request asks for is looked up here, and never becomes part of a path.
static std::map<std::string, fs::path> entriesOf(const fs::path& folder) {
    std::map<std::string, fs::path> entries;
    if (fs::is_directory(folder))
        for (const auto& entry : fs::directory_iterator(folder)) entries[entry.path().filename()] = entry;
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

Content::Content(Routes& routes, Database& database, fs::path designFolder, std::string projectKey)
    : _database(database), _designFolder(std::move(designFolder)), _projectKey(std::move(projectKey)) {
    using enum Access;
    routes.Add("GET /api/project/*/versions*", Anybody, this, &Content::listVersions);
    routes.Add("GET /api/project/get/*/config/*/meta", Anybody, this, &Content::getMeta);
    routes.Add("GET /api/project/*/config/Config/*", Anybody, this, &Content::getConfiguration);
    routes.Add("POST /api/project/config/import/json", Anybody, this, &Content::import);
    routes.Add("GET /api/project/*/translations/*/*", Anybody, this, &Content::getTranslations);
    routes.Add(std::string("GET ") + PicturesPath + '*', Anybody, this, &Content::getPicture);
}

void Content::checkKey(const std::string& key) const {
    if (!_projectKey.empty() && !IsSameSecret(key, _projectKey)) throw Refusal("this is not the project's key", 403);
}

std::map<std::string, std::string> Content::configurations() const {
    std::map<std::string, std::string> all;
    for (const auto& [name, file] : entriesOf(_designFolder / "config")) {
        if (!name.ends_with(".json")) continue;
        const Json document = ReadJson(file);
        if (document.Find("configVersion")) all[versionOf(Fields(document))] = engine::ToJson(document);
    }
    struct Imported {
        std::string Version, Json;
    };
    for (Imported& each : _database.All<Imported>("SELECT * FROM configurations"))
        all[each.Version] = std::move(each.Json);
    return all;
}

Answer Content::listVersions(const Call& call) const {
    checkKey(call.Blanks[0]);
    std::vector<VersionInfo> versions;
    for (const auto& [version, _] : configurations()) versions.push_back({version, version, true});
    return {engine::ToJson(versions)};
}

// A version that is gone is not an error: the game that holds it must learn to take another one.
Answer Content::getMeta(const Call& call) const {
    checkKey(call.Blanks[0]);
    const std::string& version = call.Blanks[1];
    return {engine::ToJson(VersionInfo{version, version, configurations().contains(version)})};
}

Answer Content::getConfiguration(const Call& call) const {
    checkKey(call.Blanks[0]);
    return {lookUp(configurations(), call.Blanks[1], "version")};
}

Answer Content::import(const Call& call) {
    if (_projectKey.empty()) throw Refusal("the project has no key, so nobody may change it", 403);
    checkKey(call.Sent.ApiKey);
    const Fields form = call.Form();
    const std::string document = form.Text("data", MaxBodyBytes), version = form.Name("versionNumber");
    if (form.Name("configName") != "Config") throw Refusal("there is no such configuration");
    if (versionOf(Fields::FromJson(document)) != version) throw Refusal("the document has another version");
    _database.Run("REPLACE INTO configurations VALUES (?, ?)", version, document);
    return Reply();
}

Answer Content::getTranslations(const Call& call) const {
    checkKey(call.Blanks[0]);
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
