#pragma once
#include "engine/interface_fixture.hpp"
#include "engine/records/files.hpp"
#include "engine/ui/sprites.hpp"
#include "listening_speaker.hpp"
#include "shell/sound_service.hpp"
#include "toolkit/setup.hpp"
#include "toolkit/sound/setup.hpp"

// A canvas with the services and templates of the toolkit, which also hears sounds.
class ToolkitTest : public InterfaceTest {
protected:
    ToolkitTest() {
        toolkit::Register(_design);
        for (const char* file :
             {"kit/layers.json", "toolkit/effects.json", "toolkit/flying_icons.json", "toolkit/sound.json"})
            _design.Add(engine::Files("design/templates").Read(file), file);
        _context.Get<engine::Sounds>().Load("design");
        _context.Single<engine::PictureDecoder>();
        _context.Instance(_switches);
        toolkit::Bind(_context);
        toolkit::sound::Bind(_context);
        _context.Open();
    }

    engine::Container& _context = _world.Root().Context();
    SoundSettings _switches;
    ListeningSpeaker& _speaker = ListeningSpeaker::At(_context.Get<engine::Mixer>());
};
