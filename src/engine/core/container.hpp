#pragma once
#include <map>

#include "asset.hpp"
#include "event.hpp"

namespace engine {

// A service that derives from this is made together with its context, which then calls it. All others are made when
// they are first needed.
class Hooks {
public:
    virtual ~Hooks() = default;
    virtual void Initialize() {}
    virtual void EarlyTick(float /*seconds*/) {}  // called before the fixed steps; the input is read here
    virtual void FixedTick(float /*seconds*/) {}
    virtual void Tick(float /*seconds*/) {}
    virtual void LateTick(float /*seconds*/) {}
    virtual void LastTick(float /*seconds*/) {}  // called after all late frames; the interface is laid out here
    virtual void Dispose() {}
    virtual int Order() const { return 0; }  // lower numbers tick first
};

struct BindingError : std::logic_error {
    using std::logic_error::logic_error;
};

// Makes services, and hands to every constructor and every Construct what its parameters ask for. What a context lacks
// it takes from the context around it.
class Container {
public:
    explicit Container(Container* outer = nullptr) { MoveInto(outer); }
    Container(const Container&) = delete;
    ~Container();
    void MoveInto(Container* outer);

    // Binds one T for the whole context, also under each of the interfaces.
    template <class T, class... Interfaces> void Single() {
        bind<T, Interfaces...>([this] { return make<T>(); });
    }

    // Binds an existing object, also under its run-time type. A temporary one is moved into the context.
    template <class... Interfaces, class T> void Instance(T&& object) {
        using Type = std::remove_cvref_t<T>;
        std::shared_ptr<Type> held;
        if constexpr (std::is_lvalue_reference_v<T>) held = {std::shared_ptr<void>(), const_cast<Type*>(&object)};
        else held = std::make_shared<Type>(std::move(object));
        bind<Type, Interfaces...>([held] { return held; });
        if constexpr (std::is_polymorphic_v<Type>)
            if (const std::type_info& real = typeid(*held); real != typeid(Type))
                bind(real, false, [held] { return dynamic_cast<void*>(held.get()); });
    }

    // The context's own copy of an asset of the design data, made when it is first needed.
    template <class T> void Asset(const std::string& name) {
        bind<T>([this, name] {
            T* copy = dynamic_cast<T*>(&copyAsset(name));
            if (!copy) throw BindingError("the asset " + name + " is no " + NameOf(typeid(T)));
            return std::shared_ptr<T>(std::shared_ptr<void>(), copy);
        });
    }

    // When the signal is raised, this context's T is called. A signal is an event with a type of its own.
    template <class Signal, class T, class... Args> void When(void (T::*method)(Args...)) {
        const auto call = [this, method](const auto&... args) { (Get<T>().*method)(args...); };
        _signals.push_back(Get<Signal>().Subscribe(call));
    }

    template <class T> T& Get() {
        constexpr bool isDefined = requires { sizeof(T); };
        static_assert(isDefined, "include this service's header where its user is registered or bound");
        return *static_cast<T*>(get(typeid(T)));
    }

    // Calls a method with services as its arguments.
    template <class T, class C, class... Args> void Call(T& object, void (C::*method)(Args...)) {
        (object.*method)(Get<std::remove_cvref_t<Args>>()...);
    }

    void Open();  // makes the services with hooks, in the order of binding, and initialises them
    void Tick(void (Hooks::*tick)(float), float seconds);
    void Close();

private:
    struct Binding {
        std::function<void*()> make;
        void* object = nullptr;
        bool isBeingMade = false;
    };

    // Stands for an argument of a constructor and turns into the service that the parameter asks for.
    template <class Asking> struct Argument {
        Container& context;
        template <class T>
        operator T&() const
            requires(!std::same_as<std::remove_const_t<T>, Asking>)
        {
            return context.Get<std::remove_const_t<T>>();
        }
    };

    // Finds the constructor by offering one argument more each time.
    template <class T, class... Arguments> std::shared_ptr<T> make(const Arguments&... arguments) {
        static_assert(sizeof...(Arguments) < 16, "there is no constructor that takes only services by reference");
        if constexpr (std::is_constructible_v<T, Arguments...>) return std::make_shared<T>(arguments...);
        else return make<T>(arguments..., Argument<T>{*this});
    }

    template <class T, class... Interfaces, class Make> void bind(Make make) {
        constexpr bool hasHooks = std::derived_from<T, Hooks>;
        bind(typeid(T), hasHooks, [this, make]() -> void* {
            const std::shared_ptr<T> object = make();
            if constexpr (hasHooks) _newHooks.push_back(object.get());
            _objects.push_back(object);
            return object.get();
        });
        (bind(typeid(Interfaces), false, [this] { return static_cast<Interfaces*>(&Get<T>()); }), ...);
    }
    engine::Asset& copyAsset(const std::string& name);
    void bind(std::type_index type, bool atOnce, std::function<void*()> make);
    void* get(std::type_index type);
    static void* objectOf(std::type_index type, Binding& binding);

    Assets _assets;  // the copies outlive the services that use them
    Container* _outer = nullptr;
    std::vector<Container*> _inner;
    std::map<std::type_index, Binding> _bindings;
    std::vector<std::type_index> _wantedAtOnce;   // made when the context opens, because they have hooks
    std::vector<std::shared_ptr<void>> _objects;  // in the order of making
    std::vector<Hooks*> _newHooks, _hooks;        // those before and those after their Initialize
    std::vector<Subscription> _signals;
};

}
