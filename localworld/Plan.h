#pragma once
#include <string>

#include "runtime/Json.h"

namespace localworld {

// What designers have written down in a file. Throws when it can't be read, and says where it is wrong.
runtime::Json readPlan(const std::string& file);

}  // namespace localworld
