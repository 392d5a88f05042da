#pragma once

// In what the editions of the game differ.
struct ApplicationSettings {
    bool UseAds = true;          // without them, what a film would pay for costs diamonds
    bool CheatsEnabled = false;  // cheat keys and buttons, short timers, the staging server; only in development builds
};
