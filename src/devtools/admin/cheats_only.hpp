#pragma once
#include "engine/core/application.hpp"
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"
#include "shell/application_settings.hpp"

// On the root of a scene that only a game with cheats may open.
class CheatsOnly : public engine::Component {
public:
    void Construct(engine::Application& application, const ApplicationSettings& settings) {
        if (settings.CheatsEnabled) return;
        engine::LogError("This scene needs --cheats.");
        application.Quit();
    }
    DESCRIBE(CheatsOnly, ())
};
