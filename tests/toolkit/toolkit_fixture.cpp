/*
 * Sets up the toolkit in stages: components are registered before the templates are added, and the
 * container is opened once the sound switches and both groups of services are bound.
 */
#include "toolkit_fixture.hpp"

#include "engine/core/pixels.hpp"
#include "engine/records/files.hpp"
#include "engine/sound/sounds.hpp"
#include "toolkit/setup.hpp"
#include "toolkit/sound/setup.hpp"

ToolkitTest::ToolkitTest() {
    toolkit::Register(_design);
    for (const char* file :
         {"kit/layers.json", "toolkit/effects.json", "toolkit/flying_icons.json", "toolkit/sound.json"})
        AddDesign(engine::Files("design/templates").Read(file), file);
    _context.Get<engine::Sounds>().Load("design");
    _context.Single<engine::PictureDecoder>();
    _context.Instance(_switches);
    toolkit::Bind(_context);
    toolkit::sound::Bind(_context);
    _context.Open();
}
