#pragma once
// The numbers that a test counts with. Tests of rules take the frozen ones in tests/frozen, so that a new balance of
// the game breaks only the tests whose subject it is. Those take the shipped ones.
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

// A file of design/settings, or the frozen one in its place.
inline std::string SettingsText(Balance balance, const std::string& name) {
    const std::filesystem::path frozen = std::filesystem::path("tests/frozen") / name;
    return ReadText(balance == Balance::Frozen && exists(frozen) ? frozen : "design/settings" / frozen.filename());
}

inline void LoadSettings(engine::Design& design, Balance balance) {
    for (const auto& file : std::filesystem::directory_iterator("design/settings"))
        design.Add(SettingsText(balance, file.path().filename()), file.path());
}

// A ConfigService whose numbers a test may change:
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
