#pragma once
#include "engine/records/records.hpp"

// Records as the game's server speaks them: annotated JSON whose annotations begin with # in place of $, also within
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
