/*
 * Keeps the list of worn charms in step with the server and with the time each has left. Changes
 * to the list end in send(), which sends the whole list, sets the timer for the next charm to run
 * out and raises "change". While a Together lives, send() only leaves a mark, so that several
 * changes make one message. Charms that could take a place stand in waiting_, from which free and
 * spent places are filled. At the start the player's auto-equip wishes are fetched before his
 * charms, because filling the places reads the list of excluded ones.
 */
#include "client/catalog/Eqtotem.h"

#include <algorithm>

#include "client/boot/Kworld.h"
#include "client/core/PlayerReset.h"
#include "client/model/Pcache.h"
#include "client/model/PlayerRequests.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/shell/ServerNews.h"

namespace zantalia {

using runtime::make;

// A scope that holds send() back. Scopes may nest: together_ counts them, and the last to end
// sends, if anything asked for it. So unequipAll with three charms asks three times, once in each
// unequip, and one message goes out. It has to be a named local, since a temporary would end at
// once.
class Eqtotem::Together {
public:
    explicit Together(Eqtotem& list) : list_(list) { ++list_.together_; }
    ~Together() {
        // The count falls before send() reads it; otherwise send() would only mark itself as
        // pending again.
        if (--list_.together_ == 0 && list_.fPending_) list_.send();
    }

private:
    Eqtotem& list_;
};

// Eqtotem waits for the reply to a read but makes no use of one to a write, and the two are
// repeated by different rules.
SreqCharmAutoEquip::SreqCharmAutoEquip(const CharmAutoEquip& wish)
    : SreqFor(MsgTag::kTagMessageCharmAutoEquip, Ksocket::Info,
              wish.action == CharmAutoEquip::kWrite ? Repeat::UntilSent : Repeat::AfterReconnect) {
    write(wish);
}

Eqtotem& Eqtotem::instance() {
    // The Ref is made with new and never deleted, so the object isn't destroyed among other
    // statics when the program ends.
    static const auto& list = *new Ref<Eqtotem>(make<Eqtotem>());
    return *list;
}

// --- what is worn ---

void Eqtotem::send() {
    // The message holds the full state and not the single change, so leaving out those in between
    // loses nothing. Outside a Together the mark falls here.
    fPending_ = together_ > 0;
    if (fPending_) return;
    std::vector<SreqSetActiveTotems::Charm> charms;
    for (const Ref<Totem>& totem : equipped_) charms.push_back({totem->def->itemid, totem->rank});
    make<SreqSetActiveTotems>(charms)->send();
    waitForEnd();
    dispatchEvent(runtime::Event("change"));
}

void Eqtotem::equip(const Ref<Totem>& totem, bool fToTheBottom) {
    totem->fEquipped = true;
    // The rank tells one charm from another. One that is worn already is neither added twice nor
    // sent again.
    if (std::ranges::find(equipped_, totem->rank, [](const auto& one) { return one->rank; }) != equipped_.end()) return;
    // The front is for the newest, and pushOut takes from the back. A call with fToTheBottom needs
    // a free place beforehand, or the charm just added could be the one to go.
    equipped_.insert(fToTheBottom ? equipped_.end() : equipped_.begin(), totem);
    while (ctotemEquipped() > ctotemMax) pushOut(*totem);
    // Now that it is worn, it must not be offered again for the next free place.
    waiting_.remove(*totem);
    send();
}

// One that is spent goes first, else the oldest. It comes back when food or a present took its place: that soon ends.
void Eqtotem::pushOut(const Totem& by) {
    // Searched from the back, so that of several spent ones the one furthest back goes.
    const auto spent =
        std::find_if(equipped_.rbegin(), equipped_.rend(), [](const auto& one) { return one->fSpent(); });
    // A Ref of its own, because remove() drops the one in equipped_ while the charm is still
    // needed for waiting_.
    const Ref<Totem> out = spent == equipped_.rend() ? equipped_.back() : *spent;
    remove(*out);
    if (!by.fSpent() && (by.def->fFood || by.useridGiftedFrom)) waiting_.add(out);
}

void Eqtotem::remove(const Totem& totem) {
    // The flag falls on the object in the list, which need not be the one passed in: a fresh list
    // from the server can bring a second object of the same rank. The caller must hold a Ref
    // itself, as erasing could otherwise free the charm whose rank is still being compared.
    std::erase_if(equipped_, [&](const Ref<Totem>& one) {
        if (one->rank == totem.rank) one->fEquipped = false;
        return one->rank == totem.rank;
    });
}

void Eqtotem::unequip(const Ref<Totem>& totem, bool fReequipDisplacedTotem) {
    totem->fEquipped = false;
    const std::size_t before = equipped_.size();
    remove(*totem);
    // It was not worn, so no place has come free and there is nothing to tell.
    if (equipped_.size() == before) return;
    const Together together(*this);
    if (fReequipDisplacedTotem && ctotemEquipped() < ctotemMax) {
        if (waiting_.fEmpty()) rebuildWaiting();
        // The charm just taken off no longer counts as equipped, so the rebuild may have picked it
        // up; without this it could go straight back on.
        waiting_.remove(*totem);
        if (const Ref<Totem> next = waiting_.getTotemToReequip()) equip(next, true);
    }
    send();
}

Totems Eqtotem::unequipAll() {
    const Together together(*this);
    // A copy, since unequip erases from equipped_ during the loop. It keeps the order in which
    // they were worn.
    const Totems before = equipped_;
    for (const Ref<Totem>& totem : before) unequip(totem, false);
    return before;
}

bool Eqtotem::hasBurnedOutTotemEquipped() const {
    return std::ranges::any_of(equipped_, [](const Ref<Totem>& totem) { return totem->fSpent(); });
}

// A spent charm counts as a free place, since pushOut gives up such a one first.
bool Eqtotem::isFull() const { return ctotemEquipped() == ctotemMax && !hasBurnedOutTotemEquipped(); }

// The charm has a place soon, or takes that of one with fewer stars.
bool Eqtotem::wouldBringLuck(const Item& item) const {
    // Half of the item's own duration, in milliseconds: for one that lasts an hour, a place that
    // comes free within 1,800,000 is soon enough.
    const double soon = item.getDurationInSeconds() * 1000.0 / 2;
    return !isFull() || std::ranges::any_of(equipped_, [&](const Ref<Totem>& totem) {
        return totem->timeLeft() < soon || totem->def->stars() < DefTotem(item).stars();
    });
}

Ref<Totem> Eqtotem::maxRatingEquipped() const {
    // Of charms with equal gems, the one nearest the front wins.
    const auto best = std::ranges::max_element(equipped_, {}, [](const auto& totem) { return totem->def->gems; });
    return best == equipped_.end() ? nullptr : *best;
}

// --- what is worn by itself ---

void Eqtotem::waitForEnd() {
    constexpr double kAtOnce = 2;
    // There is one timer at most, and the old one was set for a list that may have changed.
    if (nextEnd_) std::exchange(nextEnd_, nullptr)->cancel();
    double left = std::numeric_limits<double>::infinity();
    for (const Ref<Totem>& totem : equipped_) {
        // Spent ones are left out: one that nothing replaces stays worn, and would otherwise set
        // the timer off again and again.
        if (!totem->fSpent()) left = std::min(left, totem->timeLeft());
    }
    if (std::isfinite(left)) nextEnd_ = Delayer::call(std::max(left, kAtOnce), {this, &Eqtotem::replaceSpent});
}

// Whatever waits takes its place. A spent one that nothing replaces stays: by that the player sees that it is over.
void Eqtotem::replaceSpent() {
    {
        const Together together(*this);
        // The loop walks a copy, because remove and equip change equipped_.
        for (const Ref<Totem>& spent : Totems(equipped_)) {
            if (!spent->fSpent()) continue;
            if (waiting_.fEmpty()) rebuildWaiting();
            const Ref<Totem> next = waiting_.getTotemToReequip();
            if (!next) break;
            // The place must be free before equip adds at the back.
            remove(*spent);
            equip(next, true);
        }
    }
    // When nothing was replaced, no send() has set the timer, and the charms that still run need
    // it.
    waitForEnd();
}

// The luckiest first: the time of all of them runs.
void Eqtotem::rebuildWaiting() {
    waiting_.clear();
    if (!Pcache::playerMe() || !Pcache::playerMe()->fAutoEquipFood()) return;
    Totems mine = CacheTotemsOwned::getMyTotemsFromCache();
    // Stable, so that charms with equal stars keep their order from the cache.
    std::ranges::stable_sort(mine, std::greater(), [](const auto& totem) { return totem->def->stars(); });
    for (const Ref<Totem>& totem : mine) {
        // As long as the wishes have not been fetched, nothing is excluded.
        const bool fNever =
            autoEquip_ && std::ranges::find(autoEquip_->never, totem->def->itemid, &CharmAutoEquip::Excluded::itemid) !=
                              autoEquip_->never.end();
        const bool fEaten = totem->def->fFood || totem->def->fFoodBox;
        if (!totem->fEquipped && fEaten && !fNever) waiting_.add(totem);
    }
}

void Eqtotem::doAutoEquipTotems() {
    rebuildWaiting();
    Totems taken;
    // What is taken counts along with what is worn: with three worn, one is taken and the loop
    // ends. So the equip calls below push nothing out.
    while (ctotemEquipped() + int(taken.size()) < ctotemMax) {
        const Ref<Totem> next = waiting_.getTotemToReequip();
        if (!next) break;
        taken.push_back(next);
    }
    const Together together(*this);
    for (const Ref<Totem>& totem : taken) equip(totem);
}

void Eqtotem::onFoodSetting() {
    waiting_.clear();
    if (Pcache::playerMe()->fAutoEquipFood()) {
        getTotems({this, &Eqtotem::doAutoEquipTotems});
    }
    sendAutoEquipInfoToServer();
}

// --- the server ---

// The list of all has come anew, and what is worn is among it: whatever makes room is marked there, too.
void Eqtotem::getTotems(const runtime::Callback<void()>& onComplete) {
    CacheTotemsOwned::getTotems(
        {this, [this, onComplete] {
             for (const Ref<Totem>& totem : CacheTotemsOwned::getMyTotemsFromCache()) {
                 // The fresh object replaces the worn one of the same rank, so that equipped_ and
                 // the cache share it. Here the local list decides what is worn, whereas
                 // updateTotemsFromServer goes by the flag that came.
                 const auto worn = std::ranges::find(equipped_, totem->rank, [](const auto& one) { return one->rank; });
                 totem->fEquipped = worn != equipped_.end();
                 if (totem->fEquipped) *worn = totem;
             }
             onComplete();
         }});
}

void Eqtotem::updateTotemsFromServer(const runtime::Callback<void()>& onComplete) {
    CacheTotemsOwned::getTotems({this, [this, onComplete] {
                                     {
                                         const Together together(*this);
                                         equipped_.clear();
                                         for (const Ref<Totem>& totem : CacheTotemsOwned::getMyTotemsFromCache()) {
                                             // The limit is checked first, so that a longer list
                                             // from the server doesn't make the charms push each
                                             // other out.
                                             if (totem->fEquipped && ctotemEquipped() < ctotemMax) equip(totem);
                                         }
                                         doAutoEquipTotems();
                                         // Asked for even if nothing was put on, so that the timer
                                         // is set and "change" is raised. The message leaves at
                                         // the end of this block, before onComplete runs.
                                         send();
                                     }
                                     Player* me = Pcache::playerMe();
                                     // Listens once for each player, as reset() lowers the flag.
                                     // Without a player the flag is not touched, and a later
                                     // update can still do it.
                                     if (me && !std::exchange(fListening_, true)) {
                                         me->listen("event_food_auto_equip_changed", this, &Eqtotem::onFoodSetting);
                                     }
                                     onComplete();
                                 }});
}

void Eqtotem::updateAutoEquipInfoFromServer(const runtime::Callback<void()>& onComplete) {
    make<SreqCharmAutoEquip>(CharmAutoEquip())->send({this, [this, onComplete](SretvalOf<CharmAutoEquip>* reply) {
                                                          // Without a reply the former wishes stay, and
                                                          // onComplete runs all the same, so that start() goes
                                                          // on to the charms.
                                                          if (reply) autoEquip_ = *reply;
                                                          onComplete();
                                                      }});
}

void Eqtotem::sendAutoEquipInfoToServer() {
    // The wish is written as a whole, so it begins with what the server told: the sizes and the
    // excluded charms go back along with the new food setting.
    CharmAutoEquip wish = autoEquip_.value_or(CharmAutoEquip());
    wish.action = CharmAutoEquip::kWrite;
    wish.fFood = Pcache::playerMe()->fAutoEquipFood();
    make<SreqCharmAutoEquip>(wish)->send();
}

void Eqtotem::clearDoNotAutoEquipList() {
    // Only the copy here changes; the server learns of it with the next sendAutoEquipInfoToServer.
    if (autoEquip_) autoEquip_->never.clear();
}

// The charm may have come since the last time that anybody asked.
void Eqtotem::wear(int rank, bool fOn) {
    getTotems({this, [this, rank, fOn] {
                   for (const Ref<Totem>& totem : Totems(CacheTotemsOwned::getMyTotemsFromCache())) {
                       if (totem->rank == rank) fOn ? equip(totem) : unequip(totem, false);
                   }
               }});
}

// A charm that the player has bought for himself begins at once.
static void onBoughtCharm(Shell&, const MessageBody& body) {
    const auto reply = readRecord<PurchaseReply>(body);
    if (!reply.kserror.fSuccess()) return;
    for (const OwnedThing& charm : reply.items) Eqtotem::instance().wear(charm.rank, true);  // perhaps two for one
}
static const ServerNews::Entry kBoughtCharm(MsgTag::kTagMessageBuyCharm, &onBoughtCharm);
// A party has handed some out, or he has won or been given one.
static void onGotCharms(Shell&, const MessageBody&) {
    if (Kworld::current().fDazmora()) Eqtotem::instance().updateTotemsFromServer();
}
static const ServerNews::Entry kGotCharms[] = {
    {MsgTag::kTagMessagePartyGiftReceived, &onGotCharms}, {MsgTag::kTagMessageEarnItem, &onGotCharms}};

void Eqtotem::onLost(const std::string& type) {
    // Before the first start there is nothing to catch up on, since start() then fetches
    // everything anyway.
    if (type == ClientSocket::kTypeInfo) fLost_ = fStarted_;
}

// With a player's first connection. News of some may have been lost with one that broke.
void Eqtotem::start() {
    if (!Kworld::current().fDazmora()) return;
    // After a break only the charms are fetched again; the wishes and the listener are still
    // there.
    if (std::exchange(fLost_, false)) return updateTotemsFromServer();
    if (std::exchange(fStarted_, true)) return;
    ClientSocket::addLostListener({this, &Eqtotem::onLost});
    updateAutoEquipInfoFromServer({this, [this] { updateTotemsFromServer(); }});
}
// The comma expression gives the void call a value, so that initializing this constant registers
// the step.
static const bool kStarted = (InfoMessageHandler::addAcceptedStep([] { Eqtotem::instance().start(); }), true);

// The next player has charms of his own.
void Eqtotem::reset() {
    // A timer left running would go off among the next player's charms. together_ is not reset,
    // because each living scope counts itself down.
    if (nextEnd_) std::exchange(nextEnd_, nullptr)->cancel();
    equipped_.clear();
    waiting_.clear();
    autoEquip_.reset();
    fStarted_ = fLost_ = fListening_ = fPending_ = false;
    CacheTotemsOwned::set({});
}
static const PlayerReset::Entry kForgetCharms([] { Eqtotem::instance().reset(); });

}  // namespace zantalia
