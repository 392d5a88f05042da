#pragma once
#include <sys/resource.h>

#include <csignal>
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

// While it exists, this program cannot write into any file, as on a full disk.
class FullDisk {
public:
    FullDisk() {
        std::signal(SIGXFSZ, SIG_IGN);  // or the first try would end the program
        getrlimit(RLIMIT_FSIZE, &_usual);
        const rlimit none{0, _usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
    }
    FullDisk(const FullDisk&) = delete;
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &_usual); }

private:
    rlimit _usual{};
};
