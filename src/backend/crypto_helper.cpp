/*
 * Offers hashes of texts, and random strings of hexadecimal digits.
 */
#include "crypto_helper.hpp"

#include "engine/records/ciphers.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/hashes.hpp"
#include "foundation/text_tools.hpp"

using namespace engine;

std::string CryptoHelper::CreateMD5(const std::string& text) { return MD5Hash::GenerateString(text); }

std::string CryptoHelper::GetSHA256Hash(const std::string& text) { return HashOf(text, Hash::Sha256); }

std::string CryptoHelper::GetRandomString(std::size_t length) {
    // Each byte gives two digits, so 32 bytes give 64.
    const std::string digits = ToHex(RandomBytes(32));
    // Without this check, substr would silently return fewer digits than asked for.
    if (length > digits.size()) throw std::out_of_range("a random string has at most 64 digits");
    return digits.substr(0, length);
}
