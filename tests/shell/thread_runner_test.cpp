/*
 * Tests that work runs on another thread while its outcome, done or failed, is reported on the
 * main thread as the world steps, and that nothing is reported once the runner is destroyed.
 */
#include "shell/thread_runner.hpp"

#include <gmock/gmock.h>

#include <future>
#include <thread>

#include "engine/design/register.hpp"
#include "journal.hpp"

namespace {

class Threads : public testing::Test {
protected:
    Threads() {
        design.Register<ThreadRunner>();
        runner = &world.Root().AddChild("Runner").Add<ThreadRunner>();
    }

    LogCapture log;
    engine::Design design;
    engine::World world{design, [](engine::Container&) {}};
    ThreadRunner* runner;
};

TEST_F(Threads, WorkElsewhereAndReportOnTheMainThread) {
    std::thread::id worker, reporter;
    std::string outcomes;
    runner->Run([&] { worker = std::this_thread::get_id(); }, [&] { reporter = std::this_thread::get_id(); });
    runner->Run([] { throw std::runtime_error("torn"); }, [&] { outcomes += "complete"; },
                [&] { outcomes += "failed"; });
    while (reporter == std::thread::id() || outcomes.empty()) world.Step(0);
    EXPECT_EQ(reporter, std::this_thread::get_id());
    EXPECT_NE(worker, reporter);
    EXPECT_EQ(outcomes, "failed");
    EXPECT_THAT(log.Text(), testing::HasSubstr("torn"));
}

TEST_F(Threads, FinishTheirWorkButReportNothingWhenTheRunnerIsGone) {
    std::promise<void> mayEnd;
    const auto hasEnded = std::make_shared<std::promise<void>>();
    // The lambda shares ownership of hasEnded, so the promise lives until both threads have let go
    // of it.
    const auto work = [permission = mayEnd.get_future().share(), hasEnded] {
        permission.wait();
        hasEnded->set_value();
    };
    runner->Run(work, [] { ADD_FAILURE(); });
    world.Step(0);
    // The work still waits for mayEnd here, so DestroyNow must not wait for the work, or the test
    // would hang.
    runner->Owner().DestroyNow();
    mayEnd.set_value();
    hasEnded->get_future().wait();
    world.Step(0);
}

}
