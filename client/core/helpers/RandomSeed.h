#pragma once
#include <cstdint>

namespace zantalia {

// The generator that gives all clients of a room the same numbers from the same seed.
class RandomSeed {
public:
    explicit RandomSeed(std::uint32_t seed = 1) : seed_(seed) {}
    void setSeed(std::uint32_t seed) { seed_ = seed; }
    // From 0 up to 1, excluded.
    double getRandom() {
        seed_ = std::uint32_t(std::uint64_t(seed_) * 16807 % 2147483647);
        return seed_ / 2147483647.0;
    }
    // From 0 up to n, excluded.
    int nextIntRange(int n) { return int(getRandom() * n); }

private:
    std::uint32_t seed_;
};

}  // namespace zantalia
