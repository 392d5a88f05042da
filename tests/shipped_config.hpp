#pragma once
#include <fstream>

#include "foundation/config/config.hpp"
#include "foundation/config/config_service.hpp"

inline std::string ShippedConfigText() {
    std::ifstream file("design/config/config.json");
    return {std::istreambuf_iterator(file), {}};
}

// A ConfigService on the game's own numbers, which a test may change:
//     ShippedConfig config;
//     config.Numbers.production.secondsPerTick = 2;
//     context.Instance<ConfigService>(config);
struct ShippedConfig : IConfigSource, ConfigService {
    ShippedConfig() : ConfigService(static_cast<IConfigSource&>(*this)) {}
    ShippedConfig(const ShippedConfig&) = delete;
    const ::Config& Document() override { return Numbers; }

    ::Config Numbers = ::Config::FromJson(ShippedConfigText());
};
