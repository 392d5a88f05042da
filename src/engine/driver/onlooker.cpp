#include "onlooker.hpp"

#include <algorithm>
#include <sstream>

#include "engine/core/application.hpp"
#include "engine/core/world.hpp"
#include "engine/design/spelling.hpp"
#include "engine/scenery/camera.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/interface.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/pointers.hpp"

namespace engine {

static std::string plainName(const Node& node) { return node.Name.substr(0, node.Name.find("(Clone)")); }

static std::string pathOf(const Node& node) {
    return node.Parent() && node.Parent()->Parent() ? pathOf(*node.Parent()) + "/" + plainName(node) : plainName(node);
}

static void addAllBeneath(const Node& node, std::vector<Node*>& all) {
    for (const auto& child : node.Children())
        if (!child->IsDestroyed()) {
            all.push_back(child.get());
            addAllBeneath(*child, all);
        }
}

Onlooker::Onlooker(World& world, const Interface& interface, const Screen& screen)
    : _root(world.Root()), _interface(interface), _screen(screen) {}

std::vector<Node*> Onlooker::findAll(const std::string& path) const {
    std::vector<Node*> found{&_root};
    std::istringstream steps(path);
    for (std::string step; std::getline(steps, step, '/');) {
        const std::size_t bracket = step.find('[');
        const std::string name = step.substr(0, bracket);
        std::vector<Node*> beneath;
        for (const Node* node : found) addAllBeneath(*node, beneath);
        std::erase_if(beneath, [&](const Node* node) { return node->Name != name && plainName(*node) != name; });
        found = std::move(beneath);
        if (bracket == std::string::npos) continue;
        std::erase_if(found, [](const Node* node) { return !node->IsActive(); });
        const std::size_t index = std::strtoul(&step[bracket + 1], nullptr, 10);
        found = index < found.size() ? std::vector{found[index]} : std::vector<Node*>();
    }
    return found;
}

Node& Onlooker::Find(const std::string& path) const {
    const std::vector<Node*> found = findAll(path);
    const auto rank = [&](const Node* node) { return IsShown(*node) + node->IsActive(); };
    if (!found.empty()) return **std::ranges::max_element(found, {}, rank);

    const std::size_t slash = path.rfind('/');
    std::vector<Node*> others;
    addAllBeneath(slash == std::string::npos ? _root : Find(path.substr(0, slash)), others);
    std::vector<std::string> names;
    for (const Node* other : others) names.push_back(plainName(*other));
    throw std::runtime_error(DescribeUnknown("node", path.substr(slash + 1), names));
}

bool Onlooker::Sees(const std::string& path) const {
    return std::ranges::any_of(findAll(path), [&](const Node* node) { return IsShown(*node); });
}

bool Onlooker::IsShown(const Node& node) const {
    if (!node.IsActive()) return false;
    if (!Rect::Of(node)) return true;
    for (const Rect* rect = Rect::Of(node); rect; rect = rect->Above())
        if (rect->Has.Group && rect->Has.Group->IsOn() && rect->Has.Group->Alpha <= 0) return false;
    return std::ranges::any_of(pointsOn(node), [&](glm::vec2 point) { return isOnScreen(point); });
}

std::string Onlooker::TextOf(Node& node) const {
    std::string text;
    for (const Label* label : node.GetAll<Label>())
        if (label->IsOn() && !label->Text.empty() && IsShown(label->Owner()))
            text += (text.empty() ? "" : " ") + label->Text;
    return text;
}

std::string Onlooker::TreeOf(const Node& node, int depth) const {
    if (!node.IsActive()) return "(" + plainName(node) + ")";
    std::string tree = plainName(node), children;
    if (const Label* label = node.Get<Label>()) tree += " \"" + label->Text + '"';
    if (depth == 0) return node.Children().empty() ? tree : tree + " { ... }";
    for (const auto& child : node.Children())
        if (!child->IsDestroyed()) children += (children.empty() ? "" : ", ") + TreeOf(*child, depth - 1);
    return children.empty() ? tree : tree + " { " + children + " }";
}

bool Onlooker::takesTaps(const Node& node) const {
    if (!node.IsActive()) return false;
    for (const auto& component : node.Components()) {
        if (!component->IsOn()) continue;
        if (const auto* control = dynamic_cast<const Control*>(component.get())) return control->CanBeUsed();
        if (dynamic_cast<const PressHandler*>(component.get())) return true;
        if (dynamic_cast<const Collider*>(component.get()))
            return !dynamic_cast<const GroundCollider*>(component.get());
    }
    return false;
}

std::string Onlooker::Targets() const {
    std::vector<Node*> all;
    addAllBeneath(_root, all);
    std::ostringstream list;
    for (Node* node : all) {
        if (!takesTaps(*node) || !IsShown(*node)) continue;
        try {
            const glm::ivec2 pixel = glm::round(Reach(*node));
            list << '[' << pixel.x << ',' << _screen.Size.y - pixel.y << ' ' << pathOf(*node) << " \"" << TextOf(*node)
                 << "\"]";
        } catch (const std::runtime_error&) {  // a node that something covers is left out
        }
    }
    return list.str();
}

// Pixels at which the node may be touched, the likeliest first.
std::vector<glm::vec2> Onlooker::pointsOn(const Node& node) const {
    std::vector<glm::vec2> points;
    if (const Rect* rect = Rect::Of(node)) {
        const glm::mat3 toPixels = rect->ToPixels();
        for (const float y : {0.5f, 0.3f, 0.7f, 0.05f, 0.95f})
            for (const float x : {0.5f, 0.3f, 0.7f, 0.05f, 0.95f})
                points.push_back(toPixels * glm::vec3(rect->LowerLeft() + rect->Size() * glm::vec2(x, y), 1));
    } else if (_interface.World) {
        for (const float height : {1.f, 0.f, 2.f, 3.f})
            if (const auto seen = _interface.World->ToScreen(node.Position() + glm::vec3(0, height, 0)))
                points.push_back(*seen);
    }
    return points;
}

bool Onlooker::isOnScreen(glm::vec2 pixel) const {
    return pixel.x >= 0 && pixel.y >= 0 && pixel.x < _screen.Size.x && pixel.y < _screen.Size.y;
}

glm::vec2 Onlooker::MiddleOf(const Node& node) const {
    const std::vector<glm::vec2> points = pointsOn(node);
    if (points.empty()) throw std::runtime_error(pathOf(node) + " has no place on the screen");
    return points.front();
}

glm::vec2 Onlooker::Reach(const Node& node) const {
    if (!node.IsActive()) throw std::runtime_error(pathOf(node) + " is switched off");
    std::string instead = " is not on the screen";
    for (const glm::vec2 point : pointsOn(node)) {
        if (!isOnScreen(point)) continue;
        const std::vector<Hit> hits = _interface.Under(point);
        if (hits.empty()) instead = " does not catch the pointer";
        else if (hits[0].Where->IsWithin(node) || node.IsWithin(*hits[0].Where)) return point;
        else instead = " is out of reach: a tap there goes to " + pathOf(*hits[0].Where);
    }
    throw std::runtime_error(pathOf(node) + instead);
}

bool Onlooker::IsTooEarlyAt(glm::vec2 pixel) const {
    const std::vector<Hit> hits = _interface.Under(pixel);
    const Button* button = hits.empty() ? nullptr : hits[0].Where->GetAbove<Button>();
    return button && button->CanBeUsed() && button->IsEarly();
}

Onlooker::WheelTurn Onlooker::TurnTo(const Node& node) const {
    const auto scrolls = [](const Node& list) {
        const auto* wheel = list.Get<WheelHandler>();
        return wheel && wheel->TakesWheel() && Rect::Of(list);
    };
    const Node* list = node.Parent();
    while (list && !scrolls(*list)) list = list->Parent();
    if (!list) throw std::runtime_error(pathOf(node) + " is in no list that scrolls");

    const Rect& window = *Rect::Of(*list);
    const glm::mat3 toPixels = window.ToPixels();
    const glm::vec2 lowerLeft = toPixels * glm::vec3(window.LowerLeft(), 1);
    const glm::vec2 upperRight = toPixels * glm::vec3(window.LowerLeft() + window.Size(), 1);
    const glm::vec2 middle = MiddleOf(node), beyond = middle - glm::clamp(middle, lowerLeft, upperRight);
    if (beyond.y != 0) return {*list, beyond.y > 0 ? 1 : -1};
    return {*list, beyond.x == 0 ? 0 : beyond.x < 0 ? 1 : -1};
}

}
