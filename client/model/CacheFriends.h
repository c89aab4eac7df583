#pragma once
#include "client/boot/Interface.h"
#include "client/core/broadcasting/Subject.h"
#include "client/model/Friend.h"
#include "client/model/Krelation.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

struct ParamsGetFriendCount : Params {
    ParamsGetFriendCount(int userid, int count) : userid(userid), cfriend(count) {}
    int userid, cfriend;
};
struct ParamsEnsureFriendList : Params {
    ParamsEnsureFriendList(int userid, bool fMembers, Friend::List friends)
        : userid(userid), fCrew(fMembers), rgfriend(std::move(friends)) {}
    int userid;
    bool fCrew;
    Friend::List rgfriend;
};
struct ParamsEnsureRelationInfo : Params {
    ParamsEnsureRelationInfo(int asking, int askingAbout, Relation kind)
        : useridAsking(asking), useridAskingAbout(askingAbout), relation(kind) {}
    int useridAsking, useridAskingAbout;
    Relation relation;
};

// Friend lists of players and member lists of crews, what players are to each other, and who blocks whom.
class CacheFriends {
public:
    static void ensureInit();

    // Always asks the server.
    static void getFriendCount(int userid, bool fCrew, Callback<void(ParamsGetFriendCount*)> callback);
    static void ensureFriendList(int userid, bool fCrew, Callback<void(ParamsEnsureFriendList*)> callback,
                                 bool fForceServerUpdate = false);
    static Friend::List getFriendList(int userid);
    static bool fMyFriend(int userid) { return getFriend(userid); }
    static Friend* getFriend(int userid);
    static void removeFriend(int userid);  // here and on the server

    // The player's own list as the server tells of it. Everybody who shows friends watches changed(): it tells when
    // they are others, or others of them online, and of blocks and requests.
    static Friend::List myFriends() { return getFriendList(Interface::userID()); }
    static void setFriends(Friend::List friends);
    static void addFriend(const Player& player);
    static void dropFriend(int userid);
    static void setOnline(int userid, bool fOnline);
    static void setFlags(int userid, Long flags);
    static Subject& changed();

    static void ensureRelationInfo(int useridAsking, int useridAskingAbout,
                                   Callback<void(ParamsEnsureRelationInfo*)> callback, bool fForceServerUpdate = false);
    static std::optional<Relation> getRelationInfo(int useridAsking, int useridAskingAbout);
    static void setRelationInfo(int useridAsking, int useridAskingAbout, Relation relation);

    static bool fMeBlocking(int userid);
    static bool fBlockingMe(int userid);
    static void setBlock(int userid, bool fBlock);  // here and on the server
    static void setBlockingMe(int userid, bool fBlock);

    static void onReceivedFriends(int userid, Friend::List rgfriend, int cfriendTotal);
    static void onReceivedRelationship(Relation relation);
    static void onReceivedBlocks(std::vector<int> rguseridMeBlocking, std::vector<int> rguseridBlockingMe);
    static void onReceivedBlock(const UserStatus& news) { setBlockingMe(news.userid, news.fStatus); }
    static void reset();
};

}  // namespace zantalia
