#pragma once
#include <string>

namespace engine {

// The name of a T that is no part of the design data, such as a picture, a sound, a model or a text. Their library
// tells their names with design.Know<T>(names); then the design data are checked for misspelt ones.
template <class T> struct AssetName {
    std::string Name;
};

}
