#pragma once
#include "engine/core/container.hpp"

// Ends the running game and starts it again.
class IRestartService {
public:
    virtual ~IRestartService() = default;
    virtual void RestartApp() = 0;
};

// Restarts the game as soon as that costs the player nothing, for instance after a fight.
class LaterRestart : public engine::Hooks {
public:
    explicit LaterRestart(IRestartService& restarts) : _restarts(restarts) {}

    void RestartApp() {
        _isWanted = true;
        Tick(0);
    }
    std::function<bool()> MustWait;

private:
    void Tick(float) override {
        if (!_isWanted || (MustWait && MustWait())) return;
        _isWanted = false;
        _restarts.RestartApp();
    }

    IRestartService& _restarts;
    bool _isWanted = false;
};
