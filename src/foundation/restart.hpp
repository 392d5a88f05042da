#pragma once

// Throws the running game away and starts it anew.
class IRestartService {
public:
    virtual ~IRestartService() = default;
    virtual void RestartApp() = 0;
};
