#pragma once
#include <string>
#include <variant>
#include <vector>

#include "client/protocol/Fixp.h"
#include "client/protocol/Long.h"
#include "client/protocol/Tag.h"
#include "client/protocol/Types.h"

namespace zantalia {

// Bytes are held as a text, numbers of every width as integers.
using FieldValue = std::variant<std::monostate, std::int32_t, bool, std::string, Long, Fixp, std::vector<std::int32_t>,
                                std::vector<bool>, std::vector<std::string>>;

// One field by itself: details of a place, a copy of what a body holds.
struct MessageField {
    Tag tag;
    Types type;
    FieldValue value;

    // "(hidden)" for passwords and session ids.
    std::string valueText() const;
    std::string toString() const;
    // Values are compared by their texts.
    bool equals(const MessageField& other) const;
    bool operator==(const MessageField&) const = default;
};

// Numbers in decimal, lists joined by commas, "null" for none.
std::string toText(const FieldValue& value);

}  // namespace zantalia
