#pragma once
#include "localworld/messages.h"

namespace localworld {

// What somebody typed, no longer than a line may be. Empty for one of blanks.
std::string lineOf(const Message& asked);

}  // namespace localworld
