#include "files.hpp"

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <ext/stdio_filebuf.h>

namespace engine {

namespace fs = std::filesystem;

[[noreturn]] static void fail(const std::string& what, const fs::path& path) {
    throw std::system_error(errno, std::generic_category(), what + ' ' + path.string());
}

Files::Files(fs::path folder) : _folder(std::move(folder)) {
    std::error_code ignored;  // the call of access() below reports all errors
    if (fs::create_directories(_folder, ignored)) fs::permissions(_folder, fs::perms::owner_all, ignored);
    if (access(_folder.c_str(), R_OK | W_OK | X_OK)) fail("the game cannot keep its files in", _folder);
}

fs::path Files::PathOf(const std::string& name) const {
    const fs::path path = name;
    const bool leadsOut = path.is_absolute() || std::ranges::find(path, "..") != path.end();
    if (name.empty() || leadsOut || name.find('\0') != name.npos)
        throw std::invalid_argument('"' + name + "\" is no name for a file of the game");
    return _folder / path;
}

bool Files::Has(const std::string& name) const { return is_regular_file(symlink_status(PathOf(name))); }

static std::string readFile(const fs::path& path, int flags) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC | flags);
    if (file < 0) fail("cannot read", path);
    __gnu_cxx::stdio_filebuf<char> bytes(file, std::ios::in | std::ios::binary);  // also closes the file
    return {std::istreambuf_iterator(&bytes), {}};
}

std::string Files::Read(const std::string& name) const { return readFile(PathOf(name), O_NOFOLLOW); }

std::string ReadFile(const fs::path& file) { return readFile(file, 0); }

void Files::Write(const std::string& name, std::string_view bytes) const {
    const fs::path path = PathOf(name);
    fs::create_directories(path.parent_path());
    // The new file gets a free name, because another program may be writing the same file. A crash leaves it there.
    std::string fresh = path.string() + ".XXXXXX";
    const int file = mkostemp(fresh.data(), O_CLOEXEC);
    ssize_t written = 0;
    while (file >= 0 && written >= 0 && !bytes.empty()) {
        written = write(file, bytes.data(), bytes.size());
        if (written > 0) bytes.remove_prefix(written);
    }
    const bool isSafe = file >= 0 && written >= 0 && !fsync(file);
    if (file >= 0) close(file);
    if (isSafe && !rename(fresh.c_str(), path.c_str())) return;
    const int reason = errno;
    unlink(fresh.c_str());  // or a part of a file keeps the last room on the disk
    errno = reason;
    fail("cannot write", path);
}

void Files::Move(const std::string& from, const std::string& to) const { fs::rename(PathOf(from), PathOf(to)); }

std::string Files::FreeName(const std::string& wanted) const {
    std::string name = wanted;
    for (int number = 2; fs::exists(PathOf(name)); ++number) name = wanted + std::to_string(number);
    return name;
}

void Files::Delete(const std::string& name) const { fs::remove(PathOf(name)); }

// Replaces a link, and does not wait for a pipe.
static int openLock(const fs::path& file) {
    std::error_code ignored;
    if (fs::is_symlink(file, ignored)) fs::remove(file, ignored);
    return open(file.c_str(), O_RDONLY | O_CREAT | O_CLOEXEC | O_NOFOLLOW | O_NONBLOCK, 0600);
}

FileLock::FileLock(const fs::path& file) : _file(openLock(file)) {
    if (_file < 0) fail("cannot write", file);
}
FileLock::~FileLock() { close(_file); }

void FileLock::Take() { flock(_file, LOCK_EX); }

// On a disk that has no locks, every program gets the lock.
bool FileLock::TryTake() { return flock(_file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK; }

static fs::path userFolder(const char* variable, const char* usual) {
    const char* const chosen = std::getenv(variable);
    const char* const home = std::getenv("HOME");
    const passwd* const user = home ? nullptr : getpwuid(getuid());
    return chosen && *chosen == '/' ? fs::path(chosen) : fs::path(home ? home : user ? user->pw_dir : "/") / usual;
}
fs::path DataFolder(const std::string& program) { return userFolder("XDG_DATA_HOME", ".local/share") / program; }
fs::path SettingsFolder(const std::string& program) { return userFolder("XDG_CONFIG_HOME", ".config") / program; }

}
