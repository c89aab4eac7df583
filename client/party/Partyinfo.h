#pragma once
#include "client/core/time/Delayer.h"
#include "client/core/time/Time.h"
#include "client/model/Kpartyset.h"
#include "client/party/Kparty.h"
#include "client/party/PartyRecord.h"

namespace zantalia {

class HelperTotemParty;

// A party that somebody gives, and the list of all that are to come.
class Partyinfo : public runtime::Shared, public PartyEntry {
public:
    using List = std::vector<Ref<Partyinfo>>;
    using Function = Callback<void(const List& rgpartyinfo, int gemPartyPassPlayer)>;

    explicit Partyinfo(PartyEntry entry) : PartyEntry(std::move(entry)) {}
    // Tells the player when it begins, if that is soon.
    void announceAt(Date dateNow);
    void tell();  // him, now

    const Kparty& kparty() const { return Kparty::fromValue(kind); }
    const Kpartyset& kpartyset() const { return Kpartyset::fromValue(partyset); }
    bool fCharmParty() const { return itemidEntranceFee > 0 && countEntranceFee > 0; }
    bool fCurrentlyRunning() const;
    // Elsewhere than in homes the owner is 0.
    bool isAt(int place, int useridOwner) const;
    bool isHere() const;  // where the player is
    bool isAs(const PartyEntry& other) const { return static_cast<const PartyEntry&>(*this) == other; }
    void killToastTimer();

    // The server's clock.
    static Date dateNow();
    // Calls back later, with the list that is held or a fresh one; not at all when no answer comes.
    static void getPartyinfo(bool fGetLatestFromServer, Function callback);
    // As far as is known at present.
    static bool isRunningAt(int placeid, int useridOwner, const Kparty& kparty);
    static void clearCache();  // the next one who asks gets a fresh list
    static Ref<Partyinfo> getHostCharmParty(int useridOwner, const List& rgpartyinfo);
    static void reset();
    static void forgetNotices();  // of those at which the player is now
    // The home that the player is in hears when its owner's party begins.
    static void setTotemParty(const Ref<HelperTotemParty>& helperTotemParty);
    static Ref<HelperTotemParty> getTotemParty();

private:
    void announce();
    std::string link() const;  // to its row in the list

    Ref<Cancellable> toastTimer_;
};

}  // namespace zantalia
