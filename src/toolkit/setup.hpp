#pragma once

namespace engine {
class Container;
class Design;
}

void RegisterToolkit(engine::Design& design);
void BindToolkit(engine::Container& application);
void BindSoundService(engine::Container& context);  // where the player's SoundSettings are bound
void BindNotifications(engine::Container& base);
void BindSelection(engine::Container& base);
