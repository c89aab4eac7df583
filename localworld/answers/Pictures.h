#pragma once
#include <string>

namespace localworld {

// A small file can hold a picture that fills the memory of all who look at it.
bool isSmallPicture(const std::string& file);

}  // namespace localworld
