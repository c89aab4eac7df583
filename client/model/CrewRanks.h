#pragma once
#include <map>
#include <string>
#include <vector>

#include "client/model/FriendMessages.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

constexpr int kGemsForCrew = 50;  // what founding one costs
constexpr int kLongestCrewName = 16, kLongestRank = 16;
constexpr int kMostCrewGuests = 20;  // that one invites at once

// What members of a crew may do, or not.
struct CrewRights {
    static constexpr const char* INVITE = "caninvite";
    static constexpr const char* EDIT_ABOUT = "caneditabout";
    static constexpr const char* CHANGE_IMAGE = "changeimage";
    static constexpr const char* DELETE_PHOTOS = "deletephotos";
    static constexpr const char* MOVE_FURNITURE = "movefurniture";
    static constexpr const char* PROMOTE = "promote";
    static constexpr const char* DEMOTE = "demote";
    static constexpr const char* BOOT_MEMBERS = "bootmembers";
    static constexpr const char* SEND_PHOTOS = "sendphotos";
    struct Right {
        const char* name;
        Tag tag;
    };
    static constexpr Right kAll[] = {
        {INVITE, Tag::kDBInvite},
        {EDIT_ABOUT, Tag::kDBEditAbout},
        {CHANGE_IMAGE, Tag::kDBChangeImage},
        {DELETE_PHOTOS, Tag::kDBDeletePhotos},
        {MOVE_FURNITURE, Tag::kDBMoveFurniture},
        {PROMOTE, Tag::kDBPromote},
        {DEMOTE, Tag::kDBDemote},
        {BOOT_MEMBERS, Tag::kDBBootMembers},
        {SEND_PHOTOS, Tag::kDBSendPhoto},
    };
};

// A rank of a crew: its name and what its members may do. Rank 1 leads.
struct CrewRank {
    int rank = 0;
    std::string name = "default value";
    std::map<std::string, bool> may;
    void fields(const auto& field) {
        field(Tag::kDBName, name);
        for (const auto& right : CrewRights::kAll) field(right.tag, may[right.name]);
        field(Tag::kDBRank, rank);
    }
};
// Asks for ranks, changes them or tells them.
RECORD(CrewRanksMessage, (int, source, kTagSource, ifSet), (int, action, kTagAction), (int, crew, kTagUser),
       (std::optional<Kserror>, kserror, kTagStatus), (std::vector<CrewRank>, ranks, kDBCrewRanks, anyTag))

// The ranks of one crew.
class CrewRanks : public runtime::Shared, public CrewRights {
public:
    explicit CrewRanks(int crew = 0, std::vector<CrewRank> ranks = {});
    std::vector<CrewRank> list() const;
    // Takes over the one rank that the other table holds.
    void mergeRanks(const CrewRanks& cr);

    bool getBooleanProperty(int rank, const std::string& property) const;
    void setBooleanProperty(int rank, const std::string& property, bool val) { ranks[rank].may[property] = val; }
    std::string getName(int rank) const;
    void setName(int rank, std::string name) { ranks[rank].name = std::move(name); }
    int getNumRanks() const { return numRanks; }
    // The ranks that a member of `userRank` may give one of `targetRank`, his present one too.
    std::vector<int> getPromotableRanks(int userRank, int targetRank) const;
    // What the signed-in player may do in his crew.
    static void getMyBooleanProperty(std::string property, Callback<void(bool)> callback);

    int crewID;
    std::map<int, CrewRank> ranks;
    int numRanks = 0;     // as the server gave them
    int singleRank = -1;  // when it gave one
};

struct ParamsCrewRanks : Params {
    explicit ParamsCrewRanks(Ref<CrewRanks> ranks, int rank = -1) : crewRanks(std::move(ranks)), userRank(rank) {}
    Ref<CrewRanks> crewRanks;
    int userRank;
};

class CacheCrewRanks {
public:
    using Function = Callback<void(ParamsCrewRanks*)>;

    static void ensureUserRankAndCrew(Function callback);
    // Calls back at once when the whole table is held.
    static void ensureMyRanks(int crewID, Function callback, bool forceClear = false);
    static void setRank(Ref<CrewRanks> cr, Callback<void(bool)> callback = nullptr);
    // Of these two, a lost connection gives an unexpected error.
    static void setRankForUser(int rank, int userid, Callback<void(Kserror)> callback = nullptr);
    static void bootFromCrew(int userid, Callback<void(Kserror, int)> callback);

    static void receivedCrewRanks(Ref<CrewRanks> cr);
    static void receivedUserRankAndCrew(Ref<CrewRanks> cr, int userRank, int userCrewID);
    static void onSetRank(bool b);
    static void handleRankSet(const StatusReply& news);
    static void onBoot(const BootedMember& news);
    static void reset();
};

}  // namespace zantalia
