#pragma once
#include <string>
#include <typeindex>
#include <vector>

#include "engine/core/describe.hpp"

[[noreturn]] void ThrowKeyNotFound(const std::string& key, std::type_index value);  // throws std::out_of_range

// A small dictionary that keeps the order in which its entries were added.
template <class Key, class Value> class OrderedMap {
public:
    using key_type = Key;
    using mapped_type = Value;
    using value_type = std::pair<Key, Value>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> entries) : _entries(entries) {}

    const Value* Find(const auto& key) const {
        for (const auto& [own, value] : _entries)
            if (own == key) return &value;
        return nullptr;
    }
    Value ValueOr(const auto& key, Value otherwise) const { return contains(key) ? at(key) : otherwise; }

    // The following methods work like those of std::map.
    bool contains(const auto& key) const { return Find(key); }
    const Value& at(const auto& key) const {
        if (const Value* found = Find(key)) return *found;
        if constexpr (std::is_enum_v<Key>) ThrowKeyNotFound(engine::NameOf(key), typeid(Value));
        else if constexpr (std::is_integral_v<Key>) ThrowKeyNotFound(std::to_string(key), typeid(Value));
        else ThrowKeyNotFound(std::string(key), typeid(Value));
    }
    Value& operator[](const Key& key) {
        const Value* found = Find(key);
        return found ? const_cast<Value&>(*found) : _entries.emplace_back(key, Value{}).second;
    }
    void erase(const Key& key) {
        std::erase_if(_entries, [&](const value_type& entry) { return entry.first == key; });
    }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }
    std::size_t size() const { return _entries.size(); }
    bool empty() const { return _entries.empty(); }
    bool operator==(const OrderedMap& other) const { return _entries == other._entries; }

private:
    std::vector<value_type> _entries;
};
