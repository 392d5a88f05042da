#pragma once
#include <typeindex>
#include <vector>

#include "engine/core/node.hpp"

// One of the publisher's services that many games share: payment, translation, coupons. An implementation also derives
// from engine::Object.
class IModule {
public:
    virtual ~IModule() = default;
    virtual void OnRegister() {}
    virtual void OnGameInitialized() {}
    virtual void Dispose() {}
};

// Gives access to a module that another part of the game has made, by the type under which it was registered. A module
// that was destroyed counts as not registered.
class ModuleManager {
public:
    // If the type is registered already, that module stays.
    template <class T> T& RegisterModule(T& module) {
        add(typeid(T), module);
        return module;
    }
    template <class T> T& RegisterModule() {  // makes a new module, which the manager owns
        if (T* known = GetModule<T>()) {
            warnOfSecond(typeid(T));
            return *known;
        }
        const auto made = std::make_shared<T>();
        add(typeid(T), *made, made);
        return *made;
    }
    // Registers a component: the first one of that type in the tree, or else a new one on the node "MODULES".
    template <std::derived_from<engine::Component> T> T& RegisterModule(engine::Node& root) {
        if (T* known = GetModule<T>()) {
            warnOfSecond(typeid(T));
            return *known;
        }
        const std::vector<T*> present = root.GetAll<T>();
        return RegisterModule<T>(present.empty() ? modulesNode(root).Add<T>() : *present.front());
    }
    template <class T> T* GetModule() const { return dynamic_cast<T*>(find(typeid(T))); }
    template <class T> void UnregisterModule() { remove(typeid(T)); }
    void UnregisterAllModules();  // begins with the one registered last
    void OnFinishLoading();

private:
    struct Entry {
        std::type_index Type;
        engine::Ref<IModule> Module;
        std::shared_ptr<IModule> Kept;
    };
    void add(std::type_index type, IModule& module, std::shared_ptr<IModule> kept = {});
    IModule* find(std::type_index type) const;
    void remove(std::type_index type);
    static engine::Node& modulesNode(engine::Node& root);
    static void warnOfSecond(std::type_index type);

    std::vector<Entry> _modules;
};
