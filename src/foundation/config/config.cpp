#include "config.hpp"

#include <algorithm>

#include "engine/core/characters.hpp"
#include "engine/records/record_members.hpp"

using engine::Json;
using engine::JsonError;

// A document may come from the network: its tables must be small, as they are searched from the front, and its numbers
// finite.
static void refuseExcess(const Json& json) {
    constexpr std::size_t maxEntries = 2000;
    if (json.Parts.size() > maxEntries) throw JsonError("there are too many entries");
    if (json.Kind == Json::Number && json.Text.find_first_of("NI") != json.Text.npos)
        throw JsonError("a finite number is needed");
    for (const auto& [name, part] : json.Parts) {
        try {
            refuseExcess(part);
        } catch (const JsonError& error) {
            throw JsonError(name + '/' + error.what());
        }
    }
}

static bool hasNull(const Json& json) {
    const auto isIn = [](const auto& part) { return hasNull(part.second); };
    return json.Kind == Json::Null || std::ranges::any_of(json.Parts, isIn);
}

// Refuses a document with a null where the configuration needs a value, as the default must not replace it. Null is
// allowed where the configuration itself writes null, and for the overrides of a formula.
static void refuseAbsent(const Json& given, const Json& read) {
    for (std::size_t i = 0; i < given.Parts.size(); ++i) {
        const auto& [name, part] = given.Parts[i];
        const std::string known = engine::ToLower(name);
        const auto isSame = [&](const auto& other) { return engine::ToLower(other.first) == known; };
        const auto found = given.Kind == Json::List ? read.Parts.begin() + std::min(i, read.Parts.size())
                                                    : std::ranges::find_if(read.Parts, isSame);
        if (found == read.Parts.end() || known.starts_with("override")) continue;
        const Json& kept = found->second;
        if (part.Kind == Json::Null && kept.Kind != Json::Null) throw JsonError(name + "/it is absent");
        try {
            refuseAbsent(part, kept);
        } catch (const JsonError& error) {
            throw JsonError(name + '/' + error.what());
        }
    }
}

Config Config::FromJson(std::string_view text) {
    const Json json = Json::Parse(text);
    refuseExcess(json);
    Config config;
    engine::RecordText<Config>::Take(json, engine::JsonForm::Plain, config);
    if (hasNull(json)) refuseAbsent(json, Json::Parse(config.ToJson()));
    return config;
}

std::string Config::ToJson() const { return engine::ToJson(*this); }

Config& Config::WithVersion(Version version) {
    engine::LogInfo("with version " + version.ToString());
    configVersion = version;
    return *this;
}
