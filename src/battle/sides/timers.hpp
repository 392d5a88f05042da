#pragma once
// The timers of a fight. They count the seconds that are passed to Tick, not the time of day.
#include "engine/core/event.hpp"

class ConfigService;

namespace engine {
class RandomGenerator;
}

namespace SFL::Clashes {

struct TimerUpdateEventArgs {
    float RemainingTime;       // 0 or less at an expiry
    float PercentileFinished;  // share of the interval that has passed; 1 or more at an expiry
};

// Counts an interval down, once or repeatedly. When it expires, it raises TimerUpdated with the expired values, then
// TimerUpdated with those of the new interval, then TimerFinished. If a listener stops or restarts the timer in the
// first of them, the other two are not raised.
class Countdown {
public:
    explicit Countdown(float interval) : _maxTime(interval) {}
    Countdown(const Countdown&) = delete;

    void Restart();
    void Stop();  // sets the time left to the full interval
    void Resume() { _isRunning = true; }
    void Pause() { _isRunning = false; }
    void Tick(float seconds);
    void SetTime(float interval) { _maxTime = interval; }  // from the next interval on
    void PushSeconds(int seconds);  // shortens the running interval; ignored while the timer stands still

    bool IsRunning() const { return _isRunning; }
    float GetTime() const { return _currentTime; }  // seconds left
    float GetProgress() const { return _currentPercent; }

    bool IsRestarting = true;
    engine::Event<TimerUpdateEventArgs> TimerUpdated;
    engine::Event<> TimerFinished;

private:
    void setTimeLeft(float seconds);
    void refill();

    float _maxTime;
    float _currentTime = 0;
    float _currentPercent = 0;
    bool _isRunning = false;
};

// The clock of the whole fight. When it expires, the fight goes on.
class GameTimer : public Countdown {
public:
    explicit GameTimer(const ConfigService& config);
    void Reduce(float seconds) { PushSeconds(int(seconds)); }
};

// Starts the turns of the AI at irregular intervals. A new length is drawn when the next interval has started already,
// so it holds for the one after that.
class AITimer : public Countdown {
public:
    AITimer(const ConfigService& config, engine::RandomGenerator& random);
};

// Seconds between two events that happen `ratePerTurn` times in a turn.
float IntervalOfRate(float ratePerTurn, const ConfigService& config);

}
