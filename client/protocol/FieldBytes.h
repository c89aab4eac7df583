#pragma once
#include <array>
#include <string>

#include "client/protocol/BigEndian.h"
#include "client/protocol/MessageField.h"

// A field as it travels: a word with the type above and the tag in the lower ten bits, then the value.
namespace zantalia {

constexpr int kLargestTag = 1023;

inline int wireTag(Tag tag) { return tag.getValue() < 0 ? 0 : tag.getValue() & kLargestTag; }
inline int tagAt(const char* field) { return getBigEndian<std::uint16_t>(field) & kLargestTag; }
inline Types typeAt(const char* field) { return Types::makeType(getBigEndian<std::int16_t>(field) >> 10); }

// 0 for what is no list of elements of one size.
constexpr std::size_t elementSize(Types type) {
    switch (type) {
        case Types::BYTE_ARRAY:
        case Types::BOOLEAN_ARRAY:
            return 1;
        case Types::SHORT_ARRAY:
            return 2;
        case Types::INTEGER_ARRAY:
            return 4;
        default:
            return 0;
    }
}

// Sizes of values by type code. A table and a few conditions are faster than a switch here: its jump is hard to guess.
constexpr std::uint8_t kList = 254, kText = 255;
constexpr std::array<std::uint8_t, 64> kValueSizes = {0, 1, 2, 4, 1, 0, kText, kList, kList, kList, kList, 8, kList, 8};
inline std::uint8_t valueSizeAt(const char* field) { return kValueSizes[std::uint8_t(*field) >> 2]; }

// The size of a list that is known to be whole.
std::size_t listSize(Types type, const char* list);
inline const char* fieldEnd(const char* field) {
    const std::uint8_t size = valueSizeAt(field);
    if (size <= 8) return field + 2 + size;
    if (size == kText) return field + 4 + getBigEndian<std::uint16_t>(field + 2);
    return field + 2 + listSize(typeAt(field), field + 2);
}

// The value's bytes. Values of another kind are converted as far as they can be.
std::string bytesOf(Types type, const FieldValue& value);
FieldValue valueAt(const char* field);

}  // namespace zantalia
