#pragma once
#include <string>

#include "client/protocol/BigEndian.h"
#include "client/protocol/MessageField.h"

// A field as it travels: a word with the type above and the tag in the lower ten bits, then the value.
namespace zantalia {

constexpr int kLargestTag = 1023;

inline int wireTag(Tag tag) {
    return tag.getValue() < 0 ? 0 : tag.getValue() & kLargestTag;
}
inline int tagAt(const char* field) {
    return getBigEndian<std::uint16_t>(field) & kLargestTag;
}
inline Types typeAt(const char* field) {
    return Types::makeType(getBigEndian<std::int16_t>(field) >> 10);
}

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

// The size of a list that is known to be whole.
std::size_t listSize(Types type, const char* list);
// Where the next one begins. A switch is faster than a table of sizes: the processor guesses the way and reads ahead.
inline const char* fieldEnd(const char* field) {
    const char* value = field + 2;
    switch (const Types type = typeAt(field)) {
        case Types::BYTE:
        case Types::BOOLEAN:
            return value + 1;
        case Types::SHORT:
            return value + 2;
        case Types::INTEGER:
            return value + 4;
        case Types::LONG:
        case Types::FIXED_POINT:
            return value + 8;
        case Types::STRING:
            return value + 2 + getBigEndian<std::uint16_t>(value);
        case Types::NULL_:
        case Types::FLOAT:
        case Types::kInvalidType:
        case Types::kMinType:
            return value;
        default:
            return value + listSize(type, value);
    }
}

// The value's bytes. Values of another kind are converted as far as they can be.
std::string bytesOf(Types type, const FieldValue& value);
FieldValue valueAt(const char* field);

}  // namespace zantalia
