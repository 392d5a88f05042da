#pragma once
#include <filesystem>
#include <string>

namespace engine {

// The folder in which the game keeps what must outlive it. No name leads out of it, and after a crash a file is the old
// one or the new one, never half of each.
class Files {
public:
    explicit Files(std::filesystem::path folder);  // which is made if need be, for this user alone

    bool Has(const std::string& name) const;
    std::string Read(const std::string& name) const;
    void Write(const std::string& name, std::string_view bytes) const;
    void Copy(const std::string& from, const std::string& to) const { Write(to, Read(from)); }
    void Move(const std::string& from, const std::string& to) const;  // also a file that cannot be read
    std::string FreeName(const std::string& wanted) const;            // that one, or else with a number after it
    void Delete(const std::string& name) const;
    std::filesystem::path PathOf(const std::string& name) const;

private:
    std::filesystem::path _folder;
};

std::string ReadFile(const std::filesystem::path& file);  // all of it, wherever it lies

// A file that only one program at a time can hold. The system frees it when that one dies.
class FileLock {
public:
    explicit FileLock(const std::filesystem::path& file);  // which is made if need be, but not yet taken
    FileLock(const FileLock&) = delete;
    ~FileLock();

    void Take();
    bool TryTake();

private:
    int _file;
};

// Where this user's desktop expects a program to keep its data, and its settings.
std::filesystem::path DataFolder(const std::string& program);
std::filesystem::path SettingsFolder(const std::string& program);

}
