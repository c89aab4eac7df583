#pragma once
#include <string>

#include "runtime/Clip.h"

namespace zantalia {

// The clip of a movie file that ships with the program, "library/screens/front.svg". An empty one when it is missing.
runtime::Ref<runtime::Clip> shippedClip(const std::string& file);

}  // namespace zantalia
