#pragma once

// Ends the running game and starts it again.
class IRestartService {
public:
    virtual ~IRestartService() = default;
    virtual void RestartApp() = 0;
};
