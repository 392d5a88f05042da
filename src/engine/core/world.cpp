#include "world.hpp"

#include <algorithm>
#include <ranges>

#include "application.hpp"
#include "factory.hpp"
#include "scenes.hpp"

namespace engine {

// Lists the contexts of a tree, the outer ones first. Callers finish the list before they open or close any of them,
// because services may add nodes meanwhile.
static void addContexts(const Node& node, const Container* outer, std::vector<Container*>& contexts) {
    Container& context = node.Context();
    if (&context != outer) contexts.push_back(&context);
    for (const auto& child : node.Children()) addContexts(*child, &context, contexts);
}

static std::vector<Container*> contextsIn(const Node& tree) {
    std::vector<Container*> contexts;
    addContexts(tree, tree.Parent() ? &tree.Parent()->Context() : nullptr, contexts);
    return contexts;
}

World::World(const Factory& factory, const Bindings& services) : _factory(factory) {
    Container& context = _root.openContext(nullptr);
    context.Instance(*this);
    context.Instance(factory);
    context.Single<Application>();
    context.Single<Scenes>();
    if (services) services(context);
    context.Open();
}

// The last saves are made while scenes go, so services, files and network are there until all of them have gone.
World::~World() {
    _root.Context().Get<Application>().Close();
    _root.Destroy();
    removeDestroyed();
}

void World::Step(double seconds) {
    _time.Frame += 1;
    _time.Real += seconds;
    _time.RealStep = seconds;
    seconds *= _time.Scale;
    _time.Now += seconds;

    _root.Context().Tick(&Hooks::EarlyTick, seconds);
    _unspentTime = std::min(_unspentTime + seconds, MaxFixedTime);
    for (; _unspentTime >= FixedStep; _unspentTime -= FixedStep)
        callAll(&Hooks::FixedTick, &Component::OnFixedStep, FixedStep);
    callAll(&Hooks::Tick, &Component::OnFrame, seconds);
    _routines.Continue(false);
    callAll(&Hooks::LateTick, &Component::OnLateFrame, seconds);
    _root.Context().Tick(&Hooks::LastTick, seconds);
    _routines.Continue(true);
    removeDestroyed();
}

void World::callAll(void (Hooks::*service)(float), void (Component::*component)(float), double seconds) {
    _root.Context().Tick(service, seconds);
    startNew();
    for (Component* each : _running)
        if (each->_isOn && !each->IsDestroyed()) Guard(typeid(*each), [&] { (each->*component)(seconds); });
}

void World::startNew() {
    std::ranges::stable_sort(_unstarted, {}, &Component::Order);
    for (std::size_t i = 0; i < _unstarted.size(); ++i) {
        Component& component = *_unstarted[i];
        if (!component._isOn || component.IsDestroyed() || component._stage == Component::Stage::Started) continue;
        component._stage = Component::Stage::Started;
        Guard(typeid(component), [&] { component.OnStart(); });
        _running.insert(std::ranges::upper_bound(_running, component.Order(), {}, &Component::Order), &component);
    }
    _unstarted.clear();
}

Node& World::Make(const std::string& name, Node& parent, const Bindings& bindings) {
    return Attach(_factory.MakeTree(name), parent, bindings);
}

Node& World::Attach(std::unique_ptr<Node> made, Node& parent, const Bindings& bindings) {
    if (bindings) bindings(made->openContext(&parent.Context()));
    Node& tree = parent.attach(std::move(made));

    try {
        for (Installer* installer : tree.GetAll<Installer>()) install(*installer);
    } catch (...) {
        tree.DestroyNow();
        throw;
    }
    construct(tree.GetAll<Component>());
    for (Container* context : contextsIn(tree)) context->Open();
    if (parent.IsDestroyed()) tree.Destroy();
    enable(tree.GetAll<Component>());
    return tree;
}

void World::install(Installer& installer) {
    construct({&installer});
    if (installer._stage == Component::Stage::Gone)
        throw BindingError(NameOf(typeid(installer)) + " did not get its services");
    Node& owner = installer.Owner();
    installer.Install(owner.openContext(&owner.Context()));
}

void World::construct(std::vector<Component*> components) {
    std::erase_if(components, [](const Component* each) { return each->_stage != Component::Stage::Made; });
    for (Component* component : components) {
        component->_stage = Component::Stage::Constructed;
        Container& context = component->Owner().Context();
        const bool isComplete = Guard(typeid(*component), [&] { _factory.Construct(*component, context); });
        if (!isComplete) component->_stage = Component::Stage::Gone;  // it gets no calls, because it may lack a service
    }
}

void World::enable(const std::vector<Component*>& components) {
    for (Component* component : components)
        if (component->_stage == Component::Stage::Constructed) component->_stage = Component::Stage::Ready;
    for (Component* component : components) component->followNode();
}

void World::end(Component& component) {
    component.followNode();
    if (component._stage >= Component::Stage::Created) Guard(typeid(component), [&] { component.OnDestroyed(); });
    component._stage = Component::Stage::Gone;
}

void World::end(Node& node) {
    for (Component* component : node.GetAll<Component>() | std::views::reverse) end(*component);
    for (Container* context : contextsIn(node)) context->Close();
    Node* const parent = node._parent;
    // The parent frees this node together with itself, before the services that the node uses.
    if (!parent || parent->IsDestroyed()) return;
    _removed.push_back(node.detach());
    node._parent = parent;  // handlers of this node that are still running may need the parent
}

void World::removeDestroyed() {
    std::erase_if(_expiring, [&](const auto& each) {
        const auto& [time, node] = each;
        if (node && time <= _time.Now) node->Destroy();
        return !node;
    });
    for (std::size_t i = 0; i < _destroyed.size(); ++i)  // OnDestroyed may destroy further nodes
        if (Node* node = dynamic_cast<Node*>(_destroyed[i])) {
            end(*node);
        } else {
            Component& component = static_cast<Component&>(*_destroyed[i]);
            end(component);
            if (!component._owner->IsDestroyed()) _removed.push_back(component._owner->detach(component));
        }
    _destroyed.clear();
    std::erase_if(_unstarted, std::mem_fn(&Component::IsDestroyed));
    std::erase_if(_running, std::mem_fn(&Component::IsDestroyed));
    _routines.DropEnded();
    std::exchange(_removed, {}).clear();
}

}
