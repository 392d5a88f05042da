#pragma once
#include "engine/records/records.hpp"

// Converts records to and from the JSON of the game's server. Its annotations begin with # instead of $, also inside
// texts.
struct MetajsonImplementation {
    template <class T> static std::string SerializeObject(const T& value) {
        return ToWire(engine::StringSerializationAPI::SerializeObject(value));
    }
    template <class T> static std::optional<T> Deserialize(std::string text) {
        return engine::StringSerializationAPI::Deserialize<T>(FromWire(std::move(text)));
    }

    static std::string ToWire(std::string text);
    static std::string FromWire(std::string text);
};
