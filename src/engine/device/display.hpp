#pragma once
#include "interface_renderer.hpp"
#include "window.hpp"

namespace engine {

class Container;
class Interface;

// The window, and all that draws into it.
class Display {
public:
    Display(const std::string& title, Window::Kind kind, Container& services);

    Window& GetWindow() { return _window; }
    void Draw();

private:
    const Screen& _screen;
    Interface& _interface;
    Sheets& _sheets;
    Window _window;
    Painter _painter;
    InterfaceRenderer _interfaceRenderer;
};

}
