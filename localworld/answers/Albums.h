#pragma once
#include <string>
#include <vector>

namespace localworld {

class World;

// What somebody who lives here has taken, files below content/. In the sister world it is the same by night.
struct Photograph {
    std::string file, caption;
};
std::vector<Photograph> photographsBy(const World& world, const std::string& who);

}  // namespace localworld
