#pragma once
#include <filesystem>
#include <string>

namespace engine {

// The folder in which the game keeps its files. No name leads out of it, and a link counts as no file, because the
// folder may be from somebody else. After a crash, a file has either its old contents or the new ones, never a part of
// each.
class Files {
public:
    explicit Files(std::filesystem::path folder);  // makes the folder if it is missing, for this user alone

    bool Has(const std::string& name) const;
    std::string Read(const std::string& name) const;
    void Write(const std::string& name, std::string_view bytes) const;
    void Copy(const std::string& from, const std::string& to) const { Write(to, Read(from)); }
    void Move(const std::string& from, const std::string& to) const;  // also moves a file that cannot be read
    // The wanted name if it is free, or else with a number after it.
    std::string FreeName(const std::string& wanted) const;
    void Delete(const std::string& name) const;
    std::filesystem::path PathOf(const std::string& name) const;

private:
    std::filesystem::path _folder;
};

std::string ReadFile(const std::filesystem::path& file);  // the whole contents of a file in any folder

// A file that only one program at a time can lock. The system unlocks it when that program ends.
class FileLock {
public:
    explicit FileLock(const std::filesystem::path& file);  // makes the file if it is missing, and does not lock it yet
    FileLock(const FileLock&) = delete;
    ~FileLock();

    void Take();
    bool TryTake();

private:
    int _file;
};

// The folders in which this user's desktop expects a program to keep its data and its settings.
std::filesystem::path DataFolder(const std::string& program);
std::filesystem::path SettingsFolder(const std::string& program);

}
