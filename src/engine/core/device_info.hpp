#pragma once
#include <functional>
#include <string>

namespace engine {

// What the game may know about the machine it runs on, and what it may ask of it.
class DeviceInfo {
public:
    DeviceInfo();

    std::string GameVersion = "1.0.0";
    std::string Id;        // always the same here, and another one on every other machine and for every other user
    std::string Language;  // "de"
    std::string System;    // "Linux 6.1.0"

    int TargetFrameRate = -1;  // the most pictures a second, or -1 for as many as it can; the rules keep their pace
    bool MaySleep = true;      // its screen, when nobody touches it
    bool SlowsDownWhenIdle = true;  // to 30 pictures a second, while neither player nor camera moves

    // Shows a web page outside the game. What is no web address is logged only; a desktop has no app store.
    void Open(const std::string& address) const;
    std::function<void(const std::string& address)> Browser;

    // Whether there is any way to that address. It asks nobody.
    std::function<bool(const std::string& address)> HasNetworkTo;
};

}
