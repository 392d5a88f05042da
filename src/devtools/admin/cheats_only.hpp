#pragma once
#include "engine/core/application.hpp"
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"
#include "shell/application_settings.hpp"

// Belongs to the root node of a scene that can only be opened if cheats are enabled.
class CheatsOnly : public engine::Component {
public:
    void Construct(engine::Application& application, const ApplicationSettings& settings) {
        if (settings.CheatsEnabled) return;
        engine::LogError("This scene needs --cheats.");
        application.Quit();
    }
    DESCRIBE(CheatsOnly, ())
};
