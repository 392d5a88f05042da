/*
 * Connects the cheat list to the player's input. Keys are checked against the list in every tick,
 * so a shortcut added later still works, but the buttons are created once at the start of their
 * component, so a later entry gets none.
 */
#include "cheat_controls.hpp"

#include "engine/core/scenes.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/interface.hpp"
#include "shell/menu/side_menu.hpp"
#include "shell/scenes/scene_data.hpp"

void CheatHandler::Initialize() {
    _scenes.Load("Cheats");
    _scenes.Load("Terminal");
    _fights = _scenes.OnLoaded.Subscribe([this](const std::string& scene) {
        if (scene == engine::NameOf(GeneralSceneName::Fight)) _scenes.Load("FightDebug");
    });
}

void CheatHandler::checkCheatKeys() {
    // While the interface has a focus, for example in a text field, typed letters must not run
    // cheats.
    if (_interface.Focus) return;
    for (const CheatList::Shortcut& cheat : _cheats.Keys)
        if (cheat.Repeats ? _input.IsHeld(cheat.Key) : _input.WasPressed(cheat.Key)) cheat.Run();
}

void SideMainMenuCheatHandler::OnStart() {
    for (const CheatList::Button& cheat : _cheats->Buttons) {
        engine::Button& button = _button.Create(*_rows);
        button.Owner().Name = cheat.Name;
        button.Owner().GetActive<engine::Label>()->SetText(cheat.Caption);
        button.OnClick.Add(cheat.Run);
    }
}

void CheatPanel::OnStart() {
    Keep(_menu->SideMenuOpen.Watch([this] { _cheatPanelContainer->SetActive(*_menu->SideMenuOpen); }));
}
