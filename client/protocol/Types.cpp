#include "client/protocol/Types.h"

namespace zantalia {

namespace {

struct TypeRow {
    std::string_view name, text;
};

// By code, from 1.
constexpr TypeRow kTypeRows[] = {
    {"BYTE", "byte"},
    {"SHORT", "short"},
    {"INTEGER", "int"},
    {"BOOLEAN", "bool"},
    {"FLOAT", "float"},
    {"STRING", "string"},
    {"BYTE_ARRAY", "byte array"},
    {"SHORT_ARRAY", "short array"},
    {"INTEGER_ARRAY", "int array"},
    {"BOOLEAN_ARRAY", "bool array"},
    {"FIXED_POINT", "fixed point"},
    {"STRING_ARRAY", "string array"},
    {"LONG", "long"},
    {"NULL", "Null"},
};

}  // namespace

Types Types::makeTypeFromName(std::string_view name) {
    for (int code = 1; code <= 14; ++code) {
        if (kTypeRows[code - 1].name == name) return Types(code);
    }
    return Types();
}

std::string Types::toString() const {
    const int code = getValue();
    return std::string(code >= 1 && code <= 14 ? kTypeRows[code - 1].text : "<unknown type>");
}

}  // namespace zantalia
