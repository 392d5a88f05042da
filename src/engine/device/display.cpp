#include "display.hpp"

#include <epoxy/gl.h>
#include <malloc.h>

#include <climits>

#include "engine/drawing/model_image.hpp"
#include "engine/ui/interface.hpp"

namespace engine {

Display::Display(const std::string& title, Window::Kind kind, Container& services)
    : _screen(services.Get<Screen>()),
      _interface(services.Get<Interface>()),
      _sheets(services.Get<Sheets>()),
      _scenery(services.Get<Scenery>()),
      _portraits(services.Get<Portraits>()),
      _window(title, _screen.Size, kind),
      _worldRenderer(services.Get<QualityChooser>()),
      _interfaceRenderer(_sheets) {}

void Display::Draw() {
    constexpr int PortraitsInFrame = 2, PicturesBetweenTrims = 100;
    const bool isForShots = _worldRenderer.Chosen().IsForShots;
    if (++_pictures % PicturesBetweenTrims == 0 || isForShots) {
        glReleaseShaderCompiler();
        malloc_trim(0);  // gives back the memory that painting the ground has left unused
    }
    _sheets.Tidy(_screen.Size);
    _portraits.Allow(_photographer, isForShots ? INT_MAX : PortraitsInFrame);
    Guard(typeid(_interface), [&] { _interface.Paint(_painter); });
    DisplayLost::ThrowAgain();
    Guard(typeid(_worldRenderer), [&] { drawWorld(); });
    DisplayLost::ThrowAgain();
    _interfaceRenderer.Draw(_painter, _screen.Size);
}

void Display::drawWorld() {
    _hasCameraMoved = false;
    if (_painter.HidesWorld()) return;
    const Stage* stage = _scenery.Current();
    if (!stage) return _worldRenderer.DrawNothing();
    _hasCameraMoved = std::exchange(_camera, stage->ToPicture(1)) != stage->ToPicture(1);
    const glm::vec2 size = _screen.Size;
    const glm::vec4 seen = glm::vec4(_painter.SeenWorld()) / glm::vec4(size, size);
    _worldRenderer.Draw(*stage, _screen.Size, {{seen.x, seen.y}, {seen.z, seen.w}});
}

}
