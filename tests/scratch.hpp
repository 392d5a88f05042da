#pragma once
#include <filesystem>

#include "engine/records/ciphers.hpp"
#include "engine/records/files.hpp"

// A temporary folder, which is deleted after the test.
class Scratch {
public:
    Scratch() { std::filesystem::create_directories(_path); }
    Scratch(const Scratch&) = delete;
    ~Scratch() { std::filesystem::remove_all(_path); }

    std::filesystem::path operator/(const std::string& name) const { return _path / name; }
    void Write(const std::string& name, const std::string& text) const { engine::Files(_path).Write(name, text); }

private:
    const std::filesystem::path _path = std::filesystem::temp_directory_path() / ("test-" + engine::RandomText(10));
};
