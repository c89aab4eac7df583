#include "client/party/Partyinfo.h"

#include <algorithm>

#include "client/core/PlayerReset.h"
#include "client/core/web/SystemLink.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/Pcache.h"
#include "client/party/PartyRequests.h"
#include "client/party/charm/HelperTotemParty.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/shell/PlaceNews.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellScreen.h"
#include "client/shell/ShellWorld.h"

namespace zantalia {

using runtime::make;
using runtime::Weak;

namespace {

struct CachePartyinfo : runtime::Shared {
    std::optional<Partyinfo::List> rgpartyinfo;
    int gemPartyPassPlayer = 0;
    bool fHeard = false;    // of any, since he came
    Ref<Cancellable> next;  // when the list is read again

    void keepFresh();
    void killToastTimers() const {
        if (!rgpartyinfo) return;
        for (const Ref<Partyinfo>& party : *rgpartyinfo) party->killToastTimer();
    }
    void dropEnded() {
        const Date now = Partyinfo::dateNow();
        std::erase_if(*rgpartyinfo, [now](const Ref<Partyinfo>& party) {
            const bool fEnded = party->dateEnd < now;
            if (fEnded) party->killToastTimer();
            return fEnded;
        });
    }
    void received(const SretvalUserEventList& reply) {
        killToastTimers();
        rgpartyinfo.emplace();
        const bool fJustCame = !std::exchange(fHeard, true);
        for (const PartyEntry& entry : reply.parties) {
            const Ref<Partyinfo>& party = rgpartyinfo->emplace_back(make<Partyinfo>(entry));
            party->announceAt(reply.now);
            // It began without him, as when his phone had ended the program: his guests wait.
            const bool fHis = party->useridHost == Pcache::useridMe();
            if (fJustCame && fHis && party->dateStart <= reply.now) party->tell();
        }
        gemPartyPassPlayer = reply.gemPartyPasses;
    }
    void tell(const Partyinfo::Function& function) {
        dropEnded();
        function(*rgpartyinfo, gemPartyPassPlayer);
    }
};

Ref<CachePartyinfo>& cachePartyinfo() {
    static auto& cache = *new Ref<CachePartyinfo>;
    if (!cache) cache = make<CachePartyinfo>();
    return cache;
}

const PlayerReset::Entry kForgetParties(&Partyinfo::reset);
const PlaceNews::Entry kForgetNotices(&Partyinfo::forgetNotices);

}  // namespace

Date Partyinfo::dateNow() { return CacheSystemInfo::now(); }

bool Partyinfo::fCurrentlyRunning() const {
    const Date now = dateNow();
    return dateStart < now && now < dateEnd;
}

void Partyinfo::killToastTimer() {
    if (const Ref<Cancellable> timer = std::exchange(toastTimer_, nullptr)) timer->cancel();
}

void Partyinfo::announceAt(Date dateNow) {
    constexpr Date kSoon = 10 * kHours;
    const Date wait = dateStart - dateNow;
    if (wait > 0 && wait < kSoon) toastTimer_ = Delayer::call(double(wait), {this, &Partyinfo::announce});
}

void Partyinfo::announce() {
    toastTimer_ = nullptr;
    tell();
    if (const auto here = getTotemParty()) here->notifyPartyEventStarted(Ref<Partyinfo>(this));
}

void Partyinfo::tell() {
    if (useridHost <= 0) return;
    Pcache::ensurePlayer(
        {useridHost}, {this, [this](ParamsGetPlayerInfo* params) {
                           const Player* host = params ? params->getPlayer(useridHost) : nullptr;
                           if (!host) return;
                           const bool fMine = useridHost == Pcache::useridMe();
                           const char* look = fMine ? "&icon=MC_QV_Starrate" : "&icon=events_icon";
                           const char* words = fMine ? "toaster.event.start.mine" : "toaster.event.start";
                           const std::string way = (fMine ? "&button=true&link=" : "&link=") + link();
                           // The title is what somebody typed: no markup. Whoever is there needs no way.
                           SystemLink::toast(LS(words, host->getName(), title).toHtml() + look +
                                             "&until=" + std::to_string(dateEnd) + (isHere() ? "" : way));
                       }});
}

std::string Partyinfo::link() const { return "menu/events?submenu=" + std::to_string(partyid.to64()); }

static Weak<HelperTotemParty>& totemParty() {
    static auto& party = *new Weak<HelperTotemParty>;
    return party;
}

void Partyinfo::setTotemParty(const Ref<HelperTotemParty>& helperTotemParty) { totemParty() = helperTotemParty; }

Ref<HelperTotemParty> Partyinfo::getTotemParty() { return totemParty().lock(); }

// --- the list ---

void Partyinfo::getPartyinfo(bool fGetLatestFromServer, Function callback) {
    constexpr int kMost = 100;
    const Ref<CachePartyinfo> cache = cachePartyinfo();
    if (!fGetLatestFromServer && cache->rgpartyinfo) {
        return Delayer::nextFrame({cache, [cache = cache.get(), callback] {
                                       if (!cache->rgpartyinfo) return getPartyinfo(true, callback);
                                       cache->tell(callback);
                                   }});
    }
    CacheSystemInfo::ensureSystemInfo();
    make<SreqUserEventList>(kMost)->send({cache, [cache = cache.get(), callback](SretvalUserEventList* reply) {
                                              if (!reply) return;
                                              cache->received(*reply);
                                              cache->tell(callback);
                                          }});
}

bool Partyinfo::isRunningAt(int placeid, int useridOwner, const Kparty& kparty) {
    const auto& list = cachePartyinfo()->rgpartyinfo;
    return list && std::ranges::any_of(*list, [&](const Ref<Partyinfo>& party) {
               return party->isAt(placeid, useridOwner) && party->kparty() == kparty && party->fCurrentlyRunning();
           });
}

// All homes are one place: there the owner counts, too.
bool Partyinfo::isAt(int place, int useridOwner) const {
    return placeid == place && (!useridOwner || useridPlaceOwner == useridOwner);
}

bool Partyinfo::isHere() const {
    const Ref<Place> here = Places::currentPlace();
    const Shell* shell = ShellSingleton::shell();
    return here && shell && isAt(here->getID(), shell->getWorld().getCurrentRoomOwner());
}

void Partyinfo::forgetNotices() {
    const auto& list = cachePartyinfo()->rgpartyinfo;
    if (!list) return;
    for (const Ref<Partyinfo>& party : *list) {
        if (party->isHere()) ShellSingleton::shell()->getUI().forgetToast(party->link());
    }
}

void Partyinfo::clearCache() {
    cachePartyinfo()->killToastTimers();
    cachePartyinfo()->rgpartyinfo.reset();
}

Ref<Partyinfo> Partyinfo::getHostCharmParty(int useridOwner, const List& rgpartyinfo) {
    const auto party = std::ranges::find_if(rgpartyinfo, [useridOwner](const Ref<Partyinfo>& party) {
        return party->useridHost == useridOwner && party->fCurrentlyRunning() && party->fCharmParty();
    });
    return party == rgpartyinfo.end() ? nullptr : *party;
}

// Parties are announced to those, too, who never look at the list; some are new since it was read.
void CachePartyinfo::keepFresh() {
    constexpr double kFresh = PartyWish::kSoonest[0] * 40000;  // in time for any: two thirds of that
    Partyinfo::getPartyinfo(true, {this, [](const Partyinfo::List&, int) {}});
    next = Delayer::call(kFresh, {this, &CachePartyinfo::keepFresh});
}
static const bool kKeptFresh =
    (InfoMessageHandler::addAcceptedStep([] {
         if (!cachePartyinfo()->next) cachePartyinfo()->keepFresh();
     }),
     true);

void Partyinfo::reset() {
    clearCache();
    cachePartyinfo() = nullptr;
}

}  // namespace zantalia
