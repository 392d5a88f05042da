#pragma once
// The balance values that a test uses. Tests of rules use the frozen values in tests/frozen. So a new balance of the
// game only breaks the tests that are about the balance. These use the shipped values.
#include <filesystem>
#include <fstream>

#include "engine/design/design.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/config_service.hpp"

enum class Balance { Frozen, Shipped };

inline std::string ReadText(const std::filesystem::path& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator(file), {}};
}

inline std::string ConfigText(Balance balance) {
    return ReadText(balance == Balance::Frozen ? "tests/frozen/config.json" : "design/config/config.json");
}

// Reads a file of design/settings, or the frozen file of the same name if there is one.
inline std::string SettingsText(Balance balance, const std::string& name) {
    const std::filesystem::path frozen = std::filesystem::path("tests/frozen") / name;
    return ReadText(balance == Balance::Frozen && exists(frozen) ? frozen : "design/settings" / frozen.filename());
}

inline void LoadSettings(engine::Design& design, Balance balance) {
    for (const auto& file : std::filesystem::directory_iterator("design/settings"))
        design.Add(SettingsText(balance, file.path().filename()), file.path());
}

// A ConfigService whose values a test can change:
//     TestConfig config;
//     config.Numbers.production.secondsPerTick = 2;
//     context.Instance<ConfigService>(config);
struct TestConfig : IConfigSource, ConfigService {
    explicit TestConfig(Balance balance = Balance::Frozen)
        : ConfigService(static_cast<IConfigSource&>(*this)), Numbers(::Config::FromJson(ConfigText(balance))) {}
    TestConfig(const TestConfig&) = delete;
    const ::Config& Document() override { return Numbers; }

    ::Config Numbers;
};
