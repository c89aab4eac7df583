#pragma once
#include <string>

#include "runtime/Pictures.h"

namespace zantalia {

class PngEncoder {
public:
    static std::string encode(const runtime::Pixels& bitmap) { return runtime::encodePng(bitmap); }
};

}  // namespace zantalia
