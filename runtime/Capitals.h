#pragma once
#include <string>
#include <string_view>

namespace runtime {

// The text in capitals, in every script that has them.
std::string capitals(std::string_view text);

}  // namespace runtime
