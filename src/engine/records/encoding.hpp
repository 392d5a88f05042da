#pragma once
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

struct EncodingError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

std::string ToHex(std::string_view bytes);  // lower case

std::string ToBase64(std::string_view bytes);
std::string ToBase64Url(std::string_view bytes);
std::string FromBase64(std::string_view text);  // reads both forms of Base64, with or without "=" at the end

std::string EscapeForUrl(std::string_view text);  // for a value in an address or a form

enum class Packing { Deflate, Gzip };
std::string Pack(std::string_view bytes, Packing packing);
std::string Unpack(std::string_view bytes, Packing packing, std::size_t maxBytes = 64 << 20);

}
