#pragma once
#include <cstdint>

namespace zantalia {

// The generator that gives all clients of a room the same numbers from the same seed.
class RandomSeed {
public:
    explicit RandomSeed(std::uint32_t seed = 1) : m_seed(seed) {}
    void setSeed(std::uint32_t seed) { m_seed = seed; }
    // From 0 up to 1, excluded.
    double getRandom() {
        m_seed = std::uint32_t(std::uint64_t(m_seed) * 16807 % 2147483647);
        return m_seed / 2147483647.0;
    }
    // From 0 up to n, excluded.
    int nextIntRange(int n) { return int(getRandom() * n); }

private:
    std::uint32_t m_seed;
};

}  // namespace zantalia
