#pragma once
#include <functional>
#include <string>

namespace engine {

// The text that was copied last. A game in a window shares it with the desktop; a headless one keeps it to itself.
class Clipboard {
public:
    std::string Text() const { return ReadFromDesktop ? ReadFromDesktop() : _text; }
    void SetText(const std::string& text) {
        if (WriteToDesktop) WriteToDesktop(text);
        else _text = text;
    }

    std::function<std::string()> ReadFromDesktop;
    std::function<void(const std::string&)> WriteToDesktop;

private:
    std::string _text;
};

}
