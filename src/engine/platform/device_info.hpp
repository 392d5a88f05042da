#pragma once
#include <functional>
#include <string>
#include <vector>

namespace engine {

// What the game may know about the machine it runs on, and what it may ask of it.
class DeviceInfo {
public:
    DeviceInfo();

    std::string GameVersion = "1.0.0";
    std::string Id;        // always the same here, and another one on every other machine and for every other user
    std::string Language;  // "de"
    std::string System;    // "Linux 6.1.0"
    std::string Type = "Desktop";
    std::string Model;  // as its maker calls it
    bool IsMobile() const { return Type == "Handheld"; }

    int TargetFrameRate = -1;  // the most pictures a second, or -1 for as many as it can; the rules keep their pace
    bool MaySleep = true;      // its screen, when nobody touches it
    bool SlowsDownWhenIdle = true;  // to 30 pictures a second, while neither player nor camera moves

    // Shows a web page outside the game. What is no web address is logged only. A desktop has no app store, so
    // "market://details?id=X" becomes StoreUrl followed by X.
    void Open(const std::string& address) const;
    std::string StoreUrl;
    std::function<void(const std::string& address)> Browser;

    // Starts a program with its arguments, never through a shell. It outlives the game.
    std::function<void(const std::vector<std::string>& command)> StartProgram;
    std::function<void(const std::string& text)> CopyToClipboard = [](const std::string&) {};
    void DisconnectFromDesktop();  // from now on Browser and StartProgram only log what they would do

    // Whether there is any way to that address. It asks nobody.
    std::function<bool(const std::string& address)> HasNetworkTo;
};

}
