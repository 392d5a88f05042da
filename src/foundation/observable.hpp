#pragma once
#include "engine/core/event.hpp"

namespace engine {
struct Json;
class JsonReader;
class JsonWriter;
}

// Notifies its observers of a change, in the order in which they were added.
// A copy begins without observers; a move takes them along.
class ObservableObject {
public:
    engine::Subscription Subscribe(engine::Callback<> observer) const;
    template <std::derived_from<engine::Object> T, class Function>
    engine::Subscription Subscribe(T* receiver, Function function) const {
        return Subscribe({receiver, std::move(function)});
    }
    // Also calls the observer at once, so a view needs no separate first update.
    engine::Subscription Watch(engine::Callback<> observer) const;
    template <std::derived_from<engine::Object> T, class Function>
    engine::Subscription Watch(T* receiver, Function function) const {
        return Watch({receiver, std::move(function)});
    }

    // For an observer that keeps no subscription. Adding the same one twice has no effect.
    void addObserver(engine::Callback<> observer) const;
    void removeObserver(const engine::Callback<>& observer) const;

    // An observer that fails is logged, and the others are still called.
    void Announce() const { _observers(); }
    void notifyObservers() const { _observers.Strict(); }  // the first error ends the call and reaches the caller

private:
    mutable engine::Event<> _observers;  // mutable, as a constant object can be watched, too
};

// A member of a record that can be watched. It is used, saved and loaded like the bare value:
//     Observable<int> Level = 1;
//     town.Level += 1;
//     _level = town.Level.Watch({this, &TownHeader::showLevel});
template <class T> class Observable : public ObservableObject {
public:
    Observable() = default;
    Observable(T value) : _value(std::move(value)) {}
    Observable(const Observable&) = default;
    Observable(Observable&&) = default;

    const T& operator*() const { return _value; }
    const T* operator->() const { return &_value; }
    operator const T&() const { return _value; }

    // Observers are notified only if the value changes.
    Observable& operator=(T value) {
        if (_value != value) Change([&](T& own) { own = std::move(value); });
        return *this;
    }
    Observable& operator=(const Observable& other) { return *this = other._value; }
    Observable& operator+=(const T& amount) { return *this = _value + amount; }
    Observable& operator-=(const T& amount) { return *this = _value - amount; }

    // Changes a list or a map in place.
    template <class Edit> void Change(const Edit& edit) {
        edit(_value);
        Announce();
    }

    friend bool operator==(const Observable& a, const T& b) { return a._value == b; }

private:
    T _value{};
};

template <class T> void Write(engine::JsonWriter& writer, const Observable<T>& member) { Write(writer, *member); }

template <class T> bool Read(engine::JsonReader& reader, const engine::Json& json, Observable<T>& member) {
    T value{};
    if (!Read(reader, json, value)) return false;
    member = std::move(value);
    return true;
}
