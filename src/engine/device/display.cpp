#include "display.hpp"

#include <epoxy/gl.h>

#include "engine/ui/interface.hpp"

namespace engine {

Display::Display(const std::string& title, Window::Kind kind, Container& services)
    : _screen(services.Get<Screen>()),
      _interface(services.Get<Interface>()),
      _sheets(services.Get<Sheets>()),
      _window(title, _screen.Size, kind),
      _interfaceRenderer(_sheets) {}

void Display::Draw() {
    _sheets.Tidy();
    Guard(typeid(_interface), [&] { _interface.Paint(_painter); });

    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    _interfaceRenderer.Draw(_painter, _screen.Size);
}

}
