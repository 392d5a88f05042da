#pragma once
#include "battle/bridge/fight_parameters.hpp"
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"

namespace SFL::Clashes {

// Sets how the AI of the next fight is rigged, whenever its node is switched on.
class RiggedAISettingsSetter : public engine::Component {
public:
    void Construct(RiggedAISettings& settings) { _settings = &settings; }

private:
    void OnEnabled() override {
        _settings->IsAIRigged = _rigAI;
        _settings->BlockedLaneIds = _lanesBlocked;
    }

    RiggedAISettings* _settings = nullptr;
    bool _rigAI = false;
    std::vector<int> _lanesBlocked;
    DESCRIBE(RiggedAISettingsSetter, (_rigAI, _lanesBlocked))
};

}
