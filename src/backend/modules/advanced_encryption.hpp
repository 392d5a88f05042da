#pragma once
#include <filesystem>

#include "foundation/module_manager.hpp"

namespace Quillop::Modules {

// Compresses and decompresses raw DEFLATE data.
struct Compressor {
    static std::string Compress(std::string_view bytes);
    static std::string Decompress(std::string_view bytes);
};

// A cipher that works with a password. Decrypting throws if it fails. The methods for files return the result and write
// no file.
class ICryptor {
public:
    virtual ~ICryptor() = default;
    virtual std::string Decrypt(std::string_view bytes, std::string_view password) const = 0;
    virtual std::string Encrypt(std::string_view bytes, std::string_view password) const = 0;
    virtual std::string DecryptString(std::string_view text, std::string_view password, bool decompressText) const = 0;
    virtual std::string EncryptString(std::string_view text, std::string_view password, bool compressText) const = 0;
    virtual std::string EncryptFile(const std::filesystem::path& file, std::string_view password) const = 0;
    virtual std::string DecryptFile(const std::filesystem::path& file, std::string_view password) const = 0;
};

// AES-256 in CBC mode; key and start vector depend on the password alone. EncryptString adds a random prefix and
// returns Base64. The methods for texts and files hash the password first, so Decrypt cannot read their results.
class AESCryptor : public ICryptor {
public:
    static constexpr std::size_t SaltLength = 8;  // bytes of the random prefix

    std::string Decrypt(std::string_view bytes, std::string_view password) const override;
    std::string Encrypt(std::string_view bytes, std::string_view password) const override;
    std::string DecryptString(std::string_view text, std::string_view password, bool decompressText) const override;
    std::string EncryptString(std::string_view text, std::string_view password, bool compressText) const override;
    std::string EncryptFile(const std::filesystem::path& file, std::string_view password) const override;
    std::string DecryptFile(const std::filesystem::path& file, std::string_view password) const override;
};

// A cipher with a default password, which replaces an empty one.
class IAdvancedEncryptionModule : public ICryptor, public IModule {
public:
    std::string Password;
};

// The publisher's module for encrypting with AES. It returns an empty text for an empty text.
class AdvancedEncryptionModule : public engine::Object, public IAdvancedEncryptionModule {
public:
    explicit AdvancedEncryptionModule(std::string password = "") { Password = std::move(password); }

    std::string Decrypt(std::string_view bytes, std::string_view password) const override;
    std::string Encrypt(std::string_view bytes, std::string_view password) const override;
    std::string DecryptString(std::string_view text, std::string_view password, bool decompressText) const override;
    std::string EncryptString(std::string_view text, std::string_view password, bool compressText) const override;
    std::string EncryptFile(const std::filesystem::path& file, std::string_view password) const override;
    std::string DecryptFile(const std::filesystem::path& file, std::string_view password) const override;

private:
    std::string_view orDefault(std::string_view password) const { return password.empty() ? Password : password; }

    AESCryptor _cryptor;
};

}
