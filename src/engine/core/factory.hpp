#pragma once
#include <typeindex>

#include "asset.hpp"

namespace engine {

class Component;
class Container;
class Node;

// Makes what the design data describe, and throws if there is nothing of that name, or mistakes in it.
class Factory {
public:
    virtual std::unique_ptr<Node> MakeTree(const std::string& name) const = 0;
    virtual std::unique_ptr<Component> MakeComponent(std::type_index type) const = 0;
    // A copy with a state of its own. It is added to `copies`, together with copies of the assets that it names.
    virtual Asset& CopyAsset(const std::string& name, Assets& copies) const = 0;
    virtual void Construct(Object& object, Container& context) const = 0;  // calls its Construct, the base's first
    // The scene that it names as "within"; empty if there is none.
    virtual std::string HomeOf(const std::string& scene) const = 0;

protected:
    ~Factory() = default;
};

}
