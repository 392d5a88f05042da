#pragma once
#include <string>

#include "engine/core/event.hpp"

namespace engine {

struct SharedText {
    std::string ChooserTitle, Subject, Text;
};

// Hands a text to another program, which the player chooses.
class Sharing {
public:
    virtual ~Sharing() = default;

    virtual void Share(const SharedText& text, Callback<> whenClosed) = 0;  // covers the game; one at a time
    virtual void Dismiss() = 0;
};

}
