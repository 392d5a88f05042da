#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

enum class Hash { Md5, Sha1, Sha256, Sha384, Sha512, RipeMd160 };

// All functions of this file take and return bytes. ToHex and ToBase64 turn them into text.
std::string HashOf(std::string_view bytes, Hash hash);
std::string Hmac(std::string_view bytes, std::string_view key, Hash hash);
std::string KeyFromPassword(std::string_view password, std::string_view salt, int rounds, int length);  // PBKDF2, SHA-1
std::uint32_t Fnv1a(std::string_view bytes);

}
