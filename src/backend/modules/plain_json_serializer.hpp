#pragma once
#include "engine/records/records.hpp"

// Does the same as MetajsonImplementation, for a server whose JSON has no annotations.
struct PlainjsonSerializer {
    template <class T> static std::string SerializeObject(const T& value) { return engine::ToJson(value); }
    template <class T> static T Deserialize(std::string_view text) { return engine::FromJson<T>(text); }
};
