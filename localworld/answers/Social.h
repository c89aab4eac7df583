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

// Somebody who is still on his way comes to town within a few minutes, as a friend of whoever has invited him. Others
// don't care. With a pass he joins the crew, too.
void inviteTraveller(World& world, int player, int traveller, const std::string& crewPass = {});

}  // namespace localworld
