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

    // A path is a name, or names that lie beneath each other, near or far: "Shop/Buy". What is shown comes first;
    // "Row[2]" is the third one. Throws when there is none.
    Node& Find(const std::string& path) const;
    bool Sees(const std::string& path) const;

    bool IsShown(const Node& node) const;  // switched on, not faded out, and on the screen
    std::string TextOf(Node& node) const;  // of all labels that are shown there
    std::string TreeOf(const Node& node, int depth) const;
    std::string Targets() const;  // all that a tap would reach now, each as [X,Y PATH "TEXT"]

    glm::vec2 MiddleOf(const Node& node) const;  // pixels
    glm::vec2 Reach(const Node& node) const;     // where a tap gets to it; throws when it is covered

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
