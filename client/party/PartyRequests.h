#pragma once
#include "client/core/localization/LString.h"
#include "client/party/Kpartyroom.h"
#include "client/protocol/MessageBody.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

// The guests at a party, and who of them has the gems for it.
RECORD(PartyGuest, (int, userid, kDBUserId), (std::string, name, kDBName), (bool, fHasEnoughGems, kDBGemsRequired))
RECORD(HostPartyReply, (Kserror, kserror, kTagStatus), (std::vector<PartyGuest>, rgguest, kDBUsers))
using SretvalHostParty = SretvalOf<HostPartyReply>;

class SreqHostParty : public SreqFor<SretvalHostParty> {
public:
    enum Action { KactionStartHosting = 1, KactionTriggerHandout, KactionTriggerAtPartyLimit };
    // The event's id counts for the first action, the gems for the others.
    explicit SreqHostParty(Action kaction, Long eventid = {}, bool fGemsRequired = true);
};

// The bouncer's word at the door of a charm party.
class SretvalPartyBouncer : public Sretval {
public:
    enum Action { KactionWantsToEnter = 1, KactionAgreesToFee, KactionHostStartedParty };
    SretvalPartyBouncer(Sreq& sreq, MessageBody& body);
    bool fCanPayWithPartyPasses() const { return cPartyPasses >= citemEntryFee; }
    bool fEntranceFee() const { return itemidEntryFee != 0 && citemEntryFee > 0; }

    std::int32_t kaction;
    Kserror kserror;
    const Kpartyroom* kpartyroom = nullptr;
    std::int32_t gemEntryFee;
    // What can be paid with instead: party passes.
    std::int32_t itemidEntryFee = 0, citemEntryFee = 0;
    FString nameEntryFee;
    std::string urlEntryFee;
    std::int32_t cPartyPasses, gemPartyPassTotal;
};

class SreqPartyBouncer : public SreqFor<SretvalPartyBouncer> {
public:
    enum Action { KactionWantsToEnter = 1, KactionAgreesToFee };
    explicit SreqPartyBouncer(Action kaction, std::int32_t gemPrice = 0);
};

// The parties to come, each as the body that describes it.
class SretvalUserEventList : public Sretval {
public:
    SretvalUserEventList(Sreq& sreq, MessageBody& body);
    std::int64_t dateNow;
    std::int32_t gemPartyPassPlayer;
    std::vector<Ref<MessageBody>> rgpartyinfo;
};

class SreqUserEventList : public SreqFor<SretvalUserEventList> {
public:
    explicit SreqUserEventList(std::int32_t cpartyinfoMaxToReturn);
};

// Whom a player is married to.
struct Marriage {
    std::int32_t useridSpouse = 0;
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

using SretvalFriendToast = SretvalOf<StatusReply>;

// Tells all friends who are online, in these words.
class SreqFriendToast : public SreqFor<SretvalFriendToast> {
public:
    explicit SreqFriendToast(const std::string& text) : SreqFor(MsgTag::kTagMessageFriendToast, Ksocket::Info) {
        constexpr int kCharmParty = 1;
        msg().addInteger(Tag::kTagType, kCharmParty);
        msg().addString(Tag::kTagText, text);
    }
};

}  // namespace zantalia
