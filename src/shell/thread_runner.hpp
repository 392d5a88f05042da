#pragma once
#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"

// Runs work on a thread of its own, and reports its end on the main thread. The work must not touch what the game
// uses; it runs to its end also when this component is gone, and then nothing is reported.
class ThreadRunner : public engine::Component {
public:
    // An error of the work is logged on the main thread, and onFailure is called instead of onComplete.
    void Run(std::function<void()> action, engine::Callback<> onComplete, engine::Callback<> onFailure = {});

private:
    struct Job;
    void OnFrame(float seconds) override;

    std::vector<std::shared_ptr<Job>> _jobs;
    DESCRIBE(ThreadRunner, ())
};
