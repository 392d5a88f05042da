/*
 * Builds the world for view tests from the shipped templates, sprites, sounds and English texts.
 * Components are registered before the JSON that uses them is loaded, and services are bound
 * before the context is opened. The popup layer is made last, when the services it needs can be
 * found.
 */
#include "views_fixture.hpp"

#include "engine/design/design.hpp"
#include "engine/platform/device_info.hpp"
#include "engine/records/files.hpp"
#include "engine/sound/sounds.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/sprites.hpp"
#include "foundation/setup.hpp"
#include "shell/conditions/setup.hpp"
#include "shell/scenes/scene_data.hpp"
#include "shell/texts/setup.hpp"
#include "shell/views/setup.hpp"

ViewsTest::ViewsTest() {
    foundation::Register(_design);
    shell::conditions::Register(_design);
    shell::views::Register(_design);
    _design.Load("design/templates/kit");
    _design.Add(engine::Files("design/templates/shell").Read("popups.json"), "popups.json");
    _design.Add(R"({ "name": "Popups", "Canvas": { "SortOrder": 1 }, "PopupLayer": {} })", "fixture");
    _context.Get<engine::Sprites>().Load("design/sprites");
    _context.Get<engine::Sounds>().Load("design");
    _context.Get<engine::DeviceInfo>().Language = "en";
    _context.Instance(engine::Files(_scratch / "data"));
    shell::texts::Bind(_context, "design/texts");
    foundation::Bind(_context);
    shell::conditions::Bind(_context);
    _context.Single<LoadingSceneDataRepository>();
    shell::views::Bind(_context);
    _context.Open();
    _world.Make("Popups", _world.Root());
}

void ViewsTest::PressBack() {
    // Press and release fall between two frames; the three frames after them give the key time to
    // take effect.
    _input.SetKey(engine::Key::Escape, true);
    _input.SetKey(engine::Key::Escape, false);
    Pass(3);
}

std::string ViewsTest::TextOf(const std::string& name) { return Get<engine::Label>(name).Text; }
