#pragma once
#include <map>
#include <string_view>

#include "engine/core/event.hpp"
#include "events.hpp"

// Carries events of the whole game that belong to no single object: a scene has loaded, a town is built.
//     _built = messages.Subscribe(TownEvents::TownFinishedBuilding, {this, &Map::onTownBuilt});
//     messages.Broadcast(TownEvents::TownFinishedBuilding, town);
// A method takes the arguments of its event, or none. If a listener fails, that is logged and the others are still
// called.
class MessagingService {
public:
    // Thrown when two keys with the same name have different arguments.
    struct ListenerException : std::logic_error {
        using std::logic_error::logic_error;
    };
    struct BroadcastException : std::logic_error {
        using std::logic_error::logic_error;
    };

    template <class... Args> using Listener = typename engine::Event<Args...>::Listener;

    template <class... Args> engine::Subscription Subscribe(EventKey<Args...> key, Listener<Args...> listener) {
        return open(key).Subscribe(std::move(listener));
    }
    // A listener that is added twice is called twice, and must be removed twice.
    template <class... Args> void AddListener(EventKey<Args...> key, Listener<Args...> listener) {
        open(key).Add(std::move(listener));
    }
    template <class... Args> void RemoveListener(EventKey<Args...> key, const Listener<Args...>& listener) {
        if (auto* event = find(key, Use::Remove)) event->Remove(listener);
    }
    template <class... Args> void Broadcast(EventKey<Args...> key, const std::type_identity_t<Args>&... arguments) {
        if (const auto* event = find(key, Use::Broadcast)) (*event)(arguments...);
    }

private:
    enum class Use { Add, Remove, Broadcast };
    struct Chain {
        std::type_index Signature;
        std::shared_ptr<void> Event;
    };

    void* find(std::string_view name, std::type_index signature, Use use) const;

    template <class... Args> engine::Event<Args...>* find(EventKey<Args...> key, Use use) const {
        return static_cast<engine::Event<Args...>*>(find(key.Name, typeid(key), use));
    }
    template <class... Args> engine::Event<Args...>& open(EventKey<Args...> key) {
        if (!_events.contains(key.Name))
            _events.emplace(key.Name, Chain{typeid(key), std::make_shared<engine::Event<Args...>>()});
        return *find(key, Use::Add);
    }

    std::map<std::string_view, Chain> _events;
};
