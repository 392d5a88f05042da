#pragma once
#include <string>
#include <string_view>

namespace engine {

// The bytes of a text, in the type that C libraries expect.
inline unsigned char* BytesOf(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
inline const unsigned char* BytesOf(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

}
