#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "client/protocol/MessageField.h"

namespace zantalia {

// Bodies hold texts and lists as the bytes that travel, without the count in front, and all other values as one
// number.
constexpr bool isText(Types type) {
    return type == Types::STRING || type == Types::STRING_ARRAY ||
           (type >= Types::BYTE_ARRAY && type <= Types::BOOLEAN_ARRAY);
}
constexpr bool isWholeNumber(Types type) {
    return type >= Types::BYTE && type <= Types::INTEGER;
}
// Of a list, 0 for texts, which have their length in front.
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
std::int32_t elementCount(Types type, std::string_view bytes);

// Values of another kind are converted as far as they can be.
std::string bytesOf(Types type, const FieldValue& value);
std::int64_t numberOf(Types type, const FieldValue& value);
FieldValue valueFromBytes(Types type, std::string_view bytes);
FieldValue valueFromNumber(Types type, std::int64_t number);

inline std::int64_t packFixp(Fixp value) {
    return Long(value.scaleFactor(), std::uint32_t(value.fixed())).to64();
}
inline Fixp unpackFixp(std::int64_t number) {
    const Long words = Long::from64(number);
    return Fixp::fromFixed(std::int32_t(words.getLower()), words.getUpper());
}

}  // namespace zantalia
