#pragma once

// The differences between the editions of the game.
struct ApplicationSettings {
    bool UseAds = true;          // without ads, everything that costs watching a film costs diamonds instead
    bool CheatsEnabled = false;  // cheat keys and buttons, short timers, the staging server; only in development builds
};
