/*
 * Keeps the mana crystals of a side in step with two countdowns and with payments. A timer update
 * writes its progress into the lowest crystal that is still locked, or that is unlocked but not
 * full. The crystal derives its state from its two progress values and reports a change to the
 * pool, which counts the row again, starts or stops the timers and raises its own events. All this
 * happens inside the call that changed the progress, so listeners run before it returns.
 */
#include "mana.hpp"

#include <ranges>

namespace SFL::Clashes {

ManaGearModel::ManaGearModel(float unlockProgress, float regenerationProgress)
    : _unlockProgress(unlockProgress), _regenerationProgress(regenerationProgress) {
    // The state before this is UNDEF, so the first evaluation raises no StateChanged.
    evaluate();
}

void ManaGearModel::SetRegenerationProgress(float progress) {
    if (CanRegenerate()) change(_regenerationProgress, progress);
    else engine::LogError("Trying to regenerate a locked or full manacrystal.");
}

void ManaGearModel::DepleteMana() {
    if (_state == FILLED) change(_regenerationProgress, 0);
    else engine::LogError("Trying to deplete an empty manacrystal.");
}

void ManaGearModel::SetCanUse(bool canUse) {
    if (_state == FILLED) _canUse = canUse;
    else engine::LogError("Trying to use an empty manacrystal.");
}

void ManaGearModel::SetCannotUse(bool cannotUse) {
    if (cannotUse && _state == FILLED) engine::LogError("Trying to unuse a filled mana crystal.");
    else _cannotUse = cannotUse;
}

// Writes the fields directly, because SetCanUse refuses a crystal that is not filled, even for
// false, and a highlighted crystal may have been emptied since.
void ManaGearModel::Dehighlight() {
    _canUse = false;
    _cannotUse = false;
}

// The crystal changes its state before the observers of the progress are notified.
void ManaGearModel::change(Observable<float>& progress, float value) {
    if (progress == value) return;
    progress.Change([&](float& own) {
        own = value;
        evaluate();
    });
}

// The lock comes first: with unlock progress 0.5 and regeneration progress 1 the crystal is
// LOCKED, and it turns FILLED at once when the unlock progress reaches 1.
void ManaGearModel::evaluate() {
    _lastState = _state;
    if (_unlockProgress < 1) _state = LOCKED;
    else if (_regenerationProgress >= 1) _state = FILLED;
    else _state = _regenerationProgress > 0 ? FILLING : EMPTY;
    if (_lastState != UNDEF && _lastState != _state) StateChanged(_state);
}

// Does not restart a timer that is running already, so its interval goes on.
static void runTimerWhile(bool isNeeded, Countdown& timer) {
    if (isNeeded && !timer.IsRunning()) timer.Restart();
    else if (!isNeeded && timer.IsRunning()) timer.Stop();
}

ManaPoolViewModel::ManaPoolViewModel(int maxMana, Settings settings, Countdown& unlockTimer,
                                     Countdown& regenerationTimer)
    : _available(settings.StartMana),
      _unlocked(settings.UnlockedManaOnStart),
      _unlockTimer(unlockTimer),
      _regenerationTimer(regenerationTimer) {
    // With 10 crystals, 3 unlocked and 2 mana, crystals 0 and 1 start filled, 2 empty and the
    // others locked.
    for (int index = 0; index < maxMana; ++index) {
        const bool isUnlocked = index < _unlocked;
        const bool isFilled = isUnlocked && index < _available;
        _crystals.emplace_back(isUnlocked, isFilled).StateChanged.Add({this, &ManaPoolViewModel::recount});
    }
    // The crystal is looked up anew at each update. Once the expiring update has unlocked one, the
    // update of the refilled interval, with progress 0, goes to the next.
    _unlocking = unlockTimer.TimerUpdated.Subscribe([this](const TimerUpdateEventArgs& update) {
        if (ManaGearModel* next = GetCurrentlyUnlockingManaCrystal())
            next->SetUnlockProgress(update.PercentileFinished);
    });
    _regenerating = regenerationTimer.TimerUpdated.Subscribe([this](const TimerUpdateEventArgs& update) {
        if (ManaGearModel* next = GetCurrentlyRegeneratingManaCrystal())
            next->SetRegenerationProgress(update.PercentileFinished);
    });
}

ManaGearModel* ManaPoolViewModel::GetCurrentlyUnlockingManaCrystal() {
    const auto found = std::ranges::find(_crystals, ManaGearModel::LOCKED, &ManaGearModel::State);
    return found == _crystals.end() ? nullptr : &*found;
}

ManaGearModel* ManaPoolViewModel::GetCurrentlyRegeneratingManaCrystal() {
    const auto found = std::ranges::find_if(_crystals, &ManaGearModel::CanRegenerate);
    return found == _crystals.end() ? nullptr : &*found;
}

bool ManaPoolViewModel::DepleteManaCrystals(int number) {
    if (_available < number) return false;
    // If crystals 0 to 2 are filled and 3 stands at 0.4, a price of 2 empties 2 and 1. The refill
    // then moves from 3 to 1, which continues at 0.4.
    for (ManaGearModel& crystal : std::views::reverse(_crystals)) {
        if (number <= 0) break;
        if (crystal.State() != ManaGearModel::FILLED) continue;
        crystal.DepleteMana();
        --number;
    }
    moveRefillToLowestCrystal();
    // Each emptied crystal has announced its count already. This announces the final one after the
    // refill has moved.
    announceAvailable();
    return true;
}

void ManaPoolViewModel::moveRefillToLowestCrystal() {
    const auto filling = std::ranges::find(_crystals, ManaGearModel::FILLING, &ManaGearModel::State);
    if (filling == _crystals.end()) return;
    const float progress = filling->RegenerationProgress();
    for (ManaGearModel& crystal : _crystals)
        if (crystal.CanRegenerate()) crystal.SetRegenerationProgress(0);
    // Not null, since the crystal found above has just been set to 0 and can regenerate.
    GetCurrentlyRegeneratingManaCrystal()->SetRegenerationProgress(progress);
}

void ManaPoolViewModel::AddOneMana() {
    ManaGearModel* crystal = GetCurrentlyRegeneratingManaCrystal();
    if (!crystal) return;
    // Filling the crystal overwrites its partial progress, so it is kept here and handed to the
    // next one. If no other crystal can regenerate, it is lost.
    const float progress = crystal->RegenerationProgress();
    crystal->SetRegenerationProgress(1);
    if (ManaGearModel* next = GetCurrentlyRegeneratingManaCrystal()) next->SetRegenerationProgress(progress);
}

void ManaPoolViewModel::UnlockMana() {
    if (ManaGearModel* crystal = GetCurrentlyUnlockingManaCrystal()) crystal->SetUnlockProgress(1);
}

void ManaPoolViewModel::DrainMana(int number) {
    for (int drain = 0; drain < number; ++drain) {
        // Taking one at a time drains what there is: with 2 mana and a drain of 5 both are lost,
        // whereas a single call for 5 would take nothing. The restart also throws away the
        // progress of the current refill.
        DepleteManaCrystals(1);
        _regenerationTimer.Restart();
    }
}

void ManaPoolViewModel::DrainCrystals(int number) {
    for (int drain = 0; drain < number; ++drain) destroyOneCrystal();
}

// Locks the highest unlocked crystal again. It takes over the unlock progress of the crystal that is being unlocked,
// and keeps its own filling.
void ManaPoolViewModel::destroyOneCrystal() {
    // Must be looked up before the loop, because the crystal locked there becomes the lowest
    // locked one itself.
    ManaGearModel* unlocking = GetCurrentlyUnlockingManaCrystal();
    for (ManaGearModel& crystal : std::views::reverse(_crystals)) {
        if (crystal.State() == ManaGearModel::LOCKED) continue;
        crystal.SetUnlockProgress(unlocking ? *unlocking->UnlockProgress() : 0);
        if (unlocking) unlocking->SetUnlockProgress(0);
        return;
    }
}

void ManaPoolViewModel::HighlightManaCrystals(int price) {
    if (_available < price) {
        for (ManaGearModel& crystal : _crystals) {
            // The price counts down over the whole row, filled or not: at price 4 with only
            // crystals 0 and 1 filled, 2 and 3 are marked.
            crystal.SetCannotUse(crystal.State() != ManaGearModel::FILLED && price > 0);
            --price;
        }
        return;
    }
    // Goes from the top like DepleteManaCrystals and counts only filled crystals, so the marked
    // ones are those that a payment would take.
    for (ManaGearModel& crystal : std::views::reverse(_crystals)) {
        crystal.SetCannotUse(false);
        if (crystal.State() != ManaGearModel::FILLED) continue;
        crystal.SetCanUse(price > 0);
        --price;
    }
}

void ManaPoolViewModel::DehighllightManaCrystals() {
    for (ManaGearModel& crystal : _crystals) crystal.Dehighlight();
}

// Runs on each state change of a crystal. Both counts are stored before an event is raised, so
// listeners see values that fit together. A change between EMPTY and FILLING alters neither count
// and ends here.
void ManaPoolViewModel::recount() {
    const auto count = [&](auto state) { return int(std::ranges::count(_crystals, state, &ManaGearModel::State)); };
    const int availableBefore = std::exchange(_available, count(ManaGearModel::FILLED));
    const int unlockedBefore = std::exchange(_unlocked, MaxMana() - count(ManaGearModel::LOCKED));
    if (_available != availableBefore) announceAvailable();
    if (_unlocked == unlockedBefore) return;
    runTimerWhile(CanUnlock(), _unlockTimer);
    runTimerWhile(CanRegenerate(), _regenerationTimer);
    UnlocksChanged(_unlocked);
}

void ManaPoolViewModel::announceAvailable() {
    runTimerWhile(CanRegenerate(), _regenerationTimer);
    AvailableChanged(_available);
}

}
