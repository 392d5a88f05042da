#include "parallel.hpp"

#include <atomic>
#include <exception>
#include <thread>
#include <vector>

namespace engine {

void InParallel(std::size_t count, const std::function<void(std::size_t)>& work) {
    std::atomic<std::size_t> next{0};
    std::atomic<bool> hasFailed{false};
    std::exception_ptr error;
    const auto workOn = [&] {
        for (std::size_t i = next++; i < count && !hasFailed; i = next++) {
            try {
                work(i);
            } catch (...) {
                if (!hasFailed.exchange(true)) error = std::current_exception();
            }
        }
    };
    {
        std::vector<std::jthread> helpers;
        for (unsigned i = 1; i < std::min<std::size_t>(count, std::thread::hardware_concurrency()); ++i)
            helpers.emplace_back(workOn);
        workOn();
    }
    if (error) std::rethrow_exception(error);
}

}
