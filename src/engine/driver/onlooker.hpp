#pragma once
#include <glm/vec2.hpp>

#include "engine/core/node.hpp"

namespace engine {

class Interface;
class Screen;

// Sees the running game as a player does: what is shown, what it says, and where it can be touched.
class Onlooker {
public:
    Onlooker(World& world, const Interface& interface, const Screen& screen);

    // A path is a name, or several names that lie beneath each other, directly or not: "Shop/Buy". Visible nodes are
    // preferred; "Row[2]" is the third one. Throws if there is none.
    Node& Find(const std::string& path) const;
    bool Sees(const std::string& path) const;

    bool IsShown(const Node& node) const;  // switched on, not faded out, and on the screen
    std::string TextOf(Node& node) const;  // the texts of all visible labels on the node and beneath it
    std::string TreeOf(const Node& node, int depth) const;
    std::string Targets() const;  // everything that a tap would reach now, each as [X,Y PATH "TEXT"]

    glm::vec2 MiddleOf(const Node& node) const;  // pixels
    glm::vec2 Reach(const Node& node) const;     // the pixel at which a tap reaches it; throws if it is covered
    bool IsTooEarlyAt(glm::vec2 pixel) const;    // the button there still ignores taps because it has just appeared

    // The list around the node, and the turn of the mouse wheel that brings the node's middle into it: 1 is up, -1 is
    // down, and 0 means that the middle is there. Throws if no list scrolls.
    struct WheelTurn {
        const Node& List;
        int Direction;
    };
    WheelTurn TurnTo(const Node& node) const;

private:
    std::vector<Node*> findAll(const std::string& path) const;
    std::vector<glm::vec2> pointsOn(const Node& node) const;
    bool takesTaps(const Node& node) const;
    bool isOnScreen(glm::vec2 pixel) const;

    Node& _root;
    const Interface& _interface;
    const Screen& _screen;
};

}
