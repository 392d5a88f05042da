#include "balance.hpp"

#include <filesystem>

#include "engine/design/design.hpp"
#include "engine/records/files.hpp"
#include "foundation/config/config.hpp"

std::string ConfigText(Balance balance) {
    return engine::ReadFile(balance == Balance::Frozen ? "tests/frozen/config.json" : "design/config/config.json");
}

std::string SettingsText(Balance balance, const std::string& name) {
    const std::filesystem::path frozen = std::filesystem::path("tests/frozen") / name;
    return engine::ReadFile(balance == Balance::Frozen && exists(frozen) ? frozen
                                                                         : "design/settings" / frozen.filename());
}

void LoadSettings(engine::Design& design, Balance balance) {
    for (const auto& file : std::filesystem::directory_iterator("design/settings"))
        design.Add(SettingsText(balance, file.path().filename()), file.path());
}

TestConfig::TestConfig(Balance balance)
    : ConfigService(static_cast<IConfigSource&>(*this)),
      _numbers(std::make_unique<::Config>(::Config::FromJson(ConfigText(balance)))),
      Numbers(*_numbers) {}

TestConfig::~TestConfig() = default;
