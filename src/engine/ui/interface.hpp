#pragma once
#include "canvas.hpp"

namespace engine {

class Painter;

// Something under a point of the screen.
struct Hit {
    Node* Where;
    int Layer;
};

// The world behind the interface, as its camera sees it.
class Sensor {
public:
    virtual ~Sensor() = default;
    virtual void Find(glm::vec2 pixel, std::vector<Hit>& hits) const = 0;  // adds the colliders there, nearest first
    // The pixel at which a place is seen, and how many pixels a metre has there. None behind the camera.
    virtual std::optional<glm::vec3> ToScreen(const glm::vec3& place) const = 0;
};

// All canvases together: what they show, and what the player can reach.
class Interface {
public:
    Interface(Layouts& layouts, const Screen& screen) : _layouts(layouts), _screen(screen) {}

    void Paint(Painter& painter);

    // Everything at this pixel that catches the pointer, front to back: the interface, then the world.
    std::vector<Hit> Under(glm::vec2 pixel) const;

    Ref<Sensor> World;  // set by the main camera
    Ref<Node> Focus;    // the text input that has the keyboard; while there is one, keys have no other effect

private:
    friend class Canvas;
    std::vector<Canvas*> canvases() const;  // back to front
    static void paint(Painter& painter, const Rect& rect, const glm::mat3& toPixels, float opacity, glm::vec4 area);
    static void find(const Rect& rect, glm::vec2 point, int layer, std::vector<Hit>& hits);

    Layouts& _layouts;
    const Screen& _screen;
    std::vector<Ref<Canvas>> _canvases;  // in the order of making
};

}
