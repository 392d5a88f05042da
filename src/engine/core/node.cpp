#include "node.hpp"

#include <algorithm>
#include <glm/matrix.hpp>

#include "assign.hpp"
#include "factory.hpp"
#include "world.hpp"

namespace engine {

void Component::SetEnabled(bool enabled) {
    _isEnabled = enabled;
    followNode();
}

void Component::followNode() {
    const bool isActive = _owner->IsActive() && !IsDestroyed();
    if (!isActive) StopRoutines();
    if (isActive && _stage == Stage::Ready) {
        _stage = Stage::Created;
        Guard(typeid(*this), [&] { OnCreated(); });
        return followNode();  // OnCreated may have switched the node off
    }
    const bool isOn = isActive && _isEnabled && _stage >= Stage::Created;
    if (!Assign(_isOn, isOn)) return;
    Guard(typeid(*this), [&] { isOn ? OnEnabled() : OnDisabled(); });
    if (isOn && _stage == Stage::Created) _owner->GetWorld()._unstarted.push_back(this);
}

void Component::endLife() {
    Object::endLife();
    EndKept();
}

void Component::Destroy() {
    if (IsDestroyed()) return;
    endLife();
    _owner->GetWorld()._destroyed.push_back(this);
}

RoutineHandle Component::Start(Routine routine) {
    if (!_owner->IsActive()) return {};
    _hasRoutines = true;
    return _owner->GetWorld()._routines.Start(*this, std::move(routine));
}

void Component::StopRoutines() {
    if (std::exchange(_hasRoutines, false)) _owner->GetWorld()._routines.StopAll(*this);
}

Node::Node(std::string name, World* world) : Name(std::move(name)), _world(world) {}
Node::~Node() = default;

// A handler that is still running may add children to its destroyed node. They are destroyed with the node.
Node& Node::AddChild(std::string name) {
    Node& child = attach(std::make_unique<Node>(std::move(name)));
    if (IsDestroyed()) child.Destroy();
    return child;
}

Component& Node::Add(std::type_index type) {
    World& world = GetWorld();
    Component& component = attach(world._factory.MakeComponent(type));
    world.construct({&component});
    if (IsDestroyed()) component.Destroy();
    world.enable({&component});
    return component;
}

void Node::SetParent(Node& parent, Keep keep) {
    if (IsDestroyed()) return;
    if (parent.IsWithin(*this)) throw std::logic_error(Name + " cannot be put beneath itself");
    if (parent.IsDestroyed()) return Destroy();
    const glm::mat4 place = glm::inverse(parent.ToWorld()) * _parent->ToWorld() * _local.ToParent();
    parent.attach(detach());
    if (keep == Keep::PlaceInWorld) Place(Placement::Of(place));
    if (_isWatched) parent.WatchMoves();
    notifyMoved();
    forEach([](Node& node) {
        if (node._context) node._context->MoveInto(&node._parent->Context());
    });
    followAll();
}

std::size_t Node::Index() const {
    return std::ranges::find(_parent->_children, this, &std::unique_ptr<Node>::get) - _parent->_children.begin();
}

void Node::SetIndex(std::size_t index) {
    if (IsDestroyed()) return;
    Node& parent = *_parent;
    std::unique_ptr<Node> self = detach();
    parent._children.insert(parent._children.begin() + std::min(index, parent._children.size()), std::move(self));
    _parent = &parent;
    parent.notifyOf(*this);
}

void Node::Place(const Placement& local) {
    _local = local;
    for (const auto& component : _components) component->OnPlaced();
    notifyMoved();
}

void Node::SetMotion(const Placement& motion) {
    _motion = motion == Placement() ? std::nullopt : std::optional(motion);
    notifyMoved();
}

void Node::WatchMoves() {
    for (Node* node = this; node && !node->_isWatched; node = node->_parent) node->_isWatched = true;
}

void Node::notifyMoved() {
    if (!_isWatched) return;
    for (const auto& component : _components) component->OnMoved();
    for (const auto& child : _children) child->notifyMoved();
}

glm::mat4 Node::ToWorld() const {
    const glm::mat4 own = _motion ? _local.ToParent() * _motion->ToParent() : _local.ToParent();
    return _parent ? _parent->ToWorld() * own : own;
}

glm::vec3 Node::Position() const { return ToWorld()[3]; }

void Node::MoveTo(const glm::vec3& position) {
    Placement local = _local;
    local.Position = _parent ? glm::inverse(_parent->ToWorld()) * glm::vec4(position, 1) : glm::vec4(position, 1);
    Place(local);
}

bool Node::IsWithin(const Node& other) const { return this == &other || (_parent && _parent->IsWithin(other)); }
bool Node::IsActive() const { return _isActive && (!_parent || _parent->IsActive()); }

void Node::SetActive(bool active) {
    if (Assign(_isActive, active)) followAll();
}

void Node::followAll() {
    for (Component* component : GetAll<Component>()) component->followNode();
}

void Node::endAll() {
    forEach([](Node& node) {
        node.endLife();
        for (const auto& component : node._components) component->endLife();
    });
}

void Node::Destroy() {
    if (IsDestroyed()) return;
    endAll();
    GetWorld()._destroyed.push_back(this);
}

void Node::DestroyNow() {
    if (IsDestroyed()) return;
    endAll();
    GetWorld().end(*this);
}

void Node::DestroyAfter(double seconds) {
    World& world = GetWorld();
    world._expiring.emplace_back(world._time.Now + seconds, this);
}

Node* Node::Find(const std::string& name) {
    if (Name == name) return this;
    for (const auto& child : _children)
        if (Node* found = child->Find(name)) return found;
    return nullptr;
}

World& Node::GetWorld() const { return _world ? *_world : _parent->GetWorld(); }
Container& Node::Context() const { return _context ? *_context : _parent->Context(); }

Container& Node::openContext(Container* outer) {
    if (!_context) {
        _context = std::make_unique<Container>(outer);
        _context->Instance(*this);
    }
    return *_context;
}

Component& Node::attach(std::unique_ptr<Component> component) {
    component->_owner = this;
    return *_components.emplace_back(std::move(component));
}

Node& Node::attach(std::unique_ptr<Node> child) {
    child->_parent = this;
    Node& added = *_children.emplace_back(std::move(child));
    notifyOf(added);
    return added;
}

std::unique_ptr<Node> Node::detach() {
    Node& parent = *std::exchange(_parent, nullptr);
    const auto place = std::ranges::find(parent._children, this, &std::unique_ptr<Node>::get);
    std::unique_ptr<Node> self = std::move(*place);
    parent._children.erase(place);
    parent.notifyOf(*this);
    return self;
}

std::unique_ptr<Component> Node::detach(Component& component) {
    const auto place = std::ranges::find(_components, &component, &std::unique_ptr<Component>::get);
    std::unique_ptr<Component> self = std::move(*place);
    _components.erase(place);
    return self;
}

void Node::notifyOf(Node& child) {
    for (const auto& component : _components)
        if (component->_stage >= Component::Stage::Constructed) component->OnChild(child);
}

}
