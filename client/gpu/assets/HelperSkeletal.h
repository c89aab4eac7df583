#pragma once
#include <string>

#include "runtime/Json.h"

namespace zantalia {

// Reads the files that come with animations: values at their end, each packed, with its length behind it.
class HelperSkeletal {
public:
    // The last value of the file, which it cuts off. Throws when there is none.
    static runtime::Json readObject(std::string& rgbyte);
    static std::string getUrlForDat(const std::string& txname);
};

}  // namespace zantalia
