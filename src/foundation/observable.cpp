#include "observable.hpp"

#include "dev_debug.hpp"

using engine::Callback;
using engine::Subscription;

Subscription ObservableObject::Subscribe(Callback<> observer) const {
    return _observers.Subscribe(std::move(observer));
}

Subscription ObservableObject::Watch(Callback<> observer) const {
    Subscription subscription = Subscribe(observer);
    observer();
    return subscription;
}

void ObservableObject::addObserver(Callback<> observer) const {
    if (!_observers.Has(observer)) return _observers.Add(std::move(observer));
    DevDebug::Log("ObservableModel already contains callback: " + engine::NameOf(typeid(observer)));
}

void ObservableObject::removeObserver(const Callback<>& observer) const {
    if (_observers.Remove(observer)) return;
    DevDebug::Log("ObservableModel does not contain callback: " + engine::NameOf(typeid(observer)));
}
