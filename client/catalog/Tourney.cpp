/*
 * Holds tournaments, their numbers and the manager that lists them. A message from the server
 * passes through Tourney::fromMessage(), which refreshes a tournament the manager knows or makes a
 * new one; addTourney() then puts a new one into the list. Numbers are shared objects, one for
 * each value made through IdTourney::mk(), so ids can be compared as references. Lookups that find
 * nothing give Tourney::None(), which callers recognize by its address.
 */
#include "client/catalog/Tourney.h"

#include <algorithm>

#include "client/catalog/CasinoGame.h"
#include "client/core/PlayerReset.h"
#include "client/core/text/HelperString.h"
#include "client/core/time/Time.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"

namespace zantalia {

using namespace runtime;

constinit const Ktourneystatus Ktourneystatus::Unfinished{0};
constinit const Ktourneystatus Ktourneystatus::Entered{1};
constinit const Ktourneystatus Ktourneystatus::RanOutOfTime{2};
constinit const Ktourneystatus Ktourneystatus::UsedAllCredits{3};
constinit const Ktourneystatus Ktourneystatus::Refunded{4};
constinit const Ktourneystatus Ktourneystatus::CompletedAndPaid{5};
constinit const Ktourneyslots Ktourneyslots::Hourly{1, "Hourly"};
constinit const Ktourneyslots Ktourneyslots::Evening{2, "Evening"};

// A new status needs a place in this list as well, or its number is not found.
const Ktourneystatus& Ktourneystatus::fromValue(int value) {
    return lookup<Ktourneystatus>(
        value, {&Unfinished, &Entered, &RanOutOfTime, &UsedAllCredits, &Refunded, &CompletedAndPaid});
}

const Ktourneyslots& Ktourneyslots::fromValue(int value) { return lookup<Ktourneyslots>(value, {&Hourly, &Evening}); }

// --- numbers ---

static std::map<Long, IdTourney*>& idsAlive() {
    // Plain pointers, so the map does not keep any id alive. Each id takes its own entry out when
    // it is destroyed.
    static auto& ids = *new std::map<Long, IdTourney*>;
    return ids;
}

// Gives the living object for this number, or makes one. An id made in another way would not equal
// it, even with the same value.
Ref<IdTourney> IdTourney::mk(Long value) {
    auto found = idsAlive().find(value);
    if (found != idsAlive().end()) return Ref<IdTourney>(found->second);
    auto id = make<IdTourney>(value);
    idsAlive()[value] = id.get();
    return id;
}

IdTourney::~IdTourney() {
    auto found = idsAlive().find(value_);
    // The entry is erased only if it is this very object, so an id made without mk() cannot remove
    // the one that is registered.
    if (found != idsAlive().end() && found->second == this) idsAlive().erase(found);
}

// --- one tournament ---

Tourney& Tourney::None() {
    static const Ref<Tourney> none = make<Tourney>();
    return *none;
}

// A known tournament is changed in place, so whoever holds it sees the news. Starting credits and
// spins are set only for a new one, which is returned without being added to the manager.
Ref<Tourney> Tourney::fromMessage(const TourneyNews& news) {
    Tourney& known = TourneyMan::inst().getTourneyByID(IdTourney::mk(news.id));
    if (&known != &None()) {
        known.update(news);
        return Ref<Tourney>(&known);
    }
    auto tourney = make<Tourney>();
    tourney->update(news);
    tourney->creditsStarting = news.credits;
    tourney->cSpins = news.spins;
    return tourney;
}

// Takes over what the server tells. Scores, status and the partial flag are not touched.
void Tourney::update(const TourneyNews& news) {
    id = IdTourney::mk(news.id);
    casinogame = CasinoGame::getCasinoGameByID(news.gameID);
    coinEntry = news.bet;
    ktourneyslots = &Ktourneyslots::fromValue(news.type);
    coinPrizePool = news.total;
    cplayerCurrent = news.players;
    cplayerMax = news.most;
    cplayerCanWin = news.winners;
    dateStart = news.start;
    dateEnd = news.end;
    dateWillFinish = news.done;
    // Cleared first, or places that no longer win would keep their old prize.
    mp_rank_coin.clear();
    for (const TourneyPrize& prize : news.prizes) mp_rank_coin[prize.place] = prize.coins;
}

// The player's index in the score list, or -1 if there is no player yet or he has no score here.
int Tourney::itourneyscoreMe() const {
    const Player* me = Pcache::playerMe();
    auto found = me ? std::ranges::find(rgtourneyscore, me->getUserID(), &Tourneyscore::userid) : rgtourneyscore.end();
    return found == rgtourneyscore.end() ? -1 : int(found - rgtourneyscore.begin());
}

const Tourneyscore* Tourney::tourneyscoreMe() const {
    const int index = itourneyscoreMe();
    // Points into rgtourneyscore, so it should not be kept beyond a change of that list.
    return index < 0 ? nullptr : &rgtourneyscore[index];
}

// Both numbers are bound before either handler runs, so onScore() already finds the new credits. A
// number that is already bound is skipped without a call; null ends the listening.
void Tourney::setScoreAndCredits(const Ref<NumberTweened>& score, const Ref<NumberTweened>& credits) {
    const auto bind = [this](Ref<NumberTweened>& bound, const Ref<NumberTweened>& number, void (Tourney::*heard)()) {
        if (bound == number) return false;
        // Otherwise the old number would go on reporting to this tournament.
        if (bound) bound->removeEventListener("change", {this, heard});
        bound = number;
        if (bound) bound->listen("change", this, heard);
        return true;
    };
    const bool fScore = bind(score_, score, &Tourney::onScore);
    const bool fCredits = bind(credits_, credits, &Tourney::onCredits);
    if (fScore) onScore();
    if (fCredits) onCredits();
}

// Negative once the tournament should have finished.
double Tourney::getMillisecondsLeft() const { return double(dateWillFinish) - double(CacheSystemInfo::now()); }

std::string Tourney::formatTimeLeft(double milliseconds) {
    return HelperString::trim(Time::formatTimeLeft(milliseconds, true, false));
}

int Tourney::getHoursLeft() const { return int(dateWillFinish / kHours - CacheSystemInfo::now() / kHours); }

std::vector<std::pair<int, double>> Tourney::getRgObjectCoinPrize() const {
    std::vector<std::pair<int, double>> prizes;
    for (const auto& [place, coins] : mp_rank_coin) prizes.emplace_back(place, coins.toNumber());
    return prizes;
}

// Sends "change" on each call, even if the value stays the same.
void Tourney::setFPartialComplete(bool fPartial) {
    fPartialComplete_ = fPartial;
    dispatchEvent(Event("change"));
}

// --- all of them ---

static Ref<TourneyMan>& manager() {
    static auto& manager = *new Ref<TourneyMan>;
    if (!manager) manager = make<TourneyMan>();
    return manager;
}

TourneyMan& TourneyMan::inst() { return *manager(); }

// Puts a new manager in place of the old. A reference from inst() should not be kept across this,
// and listeners on the old manager are not carried over.
void TourneyMan::reset() { manager() = make<TourneyMan>(); }
static const PlayerReset::Entry kForgetTourneys(&TourneyMan::reset);

void TourneyMan::setTourneyPlaying(Tourney& tourney) {
    if (playing_ == &tourney) return;
    // Set before the event goes out, so that listeners already see the new tournament.
    playing_ = Ref<Tourney>(&tourney);
    dispatchEvent(Event(EVENT_TOURNEY_PLAYING_CHANGED));
}

TourneyMan::List TourneyMan::getRgTourneyInKtourney(const Ktourneyslots& kind) const {
    List found;
    for (const Ref<Tourney>& tourney : current_) {
        if (tourney->ktourneyslots != &kind) continue;
        // Partly completed ones go to the front, the latest found first: A, B (partly), C, D
        // (partly) come out as D, B, A, C.
        found.insert(tourney->fPartialComplete() ? found.begin() : found.end(), tourney);
    }
    return found;
}

// Gives None() rather than a null pointer, so the result can be used without a check but must not
// be taken for a real tournament.
Tourney& TourneyMan::find(const List& list, const Ref<IdTourney>& id) {
    auto found = std::ranges::find(list, id, [](const Ref<Tourney>& tourney) { return tourney->id; });
    return found == list.end() ? Tourney::None() : **found;
}

void TourneyMan::addTourney(const Ref<Tourney>& tourney) {
    // A number that is already listed is not added twice.
    if (&getTourneyByID(tourney->id) == &Tourney::None()) current_.push_back(tourney);
    // Goes on only if the tournament being played has the same number but is another object. Then
    // its scores, flag and status move to the new one, which takes its place without an
    // EVENT_TOURNEY_PLAYING_CHANGED.
    if (playing_ == &Tourney::None() || playing_->id != tourney->id || playing_ == tourney) return;
    tourney->rgtourneyscore = playing_->rgtourneyscore;
    tourney->setFPartialComplete(playing_->fPartialComplete());
    tourney->ktourneystatus = playing_->ktourneystatus;
    playing_ = tourney;
}

// Finished tournaments have their own list, again with each number once.
void TourneyMan::addTourneyFinished(const Ref<Tourney>& tourney) {
    if (&getTourneyFinishedByID(tourney->id) == &Tourney::None()) finished_.push_back(tourney);
}

}  // namespace zantalia
