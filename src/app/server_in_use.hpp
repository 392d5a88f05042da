#pragma once
#include <optional>

#include "foundation/quillop_config.hpp"
#include "server/local_server.hpp"

struct Options;

// What the game plays against: a server of its own, unless the command line or the deployment names another one. It
// outlives the world, whose last save it must take.
class ServerInUse {
public:
    explicit ServerInUse(const Options& options);

    const QuillopConfig& Settings() const { return _settings; }
    void MoveClock(double seconds);                   // of another server only if it is on this machine and allows it
    std::string RenewPin(const std::string& userId);  // empty unless it is the own server, and has that account
    void Appoint(const std::string& userId);          // as an administrator, if it is the own server and cheats are on

private:
    QuillopConfig _settings;
    std::optional<server::LocalServer> _own;
    bool _appoints = false;  // the player of a game with cheats has all rights on its own server
};
