/*
 * Keeps a number as a 32-bit raw value together with its scale. Arithmetic between two values
 * works on doubles and comes back through result(), while arithmetic with a plain number goes
 * through number() and fromNumber().
 */
#pragma once
#include <cstdint>

namespace zantalia {

// A fixed-point number: `fixed` / `scaleFactor`. Operations between two of them take the raw values as they are and
// keep this one's scale.
class Fixp {
public:
    static constexpr std::int32_t kScale = 1000;

    constexpr Fixp() = default;
    // Takes a double so that sums and products are formed without 32-bit overflow before they are
    // narrowed.
    static Fixp fromFixed(double fixed, std::int32_t scaleFactor);
    static Fixp fromNumber(double number, std::int32_t scaleFactor = kScale);
    static Fixp fromInt(std::int32_t value, std::int32_t scaleFactor = kScale);
    // Compares raw values; the chosen one is returned with its own scale.
    static Fixp min(Fixp fixpA, Fixp fixpB) { return fixpA.fixed_ < fixpB.fixed_ ? fixpA : fixpB; }
    static Fixp max(Fixp fixpA, Fixp fixpB) { return fixpA.fixed_ > fixpB.fixed_ ? fixpA : fixpB; }

    std::int32_t fixed() const { return fixed_; }
    std::int32_t scaleFactor() const { return factorNumberScale_; }
    double number() const { return double(fixed_) / factorNumberScale_; }
    std::int32_t integer() const;

    Fixp add(Fixp other) const { return result(double(fixed_) + other.fixed_); }
    Fixp subtract(Fixp other) const { return result(double(fixed_) - other.fixed_); }
    // Both raw values carry the scale, so one is divided out: 1500 * 2000 / 1000 = 3000, which is
    // 1.5 * 2 = 3.
    Fixp multiply(Fixp other) const { return result(double(fixed_) * other.fixed_ / factorNumberScale_); }
    Fixp divide(Fixp other) const;
    // The result has the usual scale, whatever this one has.
    Fixp addNumber(double value) const { return fromNumber(number() + value); }
    Fixp subtractNumber(double value) const { return fromNumber(number() - value); }
    Fixp mulitplyNumber(double value) const { return fromNumber(number() * value); }
    Fixp divideNumber(double value) const { return fromNumber(number() / value); }

    // The scale plays no part: raw 10 equals raw 10 at another scale.
    bool equals(Fixp other) const { return fixed_ == other.fixed_; }
    bool operator==(const Fixp& other) const { return equals(other); }

private:
    Fixp result(double fixed) const { return fromFixed(fixed, factorNumberScale_); }

    std::int32_t factorNumberScale_ = kScale;
    std::int32_t fixed_ = 0;
};

}  // namespace zantalia
