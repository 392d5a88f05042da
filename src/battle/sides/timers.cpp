/*
 * Counts intervals down by the seconds passed to Tick and tells listeners about each new time
 * left. Changes of the time left go through setTimeLeft or refill, which both raise TimerUpdated,
 * so a listener can mirror the progress without polling.
 */
#include "timers.hpp"

#include <limits>

#include "engine/core/random.hpp"
#include "foundation/config/clash_ai_sections.hpp"
#include "foundation/config/section.hpp"

namespace SFL::Clashes {

void Countdown::Restart() {
    refill();
    _isRunning = true;
}

void Countdown::Stop() {
    refill();
    _isRunning = false;
}

void Countdown::Tick(float seconds) {
    if (!_isRunning) return;
    setTimeLeft(_currentTime - seconds);
    // Read again after the update, since a listener may have refilled the timer, as the mana pool
    // does when its last crystal fills.
    if (_currentTime > 0) return;
    if (IsRestarting) refill();  // the next interval starts in full, even if this tick was longer than the time left
    else _isRunning = false;
    TimerFinished();
}

void Countdown::PushSeconds(int seconds) {
    // Stops at 0 without raising TimerFinished; the next Tick does that.
    if (_isRunning) setTimeLeft(std::max(_currentTime - float(seconds), 0.f));
}

void Countdown::setTimeLeft(float seconds) {
    _currentTime = seconds;
    _currentPercent = 1 - _currentTime / _maxTime;
    TimerUpdated({_currentTime, _currentPercent});
}

void Countdown::refill() {
    _currentTime = _maxTime;
    _currentPercent = 0;
    TimerUpdated({_maxTime, 0});
}

GameTimer::GameTimer(const ConfigService& config) : Countdown(config.ClashGameTime()) { IsRestarting = false; }

constexpr float firstAIInterval = 0.3f;

AITimer::AITimer(const ConfigService& config, engine::RandomGenerator& random) : Countdown(firstAIInterval) {
    const float turn = config.ClashAITurnTime();
    const float inaccuracy = Section<ClashAIConfigs>(config).TurnTimerInaccuracy;
    // With a turn of 10, an inaccuracy of 0.4 and a draw of 0.75, the interval is 11.
    TimerFinished.Add([=, this, &random] { SetTime(turn + (random.Next() - 0.5f) * turn * inaccuracy); });
}

float IntervalOfRate(float ratePerTurn, const ConfigService& config) {
    // A rate of 4 in a turn of 20 seconds gives 5. Without a positive rate, the interval is too
    // long to ever expire in practice.
    return ratePerTurn > 0 ? 1 / ratePerTurn * config.ClashTurnTime() : std::numeric_limits<float>::max();
}

}
