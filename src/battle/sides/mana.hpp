#pragma once
#include <deque>

#include "foundation/observable.hpp"
#include "timers.hpp"

namespace SFL::Clashes {

// One mana crystal. It is unlocked when its unlock progress reaches 1, and filled when its regeneration progress does.
class ManaGearModel {
public:
    enum class ManaCrystalState { UNDEF, LOCKED, EMPTY, FILLED, FILLING };
    using enum ManaCrystalState;

    ManaGearModel(float unlockProgress, float regenerationProgress);

    ManaCrystalState State() const { return _state; }
    ManaCrystalState LastState() const { return _lastState; }  // the state before the latest change of a progress
    bool CanRegenerate() const { return _state == EMPTY || _state == FILLING; }
    const Observable<float>& UnlockProgress() const { return _unlockProgress; }
    const Observable<float>& RegenerationProgress() const { return _regenerationProgress; }
    const Observable<bool>& CanUse() const { return _canUse; }  // filled, and part of the price that is highlighted
    // True while the crystal is not filled, but needed for the price that is highlighted.
    const Observable<bool>& CannotUse() const { return _cannotUse; }

    // If a change does not fit the state of the crystal, it is logged and ignored.
    void SetUnlockProgress(float progress) { change(_unlockProgress, progress); }
    void SetRegenerationProgress(float progress);
    void DepleteMana();
    void SetCanUse(bool canUse);
    void SetCannotUse(bool cannotUse);
    void Dehighlight();

    engine::Event<ManaCrystalState> StateChanged;

private:
    void change(Observable<float>& progress, float value);
    void evaluate();

    ManaCrystalState _state = UNDEF;
    ManaCrystalState _lastState = UNDEF;
    Observable<float> _unlockProgress;
    Observable<float> _regenerationProgress;
    Observable<bool> _canUse;
    Observable<bool> _cannotUse;
};

// The mana of one side: a row of crystals. They are unlocked and refilled from the lowest on, and payments take the
// highest first.
class ManaPoolViewModel {
public:
    struct Settings {
        int StartMana;
        int UnlockedManaOnStart;
    };

    ManaPoolViewModel(int maxMana, Settings settings, Countdown& unlockTimer, Countdown& regenerationTimer);
    ManaPoolViewModel(const ManaPoolViewModel&) = delete;

    std::deque<ManaGearModel>& ManaCrystals() { return _crystals; }
    const std::deque<ManaGearModel>& ManaCrystals() const { return _crystals; }
    int MaxMana() const { return int(_crystals.size()); }
    int GetCurrentMana() const { return _available; }
    int GetCurrentUnlockedMana() const { return _unlocked; }
    bool CanUnlock() const { return _unlocked < MaxMana(); }
    bool CanRegenerate() const { return _available < _unlocked; }
    float ManaUnlockProgress() const { return _unlockTimer.GetProgress(); }
    float ManaRegenerationProgress() const { return _regenerationTimer.GetProgress(); }
    float SecondsTillNextManaUnlocked() const { return _unlockTimer.GetTime(); }
    float SecondsTillNextManaRegenerated() const { return _regenerationTimer.GetTime(); }
    ManaGearModel* GetCurrentlyUnlockingManaCrystal();
    ManaGearModel* GetCurrentlyRegeneratingManaCrystal();

    bool DepleteManaCrystals(int number);  // returns false and takes nothing if there is too little mana
    void AddOneMana();                     // fills one crystal more, if an unlocked one is not full
    void UnlockMana();
    void DrainMana(int number);
    void DrainCrystals(int number);

    void HighlightManaCrystals(int price);
    void DehighllightManaCrystals();

    engine::Event<int> AvailableChanged;
    engine::Event<int> UnlocksChanged;

private:
    void recount();
    void announceAvailable();
    void moveRefillToLowestCrystal();
    void destroyOneCrystal();

    std::deque<ManaGearModel> _crystals;
    int _available;
    int _unlocked;
    Countdown& _unlockTimer;
    Countdown& _regenerationTimer;
    engine::Subscription _unlocking;
    engine::Subscription _regenerating;
};

}
