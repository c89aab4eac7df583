#pragma once

namespace zantalia {
struct Belongings;
}

namespace localworld {

class World;

// What he sells on the marketplace is among his things all the same.
void addListings(World& world, zantalia::Belongings& things, int seller, bool fFurniture);
// Of all these things.
void addMarketPrices(World& world, zantalia::Belongings& things);

}  // namespace localworld
