/*
 * Turns message fields into plain values and back, for the kinds of field that need more than one
 * call on the body. On reading, heldBy fetches the raw value and drops an empty one, and the
 * callers leave their target alone in that case, so a record's own defaults survive. Whole
 * numbers, statuses and bit sets then share readNumber.
 */
#include "client/protocol/Fields.h"

#include <cmath>
#include <limits>
#include <stdexcept>
#include <utility>

namespace zantalia {

namespace {

// None for what is absent or nothing.
std::optional<FieldValue> heldBy(const MessageBody& body, Tag tag) {
    // An empty variant becomes nullopt, so callers need a single test for absence.
    FieldValue held = body.getValue(tag);
    return std::holds_alternative<std::monostate>(held) ? std::nullopt : std::optional(std::move(held));
}

// 0 for what is no number, or too large.
template <class Number>
void readNumber(Number& value, const MessageBody& body, Tag tag) {
    // Nothing is written for an absent tag, whereas a present value of another kind, such as a
    // text, ends as 0.
    const std::optional<FieldValue> held = heldBy(body, tag);
    if (!held) return;
    const auto* small = std::get_if<std::int32_t>(&*held);
    const auto* large = std::get_if<Long>(&*held);
    const std::int64_t number = small ? *small : large ? large->to64() : 0;
    // Out of range gives 0 instead of a wrapped number: 70000 read into a 16-bit field becomes 0,
    // not 4464.
    value = std::in_range<Number>(number) ? Number(number) : 0;
}

}  // namespace

// A child of that tag counts as well as a value, so an optional record is found the same way as an
// optional number.
bool FieldReader::fHas(Tag tag) const { return heldBy(body_, tag) || body_.getChildByTag(tag); }

void FieldReader::operator()(Tag tag, bool& value) const {
    if (heldBy(body_, tag)) value = body_.getBoolean(tag);
}
void FieldReader::operator()(Tag tag, std::string& value) const {
    // The test is on data(), not on emptiness, so an empty text that is present can still replace
    // the default.
    if (const std::string_view text = body_.viewString(tag); text.data()) {
        value = text;
    } else if (heldBy(body_, tag)) {
        value = body_.getString(tag);
    }
}
void FieldReader::bytes(Tag tag, std::string& value) const {
    if (heldBy(body_, tag)) value = body_.getByteArray(tag);
}
void FieldReader::operator()(Tag tag, std::vector<std::int32_t>& values) const {
    const std::optional<FieldValue> held = heldBy(body_, tag);
    if (!held) return;
    const auto* list = std::get_if<std::vector<std::int32_t>>(&*held);
    values = list ? *list : std::vector<std::int32_t>();
}

void FieldReader::operator()(Tag tag, std::int64_t& value) const { readNumber(value, body_, tag); }
void FieldReader::operator()(Tag tag, Long& value) const {
    // Starts from the current value, so an absent tag writes the same number back.
    std::int64_t number = value.to64();
    readNumber(number, body_, tag);
    value = Long::from64(number);
}
void FieldReader::operator()(Tag tag, std::int16_t& value) const { readNumber(value, body_, tag); }
void FieldReader::operator()(Tag tag, std::int32_t& value) const { readNumber(value, body_, tag); }
// Colours and sets of bits: they travel as they are.
void FieldReader::operator()(Tag tag, std::uint32_t& value) const {
    // Goes through the signed type, so a set top bit survives: -1 in the message becomes
    // 4294967295.
    std::int32_t bits = std::int32_t(value);
    readNumber(bits, body_, tag);
    value = std::uint32_t(bits);
}
void FieldReader::operator()(Tag tag, Kserror& value) const {
    std::int32_t code = 0;  // a reply without a status is a success
    readNumber(code, body_, tag);
    value = Kserror::fromCode(code);
}

void FieldReader::operator()(Tag tag, double& value) const {
    const std::optional<FieldValue> held = heldBy(body_, tag);
    if (!held) return;
    const auto* whole = std::get_if<std::int32_t>(&*held);
    const auto* fixed = std::get_if<Fixp>(&*held);
    // A whole number is taken as it is, a Fixp is divided by its own scale (1500 at 1000 gives
    // 1.5), and other kinds read as 0.
    value = whole ? *whole : fixed ? fixed->number() : 0;
}

void FieldWriter::operator()(Tag tag, double value) const {
    // Written as a negated "less than" so that NaN, which fails every comparison, throws too. With
    // the scale of 1000, 2147483 still fits and 2147484 throws.
    if (!(std::abs(value) * Fixp::kScale < std::numeric_limits<std::int32_t>::max())) {
        throw std::invalid_argument("The field " + tag.toDebugString() + " is too large");
    }
    body_.addFixedPoint(tag, Fixp::fromNumber(value));
}
void FieldWriter::operator()(Tag tag, const std::vector<std::int32_t>& values) const {
    body_.addField(tag, Types::INTEGER_ARRAY, values);
}

}  // namespace zantalia
