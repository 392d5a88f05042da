#include "local_attribution.hpp"

#include <boost/describe/enum_to_string.hpp>
#include <fstream>

#include "engine/records/date_time.hpp"
#include "engine/records/files.hpp"
#include "engine/records/json.hpp"

namespace engine {

void LocalAttribution::Start(const AttributionSettings& settings) {
    _settings = settings;
    Send({"session", ""});
}

void LocalAttribution::Send(const AttributionEvent& event) {
    JsonWriter line(JsonForm::Plain);
    const auto add = [&](std::string_view name, std::string_view text) {
        line.Name(name);
        line.String(text);
    };
    line.Open('{');
    add("time", DateTime::UtcNow().ToText());
    add("event", event.Name);
    add("environment", boost::describe::enum_to_string(_settings.Environment, ""));
    auto parameters = event.Parameters;
    parameters.insert(_settings.StandingParameters.begin(), _settings.StandingParameters.end());
    for (const auto& [name, value] : parameters) add(name, value);
    if (!event.Currency.empty()) {
        line.Name("revenue");
        line.Number(event.Revenue);
        add("currency", event.Currency);
        add("transactionId", event.TransactionId);
    }
    line.Close('}');

    constexpr std::uintmax_t maxBytes = 1 << 20;
    const std::filesystem::path file = _files.PathOf("attribution.log");
    std::error_code ignored;
    if (!is_regular_file(symlink_status(file, ignored))) remove(file, ignored);  // it would lead to another file
    if (exists(file, ignored) && file_size(file, ignored) > maxBytes) rename(file, file.string() + ".old", ignored);
    const bool isWritten = bool(std::ofstream(file, std::ios::app) << line.Finish() << std::endl);
    permissions(file, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write, ignored);

    if (!isWritten && _settings.LogLevel <= AttributionLogLevel::Error)
        _settings.Log("attribution.log cannot be written");
    if (isWritten && _settings.LogLevel == AttributionLogLevel::Verbose) _settings.Log("attribution: " + event.Name);
}

}
