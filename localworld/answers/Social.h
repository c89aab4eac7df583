#pragma once
#include <string>

namespace zantalia {
inline namespace messages {
struct FriendRecord;
}
}  // namespace zantalia

namespace localworld {

struct Account;
class World;

bool isOnLamppost(const Account& player);

// Who he is on The Lamppost, for players who are on it, too.
void addSocialFields(World& world, zantalia::FriendRecord& entry, const Account& person, int asking);

}  // namespace localworld
