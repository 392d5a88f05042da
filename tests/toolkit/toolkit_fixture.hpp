#pragma once
#include "engine/interface_fixture.hpp"
#include "listening_speaker.hpp"
#include "shell/sound_service.hpp"

// A canvas with the services and templates of the toolkit, which also hears sounds.
class ToolkitTest : public InterfaceTest {
protected:
    ToolkitTest();

    engine::Container& _context = _world.Root().Context();
    SoundSettings _switches;
    ListeningSpeaker& _speaker = ListeningSpeaker::At(_context.Get<engine::Mixer>());
};
