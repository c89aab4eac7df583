/*
 * Builds fixed-point values; the factories end in fromFixed, which sets the scale and narrows the
 * raw value.
 */
#include "client/protocol/Fixp.h"

#include "client/core/text/HelperNumber.h"

namespace zantalia {

Fixp Fixp::fromFixed(double fixed, std::int32_t scaleFactor) {
    Fixp value;
    value.factorNumberScale_ = scaleFactor;
    value.fixed_ = HelperNumber::toInt32(fixed);
    return value;
}

// Halves round upwards: at scale 10, 0.25 gives 3 and -0.25 gives -2.
Fixp Fixp::fromNumber(double number, std::int32_t scaleFactor) {
    return fromFixed(std::floor(number * scaleFactor + 0.5), scaleFactor);
}

Fixp Fixp::fromInt(std::int32_t value, std::int32_t scaleFactor) {
    return fromFixed(double(value) * scaleFactor, scaleFactor);
}

std::int32_t Fixp::integer() const { return HelperNumber::toInteger(number()); }

// Dividing by zero yields 0.
Fixp Fixp::divide(Fixp other) const {
    return other.fixed_ == 0 ? result(0) : result(double(fixed_) / other.fixed_ * factorNumberScale_);
}

}  // namespace zantalia
