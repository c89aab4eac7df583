#pragma once
#include "client/core/time/Time.h"
#include "client/protocol/Fields.h"

namespace zantalia {
inline namespace messages {

constexpr int kMostFriends = 500, kMostOfResidents = 1000;  // of one player
constexpr int mostFriends(bool fResident) { return fResident ? kMostOfResidents : kMostFriends; }

// What the server tells of a friend, of a member of a crew, or of somebody's child. In lists of friends the second tag
// says who it is.
struct FriendRecord {
    int userid = 0, imageVersion = 0, level = 0;
    std::string name, url;
    bool fOnline = false, fMember = false, fPlatinum = false;
    std::uint32_t nameIcon = 0;
    Long flags, popularity;
    std::optional<Date> lastSignIn;
    Long socialID;  // on the network, if he is there
    std::string firstName, lastName, socialPicture;
    int gemsThisMonth = 0, rank = 0, crew = 0;
    bool operator==(const FriendRecord&) const = default;
    // A resident brings more.
    int gemsForCrew() const { return gemsThisMonth + (!fMember ? 0 : fPlatinum ? 650 : 150); }
    void fields(const auto& field) {
        field(Tag::kDBUserId, userid, Tag::kDBFriendID, userid, Tag::kDBName, name);
        field(Tag::kDBThumbnailURL, url, Tag::kDBImageVersion, imageVersion, Tag::kDBLevel, level);
        field.ifSet(Tag::kDBOnline, fOnline, Tag::kDBFlags, flags, Tag::kDBTotalPopularity, popularity);
        field.ifSet(Tag::kDBMemberIsCurrent, fMember, Tag::kDBIsPlatinumResident, fPlatinum, Tag::kDBIcon, nameIcon);
        field.time(Tag::kDBLast, lastSignIn);
        field.ifSet(Tag::kDBFacebookID, socialID, Tag::kDBFBFirstName, firstName);
        field.ifSet(Tag::kDBFBLastName, lastName, Tag::kDBFBPicUrl, socialPicture);
        field.ifSet(Tag::kDBGemsThisMonth, gemsThisMonth, Tag::kDBRank, rank, Tag::kDBCrew, crew);
    }
};
RECORD(FriendsWish, (int, userid, kTagUser), (bool, fCountOnly, kTagTotal, ifSet))
RECORD(FriendList, (int, userid, kTagUser), (int, total, kTagTotal),
       (std::vector<FriendRecord>, friends, kDBFriends, anyTag))
RECORD(BootedMember, (int, userid, kTagUser), (Kserror, kserror, kTagStatus))
RECORD(MemberList, (std::vector<FriendRecord>, members, kDBUsers, anyTag))
// Of a crew, or of those who ride up with a player.
RECORD(CrewMembers, (int, userid, kTagUser), (int, total, kTagTotal), (MemberList, crew, kDBCrew))

// Who belongs to whom.
RECORD(Relative, (int, userid, kDBUserId), (std::vector<FriendRecord>, children, kDBChild))
RECORD(Family, (int, userid, kDBUserId), (std::vector<FriendRecord>, children, kDBChild),
       (std::optional<Relative>, parent, kDBParent), (std::optional<Relative>, spouse, kDBSpouse))

constexpr char kRefusedFriend[] = "x";  // the status of whoever has asked and heard a no

// Who is friends with whom, has asked to be, or wants to hear nothing of him.
RECORD(FriendPair, (int, userid, kDBUserId), (int, friendid, kDBFriendID), (std::string, status, kDBStatus, ifSet))
RECORD(BlockPair, (int, userid, kDBUserId), (int, blockedid, kDBBlockedID))
RECORD(RelationshipReply, (std::vector<FriendPair>, friends, kDBFriends),
       (std::vector<FriendPair>, requests, kDBFriendRequest), (std::vector<BlockPair>, blocks, kDBBlocked))
RECORD(BlockList, (std::vector<BlockPair>, list, kDBBlocked, anyTag))
RECORD(BlocksReply, (BlockList, mine, kTagBlocking), (BlockList, others, kTagBlocked))

// A friend has come or gone, or is new.
struct OnOffline {
    int userid = 0;
    bool fOnline = false, fNew = true;
    void fields(const auto& field) { field(Tag::kTagUser, userid, Tag::kTagStatus, fOnline, Tag::kDBNew, fNew); }
};

}  // namespace messages
}  // namespace zantalia
