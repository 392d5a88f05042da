#include "secrets.hpp"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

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
    const int lock = open(_keyFolder.c_str(), O_RDONLY | O_CLOEXEC);  // two games may start for the first time together
    flock(lock, LOCK_EX);
    if (!folder.Has("key")) folder.Write("key", RandomBytes(32));
    close(lock);
    return _key = folder.Read("key");
}

}
