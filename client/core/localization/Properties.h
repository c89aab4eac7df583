#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace zantalia {

// Reads a properties text: "key = text" on each line, "#" for comments, the escapes \t \n \r \\ and \uXXXX in texts.
void readProperties(std::string_view content, const std::function<void(std::string key, std::string text)>& entry);

}  // namespace zantalia
