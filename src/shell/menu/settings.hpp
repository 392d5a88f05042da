#pragma once
#include "engine/ui/drop_down.hpp"

namespace engine {
class Screen;
}
class Localizer;

// The switch for full screen. It takes effect at once, and also shows changes that were made elsewhere.
class StandaloneSettingsControl : public engine::Component {
public:
    void Construct(engine::Screen& screen) { _screen = &screen; }

private:
    void OnCreated() override;
    void OnFrame(float) override { follow(); }
    void follow();

    engine::Ref<engine::Toggle> _fullScreenToggle;
    engine::Screen* _screen = nullptr;
    DESCRIBE(StandaloneSettingsControl, (_fullScreenToggle))
};

// Lets the player choose the language. Each language is listed under its own name.
class LanguageChoice : public engine::Component {
public:
    void Construct(Localizer& localizer) { _localizer = &localizer; }

private:
    void OnStart() override;
    void choose(int index);

    engine::Ref<engine::DropDown> _choice;
    Localizer* _localizer = nullptr;
    DESCRIBE(LanguageChoice, (_choice))
};
