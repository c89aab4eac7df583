#include "client/protocol/Fields.h"

#include <cmath>
#include <limits>
#include <stdexcept>

namespace zantalia {

namespace {

[[noreturn]] void refuse(Tag tag, const char* why) {
    throw std::invalid_argument("The field " + tag.toDebugString() + " " + why);
}

template <class Kind>
void readInto(Kind& value, const MessageBody& body, Tag tag) {
    FieldValue held = body.getValue(tag);
    if (std::holds_alternative<std::monostate>(held)) return;
    auto* found = std::get_if<Kind>(&held);
    if (!found) refuse(tag, "is of another kind");
    value = std::move(*found);
}

template <class Number>
void readNumber(Number& value, const FieldReader& field, Tag tag) {
    std::int64_t number = value;
    field(tag, number);
    if (number < std::numeric_limits<Number>::min() || number > std::numeric_limits<Number>::max()) {
        refuse(tag, "is too large");
    }
    value = Number(number);
}

}  // namespace

bool FieldReader::fHas(Tag tag) const {
    return !std::holds_alternative<std::monostate>(body_.getValue(tag)) || body_.getChildByTag(tag);
}

void FieldReader::operator()(Tag tag, bool& value) const {
    readInto(value, body_, tag);
}
void FieldReader::operator()(Tag tag, std::string& value) const {
    readInto(value, body_, tag);
}
void FieldReader::operator()(Tag tag, std::vector<std::int32_t>& values) const {
    readInto(values, body_, tag);
}

void FieldReader::operator()(Tag tag, std::int64_t& value) const {
    const FieldValue held = body_.getValue(tag);
    if (auto* number = std::get_if<std::int32_t>(&held)) {
        value = *number;
    } else {
        Long whole = Long::from64(value);
        readInto(whole, body_, tag);
        value = whole.to64();
    }
}
void FieldReader::operator()(Tag tag, Long& value) const {
    std::int64_t number = value.to64();
    (*this)(tag, number);
    value = Long::from64(number);
}
void FieldReader::operator()(Tag tag, std::int32_t& value) const {
    readNumber(value, *this, tag);
}
// Colours and sets of bits: they travel as they are.
void FieldReader::operator()(Tag tag, std::uint32_t& value) const {
    std::int32_t bits = std::int32_t(value);
    readNumber(bits, *this, tag);
    value = std::uint32_t(bits);
}
void FieldReader::operator()(Tag tag, Kserror& value) const {
    std::int32_t code = 0;  // a reply without a status is a success
    readNumber(code, *this, tag);
    value = Kserror::fromCode(code);
}

void FieldReader::operator()(Tag tag, double& value) const {
    const FieldValue held = body_.getValue(tag);
    if (auto* number = std::get_if<std::int32_t>(&held)) {
        value = *number;
    } else {
        Fixp fixed = Fixp::fromNumber(value);
        readInto(fixed, body_, tag);
        if (!std::holds_alternative<std::monostate>(held)) value = fixed.number();
    }
}

void FieldWriter::operator()(Tag tag, double value) const {
    if (!(std::abs(value) * Fixp::kScale < std::numeric_limits<std::int32_t>::max())) refuse(tag, "is too large");
    body_.addFixedPoint(tag, Fixp::fromNumber(value));
}
void FieldWriter::operator()(Tag tag, const std::vector<std::int32_t>& values) const {
    body_.addField(tag, Types::INTEGER_ARRAY, values);
}

}  // namespace zantalia
