#pragma once
#include "localworld/World.h"

namespace localworld {

// The place where those who agree to a date meet: each pair has a room of its own, and nobody walks into another one.
bool isForTwo(const World& world, const std::string& place);

// Whether he sits there with somebody besides `other`. Nobody else calls a townsperson away from that.
bool hasDate(const World& world, int user, int other = 0);

}  // namespace localworld
