#include "secrets.hpp"

#include "ciphers.hpp"
#include "encoding.hpp"

namespace engine {

static constexpr std::string_view mark = "sealed:";
static constexpr std::size_t keyBytes = 32;

std::string Secrets::Protect(const std::string& text) { return std::string(mark) + ToBase64(Seal(text, key())); }

std::string Secrets::Reveal(const std::string& stored) {
    if (!stored.starts_with(mark)) return stored;
    return Unseal(FromBase64(std::string_view(stored).substr(mark.size())), key());
}

// The user may have put the key elsewhere, and left a link. If it leads nowhere, a new key would not fit the account.
static bool hasFile(const std::filesystem::path& keyFile) { return exists(symlink_status(keyFile)); }

void Secrets::CheckKey() const {
    if (!hasFile(KeyFile()) || ReadFile(KeyFile()).size() == keyBytes) return;
    throw std::runtime_error("the key " + KeyFile().string() + " is not " + std::to_string(keyBytes) +
                             " bytes long; restore it from a backup, or delete it");
}

const std::string& Secrets::key() {
    if (!_key.empty()) return _key;
    const Files folder(_keyFolder);
    // Two games that start for the first time at the same moment must not make two keys.
    FileLock making(folder.PathOf("key.lock"));
    making.Take();
    if (!hasFile(KeyFile())) folder.Write("key", RandomBytes(keyBytes));
    CheckKey();
    return _key = ReadFile(KeyFile());
}

}
