#pragma once
#include <cstdlib>
#include <string>

namespace runtime {

// A text that JavaScript made for C++ (stringToNewUTF8).
inline std::string taken(char* text) {
    std::string result = text;
    std::free(text);
    return result;
}

}  // namespace runtime
