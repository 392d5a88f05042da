/*
 * Turns a key press into a wish, which a later tick carries out. The wish is kept while no fight
 * scene is active or its battle is not running yet.
 */
#include "fight_cheats.hpp"

#include "battle/battle.hpp"
#include "clash/scene/flow.hpp"
#include "engine/core/world.hpp"

FightCheatService::FightCheatService(CheatList& list, engine::World& world) : _world(world) {
    list.Keys.push_back({engine::Key::W, [this] { _wish = Wish::Win; }});
    list.Keys.push_back({engine::Key::L, [this] { _wish = Wish::Lose; }});
}

void FightCheatService::Tick(float) {
    if (_wish == Wish::None) return;
    const auto* scene = _world.Root().GetActive<SFL::Clashes::GameSceneService>();
    if (!scene) return;
    auto& battle = scene->Owner().Context().Get<SFL::Clashes::Battle>();
    if (!battle.IsRunning()) return;
    // Clears the wish before acting on it, so that one key press ends one battle and not the next
    // one too.
    if (std::exchange(_wish, Wish::None) == Wish::Win) battle.Game.WinGame();
    else battle.Attacker.Resources.Deplete(battle.Attacker.Resources.Max);
}
