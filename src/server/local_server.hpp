#pragma once
#include <memory>

#include "options.hpp"

namespace server {

// The server that the game plays against. It runs on a thread of its own, as long as this object exists.
class LocalServer {
public:
    explicit LocalServer(const Options& options);  // the server is running when this returns
    ~LocalServer();

    int Port() const;
    std::string Address() const;  // http://127.0.0.1:40123

    void MoveClock(engine::TimeSpan span);    // also for later servers with the same data
    void Appoint(const std::string& userId);  // makes the account an administrator
    // Gives the account a new PIN, for the case that its player has lost the old one, or the server the key that
    // encrypted it. Empty if there is no such account.
    std::string RenewPin(const std::string& userId);
    std::string ListAccounts();  // a line for each player: ID, last visit, level and name

private:
    class Services;
    std::unique_ptr<Services> _services;
};

}
