#pragma once
#include "client/model/Friend.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

constexpr std::size_t kMostFloors = 5;  // of a gem lift: its drawing has marks for so many

// One of the lift's prizes.
struct Crewprize {
    std::string name;  // key of a text
    int rank = 0;      // from below
    int itemid = 0, citem = 1, cgemRequired = 0;
    std::string url;  // the thing's folder
    bool operator==(const Crewprize&) const = default;
    void fields(const auto& field) {
        field(Tag::kDBName, name, Tag::kDBRank, rank, Tag::kDBItemID, itemid, Tag::kDBItemURL, url);
        field(Tag::kDBCount, citem, Tag::kDBGemsRequired, cgemRequired);
    }
};
// The whole lift of a crew, or of a player's friends.
struct GemLift {
    int userid = 0, cgemEarned = 0;
    std::vector<Crewprize> rgcrewprize;
    bool operator==(const GemLift&) const = default;
    void fields(const auto& field) {
        field(Tag::kTagUser, userid, Tag::kDBAllGems, cgemEarned);
        field.anyTag(Tag::kDBItems, rgcrewprize);
    }
};

class SretvalInvitedFriends : public Sretval {
public:
    SretvalInvitedFriends(Sreq& sreq, const MessageBody& body);
    Friend::List rgfriend;
};
class SreqInvitedFriends : public SreqFor<SretvalInvitedFriends> {
public:
    explicit SreqInvitedFriends(int userid);
};

// Stars for the gems of a month, 0 to 5.
int starsForGems(int gems);
// How high the thermometer stands: its marks are as far apart as the floors, whatever each of them needs.
int thermometerHeight(int cgemEarned, const std::vector<Crewprize>& floors);

}  // namespace zantalia
