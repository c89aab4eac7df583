#pragma once
#include <bit>
#include <cstdint>
#include <cstring>
#include <string_view>

#include "runtime/Geometry.h"

namespace runtime {

// Tells contents apart: equal for equal values in equal order, and for others but once in many billion years. It is the
// same on every device, which std::hash isn't.
class Hash {
public:
    Hash& operator<<(std::uint64_t v) {
        state_ = (state_ ^ v) * 0x9E3779B97F4A7C15u;
        state_ ^= state_ >> 32;
        return *this;
    }
    Hash& operator<<(double v) { return *this << std::bit_cast<std::uint64_t>(v + 0.0); }  // -0 is 0
    Hash& operator<<(int v) { return *this << std::uint64_t(v); }
    Hash& operator<<(std::string_view text) {
        *this << std::uint64_t(text.size());
        for (std::uint64_t part = 0; !text.empty(); part = 0) {
            const std::size_t count = std::min(text.size(), sizeof(part));
            std::memcpy(&part, text.data(), count);
            *this << part;
            text.remove_prefix(count);
        }
        return *this;
    }
    Hash& operator<<(const Matrix& m) { return *this << m.a << m.b << m.c << m.d << m.tx << m.ty; }
    Hash& operator<<(const Rect& r) { return *this << r.x << r.y << r.width << r.height; }
    std::uint64_t value() const { return state_; }

private:
    std::uint64_t state_ = 0x2545F4914F6CDD1D;
};

struct HashOfHash {
    std::size_t operator()(std::uint64_t v) const { return v; }
};

}  // namespace runtime
