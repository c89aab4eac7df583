#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace zantalia {

// Fills "{0}", "{1}" and those with a form, "{0,word}", in one pass: what is put in is not looked at again. Where there
// is no parameter the placeholder stays.
std::string fillPlaceholders(std::string_view text,
                             const std::function<std::optional<std::string>(std::size_t)>& parameter);

}  // namespace zantalia
