#pragma once
#include "config.hpp"
#include "config_service.hpp"
#include "engine/ui/label.hpp"

// Shows the version of the configuration with which the game is played.
class ConfigVersionLocalizable : public engine::Component {
public:
    void Construct(ConfigService& config) { _config = &config; }

private:
    void OnStart() override { _label->SetText(_config->Config().configVersion.value().ToString()); }

    ConfigService* _config = nullptr;
    engine::Ref<engine::Label> _label;
    DESCRIBE(ConfigVersionLocalizable, (_label))
};
