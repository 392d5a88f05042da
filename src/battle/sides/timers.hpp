#pragma once
// The clocks of a fight. They count the seconds of its steps, never the time of day.
#include "engine/core/event.hpp"

class ConfigService;

namespace engine {
class RandomGenerator;
}

namespace SFL::Clashes {

struct TimerUpdateEventArgs {
    float RemainingTime;       // 0 or less at an expiry
    float PercentileFinished;  // the share of the interval that has passed; 1 or more at an expiry
};

// Counts an interval down, once or again and again. At an expiry it raises the update with the expired values, then the
// update of the new interval, then the finish; a listener that stops or restarts it in the first suppresses the rest.
class Countdown {
public:
    explicit Countdown(float interval) : _maxTime(interval) {}
    Countdown(const Countdown&) = delete;

    void Restart();
    void Stop();  // with the full interval left
    void Resume() { _isRunning = true; }
    void Pause() { _isRunning = false; }
    void Tick(float seconds);
    void SetTime(float interval) { _maxTime = interval; }  // the running interval keeps its time left
    void PushSeconds(int seconds);                         // only while it runs; it finishes at the next tick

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

// The clock of the whole fight. Its end decides nothing.
class GameTimer : public Countdown {
public:
    explicit GameTimer(const ConfigService& config);
    void Reduce(float seconds) { PushSeconds(int(seconds)); }
};

// Wakes the AI at uneven intervals. A length is drawn after the restart, so it applies one interval late.
class AITimer : public Countdown {
public:
    AITimer(const ConfigService& config, engine::RandomGenerator& random);
};

// The seconds between two things that happen this often in a turn.
float IntervalOfRate(float ratePerTurn, const ConfigService& config);

}
