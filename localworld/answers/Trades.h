#pragma once

namespace localworld {

class World;
struct Listing;

// An inhabitant would like to have what somebody sells for trade.
void offerForTrade(World& world, const Listing& listing, int inhabitant);
void inhabitantsAnswer(World& world);  // offers: they accept what is worth as much as their own

}  // namespace localworld
