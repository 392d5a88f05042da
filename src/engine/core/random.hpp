#pragma once
#include <cstdint>
#include <iterator>

namespace engine {

// Random numbers for rules. One seed gives the same numbers on every machine, and neighbouring seeds give unrelated
// ones (SplitMix64).
class RandomGenerator {
public:
    RandomGenerator();  // with a seed from the system, so that nobody can foresee the numbers
    explicit RandomGenerator(std::uint64_t seed) : _state(seed) {}

    std::uint64_t NextBits() {
        std::uint64_t bits = _state += 0x9E3779B97F4A7C15;
        bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9;
        bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EB;
        return bits ^ (bits >> 31);
    }
    float Next() { return (NextBits() >> 40) / 16777216.f; }  // 0 to 1, without 1
    float Between(float min, float max) { return min + (max - min) * Next(); }
    int Below(int count) { return int((NextBits() >> 32) * std::uint64_t(count) >> 32); }  // 0 to count - 1

    // The list must not be empty.
    decltype(auto) Pick(auto& list) { return *std::next(std::begin(list), Below(int(std::size(list)))); }

private:
    std::uint64_t _state;
};

}
