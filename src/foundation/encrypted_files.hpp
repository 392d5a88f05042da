#pragma once
#include <chrono>
#include <string>

#include "engine/records/records.hpp"

namespace engine {
class Files;
}

// The cipher of the game's local files: salt, start vector and Rijndael with blocks of 32 bytes, all in Base64. The
// file's name is the pass phrase, so this only prevents casual reading: secrets belong to engine::Secrets.
struct EncryptionService {
    static constexpr int Keysize = 256;
    static constexpr int DerivationIterations = 1000;

    static std::string Encrypt(std::string_view plainText, std::string_view passPhrase);
    // Throws if the text cannot be decrypted.
    static std::string Decrypt(std::string_view cipherText, std::string_view passPhrase);
};

// A text in an encrypted file of the game's folder.
class EncryptedFile {
public:
    EncryptedFile(const engine::Files& files, std::string fileName) : FileName(std::move(fileName)), _files(files) {}
    virtual ~EncryptedFile() = default;

    std::string FileName;  // serves as the pass phrase, too
    bool UseEncryption = true;

    bool HasFile() const;

protected:
    std::string loadText() const;
    void saveText(const std::string& text) const;
    void logSavedSince(std::chrono::steady_clock::time_point began) const;

private:
    const engine::Files& _files;
};

// A record in an encrypted file. Nothing is kept in memory.
template <class T> class FileRepository : public EncryptedFile {
public:
    using EncryptedFile::EncryptedFile;

    // Load and Save throw when they fail. If the record has its own FromJson and ToJson, they use these.
    T Load() const {
        if constexpr (hasOwnJson) return T::FromJson(loadText());
        else return engine::FromJson<T>(loadText());
    }
    virtual void Save(const T& data) {
        if constexpr (hasOwnJson) saveText(data.ToJson());
        else saveText(engine::ToJson(data));
    }

private:
    static constexpr bool hasOwnJson = requires(const T& data) { T::FromJson(data.ToJson()); };
};

// A FileRepository for large records, which logs how long a save takes.
template <class T> class AssetRepository : public FileRepository<T> {
public:
    using FileRepository<T>::FileRepository;

    void Save(const T& data) override {
        const auto began = std::chrono::steady_clock::now();
        FileRepository<T>::Save(data);
        this->logSavedSince(began);
    }
};
