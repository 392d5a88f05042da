#include "random.hpp"

#include <random>

namespace engine {

static std::uint64_t freshSeed() {
    std::random_device system;
    return std::uint64_t(system()) << 32 | system();
}

RandomGenerator::RandomGenerator() : RandomGenerator(freshSeed()) {}

}
