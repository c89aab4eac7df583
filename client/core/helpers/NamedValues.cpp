#include "client/core/helpers/NamedValues.h"

#include "client/core/helpers/HelperNumber.h"
#include "client/core/helpers/HelperString.h"

namespace zantalia {

void NamedValues::remove(std::string_view name) {
    auto found = values_.find(name);
    if (found != values_.end()) values_.erase(found);
}

std::optional<std::string> NamedValues::text(std::string_view name) const {
    auto found = values_.find(name);
    if (found == values_.end()) return std::nullopt;
    if (auto* text = std::get_if<std::string>(&found->second)) return *text;
    if (auto* number = std::get_if<double>(&found->second)) return HelperNumber::toText(*number);
    if (auto* flag = std::get_if<bool>(&found->second)) return *flag ? "true" : "false";
    return std::nullopt;
}

std::optional<double> NamedValues::number(std::string_view name) const {
    auto found = values_.find(name);
    if (found == values_.end()) return std::nullopt;
    if (auto* number = std::get_if<double>(&found->second)) return *number;
    if (auto* text = std::get_if<std::string>(&found->second)) return HelperString::toNumber(*text);
    return std::nullopt;
}

bool NamedValues::flag(std::string_view name) const {
    return text(name) == "true";
}

}  // namespace zantalia
