#pragma once
#include "files.hpp"

namespace engine {

// Encrypts log-in data before they are stored. The key lies in a folder of its own, which only its user can read.
class Secrets {
public:
    explicit Secrets(std::filesystem::path keyFolder) : _keyFolder(std::move(keyFolder)) {}

    std::string Protect(const std::string& text);
    // Also accepts a text that was stored before this class protected it.
    std::string Reveal(const std::string& stored);

    std::filesystem::path KeyFile() const { return _keyFolder / "key"; }
    void CheckKey() const;  // throws if there is a key file that holds no key

private:
    const std::string& key();

    const std::filesystem::path _keyFolder;
    std::string _key;
};

}
