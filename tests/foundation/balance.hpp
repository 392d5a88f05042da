#pragma once
// The balance values that a test uses. Tests of rules use the frozen values in tests/frozen. So a new balance of the
// game only breaks the tests that are about the balance. These use the shipped values.
#include <memory>
#include <string>

#include "foundation/config/config_service.hpp"

namespace engine {
class Design;
}

enum class Balance { Frozen, Shipped };

std::string ConfigText(Balance balance);
// Reads a file of design/settings, or the frozen file of the same name if there is one.
std::string SettingsText(Balance balance, const std::string& name);
void LoadSettings(engine::Design& design, Balance balance);

// A ConfigService whose values a test can change. Such a test includes foundation/config/config.hpp.
//     TestConfig config;
//     config.Numbers.production.secondsPerTick = 2;
//     context.Instance<ConfigService>(config);
class TestConfig : IConfigSource, public ConfigService {
public:
    explicit TestConfig(Balance balance = Balance::Frozen);
    TestConfig(const TestConfig&) = delete;
    ~TestConfig() override;

private:
    const ::Config& Document() override { return Numbers; }
    const std::unique_ptr<::Config> _numbers;

public:
    ::Config& Numbers;
};
