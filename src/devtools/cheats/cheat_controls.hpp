#pragma once
#include "cheat_list.hpp"
#include "engine/core/world.hpp"

namespace engine {
class Button;
class Interface;
class Scenes;
}
class MainMenuHandler;

// Runs a cheat when its key is pressed. It also loads the scenes with the cheat buttons, the terminal and the debug
// buttons of a fight.
class CheatHandler : public engine::Hooks {
public:
    CheatHandler(const CheatList& cheats, const engine::Input& input, const engine::Interface& interface,
                 engine::Scenes& scenes)
        : _cheats(cheats), _input(input), _interface(interface), _scenes(scenes) {}

private:
    void Initialize() override;
    void Tick(float) override { checkCheatKeys(); }
    void checkCheatKeys();

    const CheatList& _cheats;
    const engine::Input& _input;
    const engine::Interface& _interface;
    engine::Scenes& _scenes;
    engine::Subscription _fights;
};

// Creates a button for each cheat.
class SideMainMenuCheatHandler : public engine::Component {
public:
    void Construct(const CheatList& cheats) { _cheats = &cheats; }

private:
    void OnStart() override;

    engine::Template<engine::Button> _button;
    engine::Ref<engine::Node> _rows;
    const CheatList* _cheats = nullptr;
    DESCRIBE(SideMainMenuCheatHandler, (_button, _rows))
};

// Shows the cheat buttons while the side menu is open.
class CheatPanel : public engine::Component {
public:
    void Construct(const MainMenuHandler& menu) { _menu = &menu; }

private:
    void OnStart() override;

    engine::Ref<engine::Node> _cheatPanelContainer;
    const MainMenuHandler* _menu = nullptr;
    DESCRIBE(CheatPanel, (_cheatPanelContainer))
};
