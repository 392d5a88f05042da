/*
 * Encrypts texts with a key derived from a pass phrase, and keeps such texts in files.
 * EncryptedFile uses its FileName both as the place and as the pass phrase, so a file can be read
 * only under the name with which it was saved. Loading also needs the same UseEncryption as saving
 * did.
 */
#include "encrypted_files.hpp"

#include "engine/core/log.hpp"
#include "engine/records/ciphers.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/files.hpp"
#include "engine/records/hashes.hpp"

constexpr auto cipher = engine::Cipher::Rijndael256;
// Bytes of the salt, of the start vector and of the key.
constexpr std::size_t partSize = EncryptionService::Keysize / 8;

// Encrypt and Decrypt must both get their key here: another salt, iteration count or key size
// yields another key.
static std::string keyOf(std::string_view passPhrase, std::string_view salt) {
    return engine::KeyFromPassword(passPhrase, salt, EncryptionService::DerivationIterations, partSize);
}

std::string EncryptionService::Encrypt(std::string_view plainText, std::string_view passPhrase) {
    // Both are drawn anew for each call, so the same text gives a different result each time. They
    // are stored in front of the cipher text because Decrypt needs them.
    const std::string salt = engine::RandomBytes(partSize), iv = engine::RandomBytes(partSize);
    return engine::ToBase64(salt + iv + engine::Encrypt(plainText, keyOf(passPhrase, salt), iv, cipher));
}

std::string EncryptionService::Decrypt(std::string_view cipherText, std::string_view passPhrase) {
    const std::string bytes = engine::FromBase64(cipherText);
    // Salt and start vector take 32 bytes each, so at least 65 bytes are needed for any cipher
    // text to follow.
    if (bytes.size() <= 2 * partSize) throw engine::CipherError("the text is too short to be a cipher text");
    const std::string salt = bytes.substr(0, partSize), iv = bytes.substr(partSize, partSize);
    return engine::Decrypt(bytes.substr(2 * partSize), keyOf(passPhrase, salt), iv, cipher);
}

bool EncryptedFile::HasFile() const { return _files.Has(FileName); }

std::string EncryptedFile::loadText() const {
    const auto failure = [this](const std::string& problem) {
        // As the class has virtual functions, typeid yields the derived type, so the message names
        // the actual repository.
        return std::runtime_error(engine::NameOf(typeid(*this)) + " - " + problem);
    };
    if (!HasFile()) throw failure("No File At " + _files.PathOf(FileName).string());
    std::string text = _files.Read(FileName);
    if (text.empty()) throw failure("Encrypted Data Length 0");
    if (UseEncryption) text = EncryptionService::Decrypt(text, FileName);
    // Tells a file that decrypts to nothing from one that was empty on disk.
    if (text.empty()) throw failure("Decrypted Data Length 0");
    return text;
}

void EncryptedFile::saveText(const std::string& text) const {
    _files.Write(FileName, UseEncryption ? EncryptionService::Encrypt(text, FileName) : text);
}

void EncryptedFile::logSavedSince(std::chrono::steady_clock::time_point began) const {
    // The steady clock does not jump when the system's time is set, so the duration cannot become
    // negative.
    const auto taken = std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - began);
    engine::LogInfo(engine::NameOf(typeid(*this)) + " - Saved in " + std::to_string(taken.count()) + "ms");
}
