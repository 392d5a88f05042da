#include "secrets.hpp"

#include "ciphers.hpp"
#include "encoding.hpp"

namespace engine {

static constexpr std::string_view mark = "sealed:";

std::string Secrets::Protect(const std::string& text) { return std::string(mark) + ToBase64(Seal(text, key())); }

std::string Secrets::Reveal(const std::string& stored) {
    if (!stored.starts_with(mark)) return stored;
    return Unseal(FromBase64(std::string_view(stored).substr(mark.size())), key());
}

const std::string& Secrets::key() {
    if (!_key.empty()) return _key;
    const Files folder(_keyFolder);
    FileLock making(folder.PathOf("key.lock"));  // two games may start for the first time together
    making.Take();
    if (!folder.Has("key")) folder.Write("key", RandomBytes(32));
    return _key = folder.Read("key");
}

}
