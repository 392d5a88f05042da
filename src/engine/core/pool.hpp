#pragma once
#include "world.hpp"

namespace engine {

// Copies of a template that are used again and again. They are switched off while nobody uses them.
template <class T> class Pool {
public:
    Pool(Template<T> source, Node& home, int size = 10) : _source(std::move(source)), _home(home) {
        while (size--) Return(_source.Create(_home));
    }

    // None if the next free copy was destroyed, together with a scene to which it had been moved.
    Ref<T> Take() {
        if (_free.empty()) return &_source.Create(_home);
        const Ref<T> taken = _free.back();
        _free.pop_back();
        if (taken) taken->Owner().SetActive(true);
        return taken;
    }
    void Return(T& item) {
        item.Owner().SetActive(false);
        _free.push_back(&item);
    }

private:
    Template<T> _source;
    Node& _home;
    std::vector<Ref<T>> _free;
};

}
