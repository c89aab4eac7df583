#pragma once

namespace zantalia {
struct EarnItem;
}

namespace localworld {

template <class Record>
struct Question;
class Connection;
class World;

// False: it is no season's treat that was asked for.
bool earnTreat(World& world, Connection& by, const Question<zantalia::EarnItem>& asked);

}  // namespace localworld
