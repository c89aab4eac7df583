/*
 * Holds the operations of the 64-bit number that need range checks or library calls. Sums and bit
 * fields are worked out on unsigned values and then turned back, and setting and extracting bits
 * share one mask function, which throws for a field that crosses from the lower into the upper
 * half.
 */
#include "client/protocol/Long.h"

#include <charconv>
#include <stdexcept>

namespace zantalia {

namespace {

// Where a field of bits lies inside its half, after the tests that both directions share.
std::uint64_t longFieldMask(int shift, int numbits) {
    if (numbits > 32) throw std::logic_error("invalid numbits");
    if (shift < 32 && shift + numbits > 32) {
        throw std::logic_error("We don't allow crossing the upper/lower boundary.  Need to rewrite this method.");
    }
    if (shift < 0 || shift > 63 || numbits < 1) throw std::logic_error("invalid bit field");
    // The one is 64 bits wide, so a field of 32 bits works too. Shift 4 with 3 bits gives 7 << 4,
    // that is 0x70.
    return ((std::uint64_t(1) << numbits) - 1) << shift;
}

std::string longHexadecimal(std::int64_t value) {
    char text[20];
    return std::string(text, std::to_chars(text, text + sizeof(text), value, 16).ptr);
}

}  // namespace

Long Long::fromNumber(double number) {
    constexpr double kTwoTo63 = 9223372036854775808.0;
    // Written as a negated test so that NaN, which fails every comparison, gives 0 as well;
    // casting it or a number out of range would be undefined.
    if (!(number > -kTwoTo63 && number < kTwoTo63)) return Long();
    return from64(std::int64_t(number));
}

Long Long::addInt(Long value, std::int32_t summand) {
    // Widening the summand with its sign first makes -1 all ones, so the unsigned sum counts down
    // by one; a signed overflow would be undefined.
    return from64(std::int64_t(std::uint64_t(value.value_) + std::uint64_t(std::int64_t(summand))));
}

int Long::indexOf(std::span<const Long> list, Long value) {
    auto found = std::find(list.begin(), list.end(), value);
    return found == list.end() ? -1 : int(found - list.begin());
}

Long Long::setBit(Long value, int bitIndex, bool state) {
    const std::uint64_t bit = longFieldMask(bitIndex, 1);
    const std::uint64_t others = std::uint64_t(value.value_) & ~bit;
    return from64(std::int64_t(state ? others | bit : others));
}

Long Long::setBits(Long value, int shift, int numbits, std::uint32_t bits) {
    const std::uint64_t mask = longFieldMask(shift, numbits);
    // Cuts off what does not fit: 0xFF put into a field of 4 bits leaves 0xF and spares the
    // neighbours.
    return from64(std::int64_t((std::uint64_t(value.value_) & ~mask) | (std::uint64_t(bits) << shift & mask)));
}

std::uint32_t Long::extractBits(int shift, int numbits) const {
    return std::uint32_t((std::uint64_t(value_) & longFieldMask(shift, numbits)) >> shift);
}

int Long::sortCompare(Long valueA, Long valueB) { return valueA < valueB ? -1 : valueA > valueB; }

std::optional<std::int64_t> Long::toDate(std::optional<Long> value, bool fAssumeNullIfZero) {
    if (!value || (fAssumeNullIfZero && *value == Long())) return std::nullopt;
    return value->to64();
}

std::string Long::toString() const {
    return "[Long Upper: " + longHexadecimal(getUpper()) + " Lower: " + longHexadecimal(getLower()) + "]";
}

}  // namespace zantalia
