#pragma once
#include <map>

#include "object.hpp"

namespace engine {

// A thing of the design data that sits on no node and is known by its name: a sound, a condition, a set of values.
class Asset : public Object {
public:
    std::string Name;
};
using Assets = std::map<std::string, std::unique_ptr<Asset>>;

}
