#pragma once
#include <memory>

#include "options.hpp"

namespace server {

// The server that the game plays against, on a thread of its own, for as long as this lives.
class LocalServer {
public:
    explicit LocalServer(const Options& options);  // it takes requests from here on
    ~LocalServer();

    int Port() const;
    std::string Address() const;  // http://127.0.0.1:40123

    void MoveClock(engine::TimeSpan span);    // for good: the next server on these data goes on from there
    void Appoint(const std::string& userId);  // as an administrator
    // For the program that owns the data, when the key is lost that sealed the old PIN. Empty without such an account.
    std::string RenewPin(const std::string& userId);

private:
    class Services;
    std::unique_ptr<Services> _services;
};

}
