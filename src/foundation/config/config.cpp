#include "config.hpp"

#include "engine/records/record_members.hpp"

using engine::Json;
using engine::JsonError;

// A document comes from outside. Its tables are searched from the front, and no number in it is endless.
static void refuseExcess(const Json& json) {
    constexpr std::size_t maxEntries = 2000;
    if (json.Parts.size() > maxEntries) throw JsonError("there are too many entries");
    if (json.Kind == Json::Number && json.Text.find_first_of("NI") != json.Text.npos)
        throw JsonError("a finite number is needed");
    for (const auto& [name, part] : json.Parts) try {
            refuseExcess(part);
        } catch (const JsonError& error) {
            throw JsonError(name + '/' + error.what());
        }
}

// A section that is null is absent, and no game can be played without it. Its defaults must not stand in.
static void refuseAbsentSections(const Json& json) {
    for (const engine::RecordMember& section : engine::Members<Config>) {
        const Json* const given = json.Find(section.Name);
        if (given && given->Kind == Json::Null && section.Name != "configVersion")
            throw JsonError(std::string(section.Name) + "/the section is absent");
    }
}

Config Config::FromJson(std::string_view text) {
    const Json json = Json::Parse(text);
    refuseExcess(json);
    refuseAbsentSections(json);
    Config config;
    engine::RecordText<Config>::Take(json, engine::JsonForm::Plain, config);
    return config;
}

std::string Config::ToJson() const { return engine::ToJson(*this); }

Config& Config::WithVersion(Version version) {
    engine::LogInfo("with version " + version.ToString());
    configVersion = version;
    return *this;
}
