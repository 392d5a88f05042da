#pragma once
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

struct CipherError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Random values that nobody can foresee.
std::string RandomBytes(std::size_t count);
std::string RandomText(std::size_t length);  // letters and digits
std::string NewGuid();                       // 123e4567-e89b-42d3-a456-426614174000

// Ciphers in CBC mode with PKCS#7 padding and a key of 32 bytes. They do not show whether a text was changed.
enum class Cipher {
    Aes,          // blocks of 16 bytes
    Rijndael256,  // blocks of 32 bytes
};
// The size of a block in bytes. The start vector has the same size.
constexpr std::size_t BlockSize(Cipher cipher) { return cipher == Cipher::Aes ? 16 : 32; }
std::string Encrypt(std::string_view plain, std::string_view key, std::string_view iv, Cipher cipher);
std::string Decrypt(std::string_view bytes, std::string_view key, std::string_view iv, Cipher cipher);

// For data that only this game reads. Unseal needs the same key, and throws if any byte was changed.
std::string Seal(std::string_view plain, std::string_view key);
std::string Unseal(std::string_view bytes, std::string_view key);

}
