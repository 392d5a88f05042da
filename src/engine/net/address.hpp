#pragma once
#include <string>

namespace engine {

// The parts of an address on the net. All are empty if the text is no address.
struct Address {
    explicit Address(const std::string& text);
    bool IsOnThisMachine() const;

    std::string Scheme, Host, Port, Path;  // Port is empty unless the text has one
};

}
