#pragma once
#include <cstddef>
#include <functional>

namespace engine {

// Calls work(0) to work(count - 1) on all cores and returns when all is done. The first error is thrown here.
void InParallel(std::size_t count, const std::function<void(std::size_t)>& work);

}
