#pragma once
#include "engine/records/records.hpp"

// The counterpart of MetajsonImplementation for a server that speaks JSON without annotations.
struct PlainjsonSerializer {
    template <class T> static std::string SerializeObject(const T& value) { return engine::ToJson(value); }
    template <class T> static T Deserialize(std::string_view text) { return engine::FromJson<T>(text); }
};
