#pragma once
#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>

namespace zantalia {

// A whole number of 64 bits: ids, balances, times in milliseconds, sets of bits. Sums wrap.
class Long {
public:
    constexpr Long() = default;
    constexpr Long(std::int32_t upper, std::uint32_t lower)
        : value_(std::int64_t(std::uint64_t(std::uint32_t(upper)) << 32 | lower)) {}

    static constexpr Long from64(std::int64_t value) { return Long(std::int32_t(value >> 32), std::uint32_t(value)); }
    static Long fromNumber(double number);  // 0 to below 2^63; the fraction is dropped
    static constexpr Long fromInt(std::int32_t value) { return from64(value); }
    static constexpr Long fromUint(std::uint32_t value) { return from64(value); }

    static Long addInt(Long value, std::int32_t summand);
    static int indexOf(std::span<const Long> list, Long value);  // -1 when it is not there
    static Long setBit(Long value, int bitIndex, bool state);
    // A field of 1 to 32 bits that lies inside one half.
    static Long setBits(Long value, int shift, int numbits, std::uint32_t bits);
    std::uint32_t extractBits(int shift, int numbits) const;
    static int sortCompare(Long valueA, Long valueB);
    // Milliseconds since 1970; 0 means no date unless told otherwise.
    static std::optional<std::int64_t> toDate(std::optional<Long> value, bool fAssumeNullIfZero = true);

    constexpr std::int64_t to64() const { return value_; }
    constexpr double toNumber() const { return double(value_); }
    constexpr std::uint32_t toUint() const { return getLower(); }
    constexpr std::uint32_t getLower() const { return std::uint32_t(value_); }
    constexpr std::int32_t getUpper() const { return std::int32_t(value_ >> 32); }
    constexpr Long and_(Long other) const { return from64(value_ & other.value_); }
    constexpr Long or_(Long other) const { return from64(value_ | other.value_); }
    constexpr bool equals(Long other) const { return value_ == other.value_; }
    constexpr auto operator<=>(const Long&) const = default;
    std::string toString() const;

private:
    std::int64_t value_ = 0;
};

}  // namespace zantalia

template <>
struct std::hash<zantalia::Long> {
    std::size_t operator()(zantalia::Long value) const noexcept { return std::hash<std::int64_t>()(value.to64()); }
};
