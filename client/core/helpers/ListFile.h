#pragma once
#include <string>

#include "runtime/Json.h"

namespace zantalia {

// A list that ships with the program. What is wrong in it, and where, is logged as an error; players go on without it.
runtime::Json readListFile(const std::string& file);

}  // namespace zantalia
