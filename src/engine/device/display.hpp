#pragma once
#include "interface_renderer.hpp"
#include "window.hpp"
#include "world/photographer.hpp"
#include "world/world_renderer.hpp"

namespace engine {

class Container;
class Interface;
class Portraits;
class Scenery;

// The window, and all that draws into it.
class Display {
public:
    Display(const std::string& title, Window::Kind kind, Container& services);

    Window& GetWindow() { return _window; }
    void Draw();
    void Use(QualityChooser chooser) { _worldRenderer.Use(std::move(chooser)); }
    Pixels TakePortrait(const Portrait& portrait, glm::ivec2 size) { return _photographer.Take(portrait, size); }
    bool HasCameraMoved() const { return _hasCameraMoved; }  // between the last two pictures

private:
    void drawWorld();

    const Screen& _screen;
    Interface& _interface;
    Sheets& _sheets;
    Scenery& _scenery;
    Portraits& _portraits;
    Window _window;
    WorldRenderer _worldRenderer;
    DevicePhotographer _photographer;
    Painter _painter;
    InterfaceRenderer _interfaceRenderer;
    long _pictures = 0;
    glm::mat4 _camera{0};
    bool _hasCameraMoved = false;
};

}
