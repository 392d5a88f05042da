#pragma once
#include <functional>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <map>
#include <optional>

#include "engine/core/colour.hpp"
#include "engine/core/node.hpp"

namespace engine {

// What clips can change, by the names that data use. Every folder adds its own where it registers its components, with
// a getter and a setter, or with a field:
//     design.Animated.Add<Rect>("size", &Rect::Size, &Rect::SetSize);
//     design.Animated.Add<Graphic>("colour", &Graphic::Tint);
// It can be a number, a switch, a vector or a colour, of a component or of a Node.
class Properties {
public:
    using Amount = glm::vec4;  // a single number is stored in all four parts

    // The property of one node.
    struct Handle {
        std::function<Amount()> Get;
        std::function<void(const Amount&)> Set;  // does nothing once the node is gone
    };

    template <class T, class Get, class Set> void Add(const std::string& name, Get get, Set set) {
        using V = std::remove_cvref_t<std::invoke_result_t<Get, T&>>;
        _properties[name].push_back([=](Node& node) -> std::optional<Handle> {
            const Ref<T> owner = find<T>(node);
            if (!owner) return {};
            return Handle{[=] { return owner ? toAmount(std::invoke(get, *owner)) : Amount(0); },
                          [=](const Amount& amount) {
                              if (owner) std::invoke(set, *owner, fromAmount<V>(amount));
                          }};
        });
    }
    template <class T, class C, class V> void Add(const std::string& name, V C::* field) {
        Add<T>(name, field, [field](T& owner, const V& value) { owner.*field = value; });
    }

    std::optional<Handle> Find(const std::string& name, Node& node) const;
    std::vector<std::string> Known() const;

private:
    template <class T> static T* find(Node& node) {
        if constexpr (std::same_as<T, Node>) return &node;
        else return node.Get<T>();
    }
    template <class V> static Amount toAmount(const V& value) {
        if constexpr (std::is_arithmetic_v<V>) return Amount(float(value));
        else if constexpr (V::length() == 2) return {value, 0, 0};
        else if constexpr (V::length() == 3) return {value, 0};
        else return value;
    }
    template <class V> static V fromAmount(const Amount& amount) {
        if constexpr (std::same_as<V, bool>) return amount.x >= 0.5f;
        else if constexpr (std::is_arithmetic_v<V>) return V(amount.x);
        else return V(amount);
    }

    std::map<std::string, std::vector<std::function<std::optional<Handle>(Node&)>>> _properties;
};

}
