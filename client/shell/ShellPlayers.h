#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/model/Friend.h"
#include "client/model/GroupInvite.h"
#include "client/model/Pcache.h"
#include "client/shellui/PlayerState.h"

namespace zantalia {

// The people around the player: himself, his friends, his group, who is in the room, and who helps whom. The player
// cache's record of somebody comes before the one kept here.
class ShellPlayers {
public:
    using Users = std::vector<int>;
    static constexpr std::size_t kMaxOthersInGroup = kMostInGroup - 1;

    // All of it belongs to the player who signs out.
    static void clear();
    static void setMyUserID(int userid);
    static int useridMe();
    static PlayerState& getMyState();

    static Ref<Player> getPlayer(int userid);          // none when nobody knows him
    static Ref<Player> getPlayerOrFriend(int userid);  // perhaps a record made of the friend's entry
    // A record without a name before the player's own has come.
    static Ref<Player> getMe();
    static void ensurePlayer(int userid, const Pcache::Function& callback);
    // Refuses records without a name or an id.
    static void addPlayer(const Ref<Player>& player);
    static std::string getPlayerName(int userid);  // empty when nobody knows him
    static std::string getPlayerImageURL(int userid);
    static int getUserIDFromName(std::string_view name);  // 0 for nobody; capitals don't matter

    static bool isBlocked(int userid);
    static bool isPlayerBlockingMe(int userid);
    static void blockPlayer(int userid, bool fBlock);  // tells the server
    static void setPlayerBlockingMe(int userid, bool fBlock);

    // CacheFriends has the list.
    static Friend* getFriend(int userid);
    static bool isFriend(int userid) { return getFriend(userid); }
    // By one of the player's rights: everybody, or friends only.
    static bool allows(int access, int userid);

    static bool isPlayerInRoom(int userid);
    static bool isMobilePlayer(int userid);
    static const Users& getPlayersInRoom();
    static int getNumPlayersInRoom() { return int(getPlayersInRoom().size()); }
    static void setPlayersInRoom(Users players, Users npcs, Users mobile);

    static const Users& getGroup();  // without the player himself
    static void setGroup(const Users& users);
    static void addToGroup(int userid);
    static bool isPlayerInGroup(int userid);
    static bool isGrouped() { return !getGroup().empty(); }
    static bool isGroupedWithMember();
    static bool isGroupFull() { return getGroup().size() >= kMaxOthersInGroup; }

    // Live help; 0 for nobody.
    static int useridIAmHelping();
    static void setUseridIAmHelping(int userid);
    static int useridHelpingMe();
    static void setUseridHelpingMe(int userid);
    static Ref<Player> getPlayerHelpingMe();
    static Ref<Player> getPlayerIAmHelping();
};

}  // namespace zantalia
