#pragma once
#include <string_view>

#include "runtime/Pixels.h"

namespace runtime {

// Into pixels of the file's own size. False when the file is broken.
bool decodePng(std::string_view file, Pixels& pixels);
bool decodeJpeg(std::string_view file, Pixels& pixels);

}  // namespace runtime
