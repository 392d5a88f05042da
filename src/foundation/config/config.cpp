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

Config Config::FromJson(std::string_view text) {
    const Json json = Json::Parse(text);
    refuseExcess(json);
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
