#include "client/core/data_structures/Value.h"

#include "client/core/text/HelperNumber.h"
#include "client/core/text/HelperString.h"

namespace zantalia {

std::optional<std::string> Value::text() const {
    if (auto text = std::get_if<std::string>(&value_)) return *text;
    if (auto number = std::get_if<double>(&value_)) return HelperNumber::toText(*number);
    if (auto flag = std::get_if<bool>(&value_)) return *flag ? "true" : "false";
    return std::nullopt;
}

std::optional<double> Value::number() const {
    if (auto number = std::get_if<double>(&value_)) return *number;
    if (auto text = std::get_if<std::string>(&value_)) return HelperString::toNumber(*text);
    return std::nullopt;
}

bool Value::flag() const { return text() == "true"; }

bool Value::operator==(const Value& other) const {
    if (value_.index() == other.value_.index()) return value_ == other.value_;
    bool fMixed = (isNumber() && other.isText()) || (isText() && other.isNumber());
    if (!fMixed) return false;
    auto one = number(), two = other.number();
    return one && two && *one == *two;
}

}  // namespace zantalia
