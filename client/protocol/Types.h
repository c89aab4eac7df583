#pragma once
#include <string>
#include <string_view>

#include "client/protocol/Entry.h"

namespace zantalia {

// The kinds of value that a field can hold.
class Types : public Entry<Types> {
public:
    using Entry::Entry;

    static const Types kInvalidType, kMinType, BYTE, SHORT, INTEGER, BOOLEAN, FLOAT, STRING, BYTE_ARRAY, SHORT_ARRAY,
        INTEGER_ARRAY, BOOLEAN_ARRAY, FIXED_POINT, STRING_ARRAY, LONG, NULL_, kMaxType;

    // kInvalidType for an unknown code.
    static Types makeType(int code) { return code >= 0 && code <= 14 ? Types(code) : Types(-1); }
    // "BYTE" to "NULL", as places and links write them; none for any other text.
    static Types makeTypeFromName(std::string_view name);

    bool equals(Types type) const { return *this == type; }
    std::string toString() const;
};

inline constexpr Types Types::kInvalidType{-1};
inline constexpr Types Types::kMinType{0};
inline constexpr Types Types::BYTE{1};
inline constexpr Types Types::SHORT{2};
inline constexpr Types Types::INTEGER{3};
inline constexpr Types Types::BOOLEAN{4};
inline constexpr Types Types::FLOAT{5};
inline constexpr Types Types::STRING{6};
inline constexpr Types Types::BYTE_ARRAY{7};
inline constexpr Types Types::SHORT_ARRAY{8};
inline constexpr Types Types::INTEGER_ARRAY{9};
inline constexpr Types Types::BOOLEAN_ARRAY{10};
inline constexpr Types Types::FIXED_POINT{11};
inline constexpr Types Types::STRING_ARRAY{12};
inline constexpr Types Types::LONG{13};
inline constexpr Types Types::NULL_{14};
inline constexpr Types Types::kMaxType{14};

}  // namespace zantalia
