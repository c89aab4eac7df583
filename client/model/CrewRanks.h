#pragma once
#include <map>
#include <string>
#include <vector>

#include "client/protocol/Kserror.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

class Message;
class MessageBody;

// The ranks of one crew, each with its name and what its members may do. Rank 1 leads.
class CrewRanks : public runtime::Shared {
public:
    static constexpr const char* RANK_NAME = "crewname";
    static constexpr const char* INVITE = "caninvite";
    static constexpr const char* EDIT_ABOUT = "caneditabout";
    static constexpr const char* CHANGE_IMAGE = "changeimage";
    static constexpr const char* DELETE_PHOTOS = "deletephotos";
    static constexpr const char* MOVE_FURNITURE = "movefurniture";
    static constexpr const char* PROMOTE = "promote";
    static constexpr const char* DEMOTE = "demote";
    static constexpr const char* BOOT_MEMBERS = "bootmembers";
    static constexpr const char* SEND_PHOTOS = "sendphotos";

    static Ref<CrewRanks> parseCrewRanks(const MessageBody& body);
    void buildMessage(Message& message, int onlyRank = 0) const;  // 0: all
    // Takes over the one rank that the other table holds.
    void mergeRanks(const CrewRanks& cr);

    bool getBooleanProperty(int rank, const std::string& property) const;
    void setBooleanProperty(int rank, const std::string& property, bool val) { ranks[rank].may[property] = val; }
    std::string getStringProperty(int rank, const std::string& property) const;
    void setStringProperty(int rank, const std::string& property, std::string val);
    int getNumRanks() const { return numRanks; }
    // The ranks that a member of `userRank` may give one of `targetRank`, his present one too.
    std::vector<int> getPromotableRanks(int userRank, int targetRank) const;
    // What the signed-in player may do in his crew.
    static void getMyBooleanProperty(std::string property, Callback<void(bool)> functionCallback);

    struct Rank {
        std::map<std::string, std::string> texts;
        std::map<std::string, bool> may;
    };
    int crewID = 0;
    std::map<int, Rank> ranks;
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

    static void ensureUserRankAndCrew(Function functionCallback);
    // Calls back at once when the whole table is held.
    static void ensureMyRanks(int crewID, Function functionCallback, bool forceClear = false);
    static void setRank(Ref<CrewRanks> cr, Callback<void(bool)> functionCallback = nullptr);
    // Of these two, a lost connection gives an unexpected error.
    static void setRankForUser(int rank, int userid, Callback<void(Kserror)> functionCallback = nullptr);
    static void bootFromCrew(int userID, Callback<void(Kserror, int)> fnCallback);

    static void receivedCrewRanks(Ref<CrewRanks> cr);
    static void receivedUserRankAndCrew(Ref<CrewRanks> cr, int userRank, int userCrewID);
    static void onSetRank(bool b);
    static void handleRankSet(Kserror e);
    static void onBoot(Kserror kserror, int userid);
    static void reset();
};

}  // namespace zantalia
