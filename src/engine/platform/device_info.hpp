#pragma once
#include <functional>
#include <string>
#include <vector>

namespace engine {

// What the game may know about the machine on which it runs, and may ask the machine to do.
class DeviceInfo {
public:
    DeviceInfo();

    std::string GameVersion = "1.0.0";
    std::string Id;             // the same at every start; different on other machines and for other users
    bool HasLastingId = false;  // whether the machine has more than a name, which may change
    std::string Language;       // two letters, like "de"
    std::string System;         // name and version, like "Linux 6.1.0"
    std::string Type = "Desktop";
    std::string Model;  // the name of the machine's model
    bool IsMobile() const { return Type == "Handheld"; }

    // Pictures a second at most, or -1 for as many as possible; the speed of the game stays the same.
    int TargetFrameRate = -1;
    bool MaySleep = true;           // whether the screen may switch off when nobody touches it
    bool SlowsDownWhenIdle = true;  // to 30 pictures a second, while neither player nor camera moves

    // Shows a web page outside the game. If the text is no web address, this is only logged. A desktop has no app
    // store, so "market://details?id=X" becomes StoreUrl followed by X.
    void Open(const std::string& address) const;
    std::string StoreUrl;
    std::function<void(const std::string& address)> Browser;

    // Starts a program with its arguments, never through a shell. It outlives the game.
    std::function<void(const std::vector<std::string>& command)> StartProgram;
    void DisconnectFromDesktop();  // from now on Browser and StartProgram only log what they would do

    // Whether the device has a network that may lead to the address. Nothing is sent.
    std::function<bool(const std::string& address)> HasNetworkTo;
};

}
