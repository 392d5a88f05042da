#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"

// Runs work on a thread of its own, and reports its end on the main thread. The work must not use objects of the game.
// If this component is destroyed, the work continues to its end, but nothing is reported.
class ThreadRunner : public engine::Component {
public:
    // If the work throws, the error is logged on the main thread, and onFailure is called instead of onComplete.
    void Run(std::function<void()> action, engine::Callback<> onComplete, engine::Callback<> onFailure = {});

private:
    struct Job;
    void OnFrame(float seconds) override;

    std::vector<std::shared_ptr<Job>> _jobs;
    DESCRIBE(ThreadRunner, ())
};
