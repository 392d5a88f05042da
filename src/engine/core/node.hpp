#pragma once
#include "event.hpp"
#include "placement.hpp"
#include "routine.hpp"

namespace engine {

class Container;
class Node;
class World;

// What a node can do. The engine calls these methods in this order. Services come in a method Construct(...), which
// every class in the line may have; all that is new has had its Construct before the first of it is enabled.
// It keeps what it listens to until it is destroyed:
//     Keep(town.MoneyAdded.Watch({this, &Header::showMoney}));
class Component : public Object, protected Subscriber {
public:
    Node& Owner() const { return *_owner; }
    void SetEnabled(bool enabled);
    void Destroy();                                        // destroys only this component, at the end of the frame
    bool IsOn() const { return _isOn && !IsDestroyed(); }  // enabled, and its node is active

    // The routine runs to its first pause at once. It ends with this component, and when its node is switched off.
    // Nothing is started while the node is off.
    RoutineHandle Start(Routine routine);
    void StopRoutines();

protected:
    // Listens until Destroy(). What is kept after that ends at once.
    void Keep(Subscription subscription) {
        if (!IsDestroyed()) Subscriber::Keep(std::move(subscription));
    }

    virtual void OnCreated() {}  // once, when its node is first active
    virtual void OnEnabled() {}
    virtual void OnStart() {}  // once, in the first frame in which it is on
    virtual void OnFixedStep(float /*seconds*/) {}
    virtual void OnFrame(float /*seconds*/) {}
    virtual void OnLateFrame(float /*seconds*/) {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}
    virtual void OnPlaced() {}  // its node was given another place within its parent
    virtual void OnMoved() {}   // its node has moved in the world, perhaps with a node above; see Node::WatchMoves
    virtual void OnChild(Node& /*child*/) {}  // a node was added beneath its node, left it or changed its index there

    virtual int Order() const { return 0; }  // components with lower numbers start first and have their frame first

private:
    friend class Node;
    friend class World;
    void followNode();
    void endLife();

    Node* _owner = nullptr;
    enum class Stage { Gone, Made, Constructed, Ready, Created, Started } _stage = Stage::Made;
    bool _isEnabled = true;
    bool _isOn = false;
    bool _hasRoutines = false;
};

// Gives its node a context of its own: everything beneath finds its services there first.
class Installer : public Component {
public:
    virtual void Install(Container& context) = 0;
};

// A named place in the tree of the game. Owns its components and the nodes beneath it.
class Node final : public Object {
public:
    explicit Node(std::string name, World* world = nullptr);
    ~Node();

    std::string Name;

    Node* Parent() const { return _parent; }
    const std::vector<std::unique_ptr<Node>>& Children() const { return _children; }
    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }

    Node& AddChild(std::string name);
    enum class Keep { LocalPlace, PlaceInWorld };
    void SetParent(Node& parent, Keep keep = Keep::LocalPlace);  // it becomes the last child of the parent
    std::size_t Index() const;                                   // among its parent's children
    void SetIndex(std::size_t index);
    bool IsWithin(const Node& other) const;  // it is the other node, or somewhere beneath it

    // Its place within its parent. A node with a Rect gets its position from that.
    const Placement& Local() const { return _local; }
    void Place(const Placement& local);
    // What an animation adds to Local() for the moment, in the node's own coordinates.
    Placement Motion() const { return _motion.value_or(Placement()); }
    void SetMotion(const Placement& motion);
    glm::mat4 ToWorld() const;
    glm::vec3 Position() const;  // in the world; for the interface, in pixels from the lower left corner of the screen
    void MoveTo(const glm::vec3& position);
    void WatchMoves();  // from now on its components get OnMoved

    bool IsActive() const;  // the node and all nodes above it are switched on
    bool IsSwitchedOn() const { return _isActive; }
    void SetActive(bool active);

    // The node is removed at the end of the frame. From now on every Ref to it, or to what is beneath it, reads as
    // none.
    void Destroy();
    void DestroyNow();                  // removes it without waiting for the end of the frame
    void DestroyAfter(double seconds);  // seconds of game time; of several calls, the earliest end counts

    template <class T> T& Add() { return dynamic_cast<T&>(Add(typeid(T))); }
    Component& Add(std::type_index type);

    template <class T> T* Get() const {
        for (const auto& component : _components)
            if (T* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    template <class T> T* GetAbove() const {  // looks on this node, and then on the nodes above it
        T* found = Get<T>();
        return found || !_parent ? found : _parent->GetAbove<T>();
    }
    template <class T> T* GetActive() const {  // finds the first one whose node is switched on, here or beneath
        if (!_isActive) return nullptr;
        T* found = Get<T>();
        for (auto child = _children.begin(); !found && child != _children.end(); ++child)
            found = (*child)->template GetActive<T>();
        return found;
    }
    template <class T> std::vector<T*> GetAll() {  // finds all on this node and beneath it
        std::vector<T*> all;
        forEach([&](Node& node) {
            for (const auto& component : node._components)
                if (T* found = dynamic_cast<T*>(component.get())) all.push_back(found);
        });
        return all;
    }
    Node* Find(const std::string& name);  // finds this node or one beneath it

    Container& Context() const;
    World& GetWorld() const;

private:
    friend class Reader;
    friend class World;
    template <class Call> void forEach(const Call& call) {
        call(*this);
        for (const auto& child : _children) child->forEach(call);
    }
    void followAll();
    void endAll();
    Component& attach(std::unique_ptr<Component> component);
    Node& attach(std::unique_ptr<Node> child);
    std::unique_ptr<Node> detach();
    std::unique_ptr<Component> detach(Component& component);
    void notifyOf(Node& child);
    void notifyMoved();
    Container& openContext(Container* outer);

    World* _world;  // null in all nodes but the root
    Node* _parent = nullptr;
    Placement _local;
    std::optional<Placement> _motion;
    bool _isActive = true;
    bool _isWatched = false;  // WatchMoves was called for this node or for one beneath it
    std::unique_ptr<Container> _context;
    std::vector<std::unique_ptr<Component>> _components;
    std::vector<std::unique_ptr<Node>> _children;
};

}
