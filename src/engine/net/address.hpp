#pragma once
#include <string>

namespace engine {

// The parts of an address on the net. All are empty if it is none.
struct Address {
    explicit Address(const std::string& text);
    bool IsOnThisMachine() const;

    std::string Scheme, Host, Port, Path;  // the port only if it is written
};

}
