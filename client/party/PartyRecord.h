#pragma once
#include "client/core/time/Time.h"
#include "client/model/UserEvent.h"

namespace zantalia {

// What a party is, for its host and in the list.
struct PartyDetails {
    static constexpr int kNoLimit = 500;  // of levels: it is above them all

    int kind = -1;  // a value of Kparty
    std::string title, description;
    std::vector<UserEvent::Answer> rgstAnswer;  // to the question that the description is
    int placeid = 0, useridPlaceOwner = 0;
    std::int64_t dateStart = 0;
    bool fInviteFriends = false, fInviteEveryone = false, fInviteResidentsOnly = false;
    int levelMin = 0, levelMax = kNoLimit;
    int gender = 0;                                   // 0 all, 1 women, 2 men
    int itemidEntranceFee = 0, countEntranceFee = 0;  // what each guest pays

    // Of whatever level or sex, and also who is no resident.
    bool isForEverybody() const {
        return fInviteEveryone && !fInviteResidentsOnly && !gender && levelMin <= 1 && levelMax >= kNoLimit;
    }

    bool operator==(const PartyDetails&) const = default;
    // `crew`: whether the host's may come, or which one that is.
    void fields(const auto& field, auto& crew) {
        field(Tag::kDBType, kind, Tag::kDBTitle, title, Tag::kDBDescription, description);
        field(Tag::kDBAnswer, rgstAnswer, Tag::kDBPlaceID, placeid, Tag::kDBOwnerID, useridPlaceOwner);
        field(Tag::kDBStart, dateStart, Tag::kDBCrew, crew, Tag::kDBFriends, fInviteFriends);
        field(Tag::kTagAll, fInviteEveryone, Tag::kDBResident, fInviteResidentsOnly);
        field(Tag::kDBMinimumLevel, levelMin, Tag::kDBMaxLevel, levelMax, Tag::kDBBodyType, gender);
        field.ifSet(Tag::kDBEntranceFee, itemidEntranceFee, Tag::kDBEntranceCount, countEntranceFee);
    }
};

// As its host asks for it, or for a change.
struct PartyWish : PartyDetails {
    // What publishing is paid with.
    static constexpr int kPaidInGems = 3001485, kPaidInCoins = 3001486;
    static constexpr int kGems = 3, kCoins = 30000;
    static constexpr std::int64_t kLasts = kHours;               // those of the town, too
    static constexpr std::int64_t kFixedBefore = 20 * kMinutes;  // it starts: nobody calls it off any more
    static constexpr int kDaysAhead = 7;                         // today is one of them
    static constexpr int kSoonest[] = {15, 30};                  // minutes ahead; later ones begin on the hour
    static constexpr int kLongestTitle = 30, kLongestText = 100, kLongestAnswer = 25;
    static constexpr int kMostAnswers = 4;
    static constexpr int RG_CHARMS_PER_PLAYER[] = {1, 2, 3, 5, 10};  // that a host may ask for at the door

    int action = SreqUserEventManage::kAdd;
    std::optional<Long> partyid;
    int itemid = 0;
    bool fInviteCrew = false;

    void fields(const auto& field) {
        field(Tag::kTagAction, action, Tag::kDBEventID, partyid, Tag::kDBItemID, itemid);
        PartyDetails::fields(field, fInviteCrew);
    }
};

// As everybody reads it.
struct PartyEntry : PartyDetails {
    Long partyid;
    int useridHost = 0, useridCrew = 0;
    std::string urlThumbnail;
    std::int64_t dateEnd = 0;
    int serverid = 0;
    int partyset = 0;  // a value of Kpartyset

    bool operator==(const PartyEntry&) const = default;
    void fields(const auto& field) {
        PartyDetails::fields(field, useridCrew);
        field(Tag::kDBEventID, partyid, Tag::kDBUserId, useridHost, Tag::kDBThumbnailURL, urlThumbnail);
        field(Tag::kDBEnd, dateEnd, Tag::kTagServer, serverid, Tag::kDBPartyTheme, partyset);
    }
};
RECORD(PartyList, (std::int64_t, now, kTagTime), (int, gemPartyPasses, kDBPartyPasses),
       (std::vector<PartyEntry>, parties, kDBUserEvents, anyTag))

// What the house gives everybody at his first charm party: some of each.
struct FirstCharms {
    struct Charm {
        int itemid;
        const char* name;  // of its folder
    };
    static constexpr int kOfEach = 3;
    static constexpr Charm kCharms[] = {{12000358, "lemonade"}, {12000364, "ginger_biscuit"}, {12000360, "cocoa"}};
};

}  // namespace zantalia
