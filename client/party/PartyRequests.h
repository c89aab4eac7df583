#pragma once
#include "client/core/localization/LString.h"
#include "client/party/Kpartyroom.h"
#include "client/party/PartyRecord.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

// The guests at a party, and who of them has the gems for it.
RECORD(PartyGuest, (int, userid, kDBUserId), (std::string, name, kDBName), (bool, fHasEnoughGems, kDBGemsRequired))
RECORD(HostPartyReply, (Kserror, kserror, kTagStatus), (std::vector<PartyGuest>, rgguest, kDBUsers))
using SretvalHostParty = SretvalOf<HostPartyReply>;
RECORD(HostPartyWish, (int, action, kTagAction), (std::optional<Long>, eventid, kDBEventID),
       (std::optional<bool>, fGemsRequired, kDBGemsRequired))
RECORD(PartyStartingNews, (int, userid, kDBStarter))

class SreqHostParty : public SreqFor<SretvalHostParty> {
public:
    enum Action { KactionStartHosting = 1, KactionTriggerHandout, KactionTriggerAtPartyLimit };
    // The event's id counts for the first action, the gems for the others.
    explicit SreqHostParty(Action kaction, Long eventid = {}, bool fGemsRequired = true);
};

// The bouncer's word at the door of a charm party. Party passes may pay for it instead of gems.
RECORD(PartyFee, (int, itemid, kDBItemID), (int, count, kDBCount), (std::string, name, kDBName),
       (std::string, url, kDBItemURL))
RECORD(BouncerWish, (int, action, kTagAction), (std::optional<int>, gems, kDBGems))
RECORD(BouncerReply, (int, action, kTagAction), (Kserror, kserror, kTagStatus), (int, type, kDBType),
       (int, room, kDBRoom), (int, gems, kDBGems), (std::optional<PartyFee>, fee, kDBItems), (int, passes, kDBCount),
       (int, gemPartyPasses, kDBPartyPasses))
class SretvalPartyBouncer : public SretvalOf<BouncerReply> {
public:
    enum Type { kMainRoom = 1, kOtherRoom };
    using SretvalOf::SretvalOf;
    bool fCanPayWithPartyPasses() const { return fee && passes >= fee->count; }
    bool fEntranceFee() const { return gems > 0 && fee && fee->itemid != 0 && fee->count > 0; }
    const Kpartyroom* kpartyroom() const;  // none when it can't be told
};

class SreqPartyBouncer : public SreqFor<SretvalPartyBouncer> {
public:
    enum Action { KactionWantsToEnter = 1, KactionAgreesToFee };
    explicit SreqPartyBouncer(Action kaction, std::optional<int> gemPrice = {});
};

// The parties to come.
using SretvalUserEventList = SretvalOf<PartyList>;
class SreqUserEventList : public SreqFor<SretvalUserEventList> {
public:
    explicit SreqUserEventList(int cpartyinfoMaxToReturn);
};

// Whom a player is married to.
struct Marriage {
    int useridSpouse = 0;
    bool hasCurrentMarriage() const { return useridSpouse != 0; }
    void fields(const auto& field) { field(Tag::kDBSpouse, useridSpouse); }
};
using SretvalMarriage = SretvalOf<Marriage>;

enum class KactionMarriage { GetPendingProposals = 1 };

class SreqMarriage : public SreqFor<SretvalMarriage> {
public:
    SreqMarriage(int userid, KactionMarriage kaction)
        : SreqFor(MsgTag::kTagMessageMarriage, Ksocket::Info, Repeat::AfterReconnect) {
        write(UserAction(userid, int(kaction)));
    }
};

RECORD(FriendToast, (int, type, kTagType), (std::string, text, kTagText))
using SretvalFriendToast = SretvalOf<StatusReply>;

// Tells all friends who are online, in these words.
class SreqFriendToast : public SreqFor<SretvalFriendToast> {
public:
    explicit SreqFriendToast(const std::string& text)
        : SreqFor(MsgTag::kTagMessageFriendToast, Ksocket::Info, Repeat::Unheard) {
        constexpr int kCharmParty = 1;
        write(FriendToast(kCharmParty, text));
    }
};

}  // namespace zantalia
