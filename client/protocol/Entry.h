#pragma once
#include <compare>
#include <cstdint>
#include <limits>

namespace zantalia {

// One entry of a table that client and server share, known by its number. Works in `switch`, as a key of maps, and as
// none: what looking up an unknown number gives.
template <class Self>
class Entry {
public:
    enum class Number : std::int32_t {};

    constexpr Entry() = default;
    constexpr explicit Entry(int value) : value_(value) {}

    constexpr int getValue() const { return value_; }
    constexpr explicit operator bool() const { return value_ != kNone; }
    constexpr operator Number() const { return Number(value_); }
    constexpr auto operator<=>(const Entry&) const = default;

private:
    static constexpr std::int32_t kNone = std::numeric_limits<std::int32_t>::min();
    std::int32_t value_ = kNone;
};

}  // namespace zantalia
