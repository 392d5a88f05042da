/*
 * Encrypts bytes, texts and files with a password, and reverses it. AESCryptor derives key and
 * start vector from the password for each call, so nothing but the password has to be kept with
 * the data. Texts pass through optional compression, a random prefix, the cipher and Base64, and
 * decryption undoes these steps in reverse order. AdvancedEncryptionModule forwards to AESCryptor
 * after putting its default password in place of an empty one.
 */
#include "advanced_encryption.hpp"

#include "engine/records/ciphers.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/files.hpp"
#include "engine/records/hashes.hpp"

namespace Quillop::Modules {

std::string Compressor::Compress(std::string_view bytes) { return engine::Pack(bytes, engine::Packing::Deflate); }
std::string Compressor::Decompress(std::string_view bytes) { return engine::Unpack(bytes, engine::Packing::Deflate); }

static std::pair<std::string, std::string> keyAndIvOf(std::string_view password) {
    // The salt is not secret, but existing data can only be read with it.
    constexpr std::string_view salt = "\x51\x9e\x27\xc4\x0b\x6d\xf3\x88";
    // These numbers are part of the data format like the salt: changing the iterations or a length
    // makes existing data unreadable.
    constexpr int iterations = 1000, keyLength = 32, ivLength = 16;
    // One derivation yields 48 bytes: bytes 0 to 31 become the key and bytes 32 to 47 the start
    // vector.
    const std::string bytes = engine::KeyFromPassword(password, salt, iterations, keyLength + ivLength);
    return {bytes.substr(0, keyLength), bytes.substr(keyLength)};
}

static std::string hashedPassword(std::string_view password) { return engine::HashOf(password, engine::Hash::Sha256); }

std::string AESCryptor::Decrypt(std::string_view bytes, std::string_view password) const {
    const auto [key, iv] = keyAndIvOf(password);
    return engine::Decrypt(bytes, key, iv, engine::Cipher::Aes);
}

std::string AESCryptor::Encrypt(std::string_view bytes, std::string_view password) const {
    const auto [key, iv] = keyAndIvOf(password);
    return engine::Encrypt(bytes, key, iv, engine::Cipher::Aes);
}

std::string AESCryptor::DecryptString(std::string_view text, std::string_view password, bool decompressText) const {
    const std::string bytes = Decrypt(engine::FromBase64(text), hashedPassword(password));
    // Without this check, substr would throw std::out_of_range for fewer than 8 bytes instead of a
    // CipherError. Exactly 8 bytes are valid and stand for empty content.
    if (bytes.size() < SaltLength) throw engine::CipherError("the text is too short to be a cipher text");
    const std::string content = bytes.substr(SaltLength);
    return decompressText ? Compressor::Decompress(content) : content;
}

std::string AESCryptor::EncryptString(std::string_view text, std::string_view password, bool compressText) const {
    // Compression has to come first, since encrypted bytes hardly shrink. The result does not
    // record whether it was compressed, so DecryptString must be given the same choice.
    const std::string content = compressText ? Compressor::Compress(text) : std::string(text);
    // The prefix sits in the first block, and chaining carries its effect into the later ones, so
    // equal texts give different results. An uncompressed text of 5 bytes becomes 13, fills one
    // block of 16 and ends as 24 Base64 characters.
    return engine::ToBase64(Encrypt(engine::RandomBytes(SaltLength) + content, hashedPassword(password)));
}

std::string AESCryptor::EncryptFile(const std::filesystem::path& file, std::string_view password) const {
    // The result is raw bytes without random prefix or Base64, so it is DecryptFile that reads it
    // back, not DecryptString.
    return Encrypt(engine::ReadFile(file), hashedPassword(password));
}

std::string AESCryptor::DecryptFile(const std::filesystem::path& file, std::string_view password) const {
    return Decrypt(engine::ReadFile(file), hashedPassword(password));
}

std::string AdvancedEncryptionModule::Decrypt(std::string_view bytes, std::string_view password) const {
    return _cryptor.Decrypt(bytes, orDefault(password));
}

std::string AdvancedEncryptionModule::Encrypt(std::string_view bytes, std::string_view password) const {
    return _cryptor.Encrypt(bytes, orDefault(password));
}

std::string AdvancedEncryptionModule::DecryptString(std::string_view text, std::string_view password,
                                                    bool decompressText) const {
    // Returning early matters here: an empty text holds no prefix, so the cryptor would throw
    // instead of giving back an empty text.
    return text.empty() ? "" : _cryptor.DecryptString(text, orDefault(password), decompressText);
}

std::string AdvancedEncryptionModule::EncryptString(std::string_view text, std::string_view password,
                                                    bool compressText) const {
    return text.empty() ? "" : _cryptor.EncryptString(text, orDefault(password), compressText);
}

std::string AdvancedEncryptionModule::EncryptFile(const std::filesystem::path& file, std::string_view password) const {
    return _cryptor.EncryptFile(file, orDefault(password));
}

std::string AdvancedEncryptionModule::DecryptFile(const std::filesystem::path& file, std::string_view password) const {
    return _cryptor.DecryptFile(file, orDefault(password));
}

}
