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
    void Destroy();                                        // only this component, at the end of the frame
    bool IsOn() const { return _isOn && !IsDestroyed(); }  // enabled, and its node is active

    // Runs to its first pause at once. Ends with this component, and when its node is switched off, where none begins.
    RoutineHandle Start(Routine routine);
    void StopRoutines();

protected:
    virtual void OnCreated() {}  // once, when its node is first active
    virtual void OnEnabled() {}
    virtual void OnStart() {}  // once, in the first frame in which it is on
    virtual void OnFixedStep(float /*seconds*/) {}
    virtual void OnFrame(float /*seconds*/) {}
    virtual void OnLateFrame(float /*seconds*/) {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}
    virtual void OnPlaced() {}                // its node was given another place
    virtual void OnMoved() {}                 // in the world, also with a node above; see Node::WatchMoves
    virtual void OnChild(Node& /*child*/) {}  // one came beneath its node, left it or changed its place there

    virtual int Order() const { return 0; }  // lower numbers start first and have their frame first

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
    void SetParent(Node& parent, Keep keep = Keep::LocalPlace);  // as the last child
    std::size_t Index() const;                                   // among its parent's children
    void SetIndex(std::size_t index);
    bool IsWithin(const Node& other) const;  // that one, or somewhere beneath it

    // Where it is within its parent. What has a rectangle gets its position from there.
    const Placement& Local() const { return _local; }
    void Place(const Placement& local);
    // What an animation adds to that for the moment, seen from the node itself.
    Placement Motion() const { return _motion.value_or(Placement()); }
    void SetMotion(const Placement& motion);
    glm::mat4 ToWorld() const;
    glm::vec3 Position() const;  // in the world; of what is on the screen, in pixels from the lower left corner
    void MoveTo(const glm::vec3& position);
    void WatchMoves();  // from now on its components get OnMoved

    bool IsActive() const;  // switched on, and everything above it, too
    bool IsSwitchedOn() const { return _isActive; }
    void SetActive(bool active);

    // Goes at the end of the frame. From now on every Ref to the node, or to what is beneath it, reads as none.
    void Destroy();
    void DestroyNow();                  // does not wait for the end of the frame
    void DestroyAfter(double seconds);  // of game time; the earliest wins

    template <class T> T& Add() { return dynamic_cast<T&>(Add(typeid(T))); }
    Component& Add(std::type_index type);

    template <class T> T* Get() const {
        for (const auto& component : _components)
            if (T* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    template <class T> T* GetAbove() const {  // or here
        T* found = Get<T>();
        return found || !_parent ? found : _parent->GetAbove<T>();
    }
    template <class T> T* GetActive() const {  // the first that is switched on, here or beneath
        if (!_isActive) return nullptr;
        T* found = Get<T>();
        for (auto child = _children.begin(); !found && child != _children.end(); ++child)
            found = (*child)->template GetActive<T>();
        return found;
    }
    template <class T> std::vector<T*> GetAll() {  // here and beneath
        std::vector<T*> all;
        forEach([&](Node& node) {
            for (const auto& component : node._components)
                if (T* found = dynamic_cast<T*>(component.get())) all.push_back(found);
        });
        return all;
    }
    Node* Find(const std::string& name);  // here or beneath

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

    World* _world;  // known to the root only
    Node* _parent = nullptr;
    Placement _local;
    std::optional<Placement> _motion;
    bool _isActive = true;
    bool _isWatched = false;  // this one, or one beneath it
    std::unique_ptr<Container> _context;
    std::vector<std::unique_ptr<Component>> _components;
    std::vector<std::unique_ptr<Node>> _children;
};

}
