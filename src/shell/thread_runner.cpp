/*
 * Gives each job a detached thread and asks its future once per frame whether it has ended, so the
 * callbacks run where OnFrame is called.
 */
#include "thread_runner.hpp"

#include <future>
#include <thread>

#include "engine/core/log.hpp"

struct ThreadRunner::Job {
    std::future<void> Work;
    engine::Callback<> OnComplete, OnFailure;
};

void ThreadRunner::Run(std::function<void()> action, engine::Callback<> onComplete, engine::Callback<> onFailure) {
    std::packaged_task<void()> task([action = std::move(action)] {
        if (action) action();
    });
    // A packaged_task stores an exception in the future, and unlike that of std::async, this
    // future does not block when destroyed.
    const auto job = std::make_shared<Job>(task.get_future(), onComplete, onFailure);
    std::thread(std::move(task)).detach();
    _jobs.push_back(job);
}

// Works on a copy, as a callback may start another job or destroy this component.
void ThreadRunner::OnFrame(float) {
    for (const std::shared_ptr<Job>& job : std::vector(_jobs)) {
        if (IsDestroyed() || job->Work.wait_for(std::chrono::seconds(0)) != std::future_status::ready) continue;
        // Removed before its callback runs, so that it cannot be reported twice.
        std::erase(_jobs, job);
        if (engine::Guard(typeid(*this), [&] { job->Work.get(); })) job->OnComplete();
        else job->OnFailure();
    }
}
