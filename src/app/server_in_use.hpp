#pragma once
#include <optional>

#include "foundation/quillop_config.hpp"
#include "server/local_server.hpp"

struct Options;

// The server that the game plays against: one of its own, unless the command line or the deployment names another one.
// It outlives the world, because it receives the world's last save.
class ServerInUse {
public:
    explicit ServerInUse(const Options& options);

    const QuillopConfig& Settings() const { return _settings; }
    void MoveClock(double seconds);  // moves another server's clock only if that runs on this machine and allows it
    // The new PIN of that account. Empty if the server is not the game's own, or has no such account.
    std::string RenewPin(const std::string& userId);
    // Makes the account an administrator, if the server is the game's own and cheats are on.
    void Appoint(const std::string& userId);

private:
    QuillopConfig _settings;
    std::optional<server::LocalServer> _own;
    bool _makesAdministrators = false;  // with cheats on, the player is an administrator of the game's own server
};
