#pragma once
#include <string>

namespace localworld {

// With which requests to the phone company are signed.
const std::string& phoneSecret();

}  // namespace localworld
