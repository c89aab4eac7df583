#include "localworld/games/PokerTable.h"

#include <algorithm>

#include "client/core/text/StringUtils.h"
#include "client/poker/PokerNews.h"
#include "client/poker/PokerRoomData.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/World.h"
#include "localworld/answers/Charms.h"
#include "localworld/answers/Players.h"
#include "localworld/games/Wagers.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Clock;
using runtime::Json;
using runtime::Loop;
using runtime::Xml;
using Data = zantalia::PokerRoomData;
using zantalia::PokerText;
namespace poker = zantalia::poker;

constexpr char kPokerRoom[] = "card_game";
const Tag kTableNumber = Tag::kDBGroupID;  // of several with the same stakes
constexpr double kFirstHandAfter = 3000, kNextHandAfter = 8000, kResultAfter = 1500, kStreetAfter = 3000;
constexpr int kTownspeople = 3;
constexpr int kLeastBlinds = 20, kMostBlinds = 50;  // big ones, that each of them brings
// To one player: so many times the most that one of them brings, and never more than so many coins.
constexpr int kBuyinsLostADay = 3, kMostLostADay = 5000;
constexpr char kLost[] = "cards";                     // what that sum is called among those of his day
constexpr char kEnoughToday[] = "poker.told.enough";  // else he would wait for them

// Whoever sits down puts his coins where no others lie: what the disk kept him from taking along stays his.
std::string newWager() {
    static int sittings = 0;
    return "poker " + std::to_string(++sittings);
}

template <class News>
void add(Xml& batch, const News& news) {
    Xml message = batch.add("message");
    message.set("type", News::kType);
    poker::write(message, news);
}

}  // namespace

PokerStakes PokerStakes::of(const Room& room, bool fDazmora) {
    static constexpr PokerStakes kTuna{
        Data::ZT_TUNA_STAKES_MIN_BUYIN, Data::ZT_TUNA_STAKES_MAX_BUYIN, Data::ZT_TUNA_STAKES_BLIND},
        kShark{Data::ZT_SHARK_STAKES_MIN_BUYIN, Data::ZT_SHARK_STAKES_MAX_BUYIN, Data::ZT_SHARK_STAKES_BLIND},
        kWhale{Data::ZT_WHALE_STAKES_MIN_BUYIN, Data::ZT_WHALE_STAKES_MAX_BUYIN, Data::ZT_WHALE_STAKES_BLIND},
        kSmall{Data::QV_SMALL_STAKES_MIN_BUYIN, Data::QV_SMALL_STAKES_MAX_BUYIN, Data::QV_SMALL_STAKES_BLIND},
        kLarge{Data::QV_LARGE_STAKES_MIN_BUYIN, Data::QV_LARGE_STAKES_MAX_BUYIN, Data::QV_LARGE_STAKES_BLIND};
    const int mode = room.details().getInteger(Tag::kTagCustomGame2);
    for (const bool fFree : {false, true}) {
        const int id = fFree ? mode - Data::FREE_CHIPS : mode;
        PokerStakes stakes{};
        if (id == Data::ZT_TUNA_STAKES_ID && !fDazmora) stakes = kTuna;
        if (id == Data::ZT_SHARK_STAKES_ID) stakes = kShark;
        if (id == Data::ZT_WHALE_STAKES_ID) stakes = kWhale;
        if (id == Data::QV_SMALL_STAKES_ID) stakes = kSmall;
        if (id == Data::QV_LARGE_STAKES_ID) stakes = kLarge;
        stakes.fFree = fFree;
        if (stakes.mostBuyin) return stakes;
    }
    return fDazmora ? kSmall : kTuna;
}

PokerTable::PokerTable(World& world, Room& room, const Json& townspeople)
    : world_(world), room_(room), townspeople_(townspeople), stakes_(PokerStakes::of(room_, world.isDazmora())) {}

// --- people ---

int PokerTable::seatOf(int id) const {
    const auto found =
        std::ranges::find_if(seats_, [&](const auto& seat) { return seat && seat->id == id && !seat->fGone; });
    return found == seats_.end() ? -1 : int(found - seats_.begin());
}

int PokerTable::freeSeat() const {
    const auto found = std::ranges::find_if(seats_, [](const auto& seat) { return !seat; });
    return found == seats_.end() ? -1 : int(found - seats_.begin());
}

int PokerTable::countTownspeople() const {
    return int(std::ranges::count_if(seats_, [](const auto& seat) { return seat && seat->townsman; }));
}

void PokerTable::arrived(const Person& player) {
    inviteTownspeople();
    if (isEmptyHanded(player.account)) tellNews(world_, player.id(), kEnoughToday);
}

bool PokerTable::waitsFor(const Person& player) {
    listeners_.erase(player.id());
    return seatOf(player.id()) >= 0;
}

bool PokerTable::left(const Person& player) {
    listeners_.erase(player.id());
    if (const int seat = seatOf(player.id()); seat >= 0) standUp(seat);
    const auto isAwaited = [](const auto& seat) { return seat && !seat->townsman && !seat->fGone; };
    if (std::ranges::any_of(room_.people(), &Person::fPlayer) || std::ranges::any_of(seats_, isAwaited)) {
        inviteTownspeople();  // they may have kept away from him alone, or given him their seats
        return true;
    }
    // A player who is all in and has gone sees the end of it in his purse.
    while (round_ && !round_->isOver()) {
        if (!round_->turn()) {
            round_->nextStreet();
        } else if (const std::optional<int> raise = townsmansChoice()) {
            round_->stay(*raise);
        } else {
            round_->fold(*round_->turn());
        }
    }
    if (round_) finish();
    for (int seat = 0; seat < kSeats; ++seat) {
        if (seats_[std::size_t(seat)]) sendHome(seat);
    }
    Loop::get().cancel(call_);
    return false;
}

void PokerTable::heard(const Person& player, const Xml& message) {
    const std::string kind = message["type"];
    const int seat = seatOf(player.id());
    if (kind == "table") {
        Xml batch = Xml::make("messages");
        addTable(batch, player, std::string(message["sessionID"]).empty());
        send(player, batch);
    } else if (kind == poker::Buyin::kType && seat < 0) {
        world_.store().putsBack(seats_);
        buyIn(player, poker::read<poker::Buyin>(message).chipCount);
    } else if (kind == poker::Rebuyin::kType && seat >= 0) {
        world_.store().putsBack(seats_);
        buyMore(player, poker::read<poker::Rebuyin>(message).chipCount);
    } else if (round_ && round_->turn() == seat) {
        if (kind == "timeout") act(std::nullopt);
        if (kind != poker::Choice::kType) return;
        const auto choice = poker::read<poker::Choice>(message);
        act(choice.fold == 1 ? std::nullopt : std::optional(std::max(0, choice.raise)));
    }
}

// Who sits here may be called otherwise now.
void PokerTable::heard(const Message& message) {
    if (message.getTag() != MsgTag::kTagMessagePlayerInfo) return;
    const int seat = seatOf(readRecord<zantalia::PersonInfo>(message).userid);
    if (seat < 0) return;
    Sitter& sitter = *seats_[std::size_t(seat)];
    const std::string& name = world_.account(sitter.id)->name;
    if (std::exchange(sitter.name, name) != name) tell([&](Xml& batch, int) { addStatus(batch, seat); });
}

void PokerTable::buyIn(const Person& player, int chips) {
    // Who was all in when he went, and is back before the end, finds his place and his cards.
    const auto left = std::ranges::find_if(seats_, [&](const auto& one) { return one && one->id == player.id(); });
    const bool fBack = left != seats_.end();
    const int seat = fBack ? int(left - seats_.begin()) : freeSeat();
    if (seat < 0) return refuse(player, "All seats are taken.");
    if (chips <= 0 || chips > stakes_.mostBuyin) return refuse(player, "Nobody sits down with so many chips.");
    const int bought = fBack ? std::min(chips, roomFor(seat)) : chips;
    const std::string wager = fBack ? (*left)->wager : newWager();
    if (!stakes_.fFree) {
        if (!mayGamble(world_, player.account)) return refuse(player, "This table plays for coins.");
        if (chips < stakes_.leastBuyin || (bought && !world_.wagers().take(player.id(), wager, bought)))
            return refuse(player, "You do not have enough coins to buy in.");
    }
    if (fBack) {
        (*left)->fGone = false;
        (*left)->chips += bought;
    } else {
        sit(seat, {.id = player.id(), .name = player.account.name, .chips = bought, .wager = wager});
    }
    Xml batch = Xml::make("messages");
    addAllStatus(batch);
    if (round_) addHand(batch, player.id());
    send(player, batch);
    if (!round_) inviteTownspeople();  // else they play to the end of the hand
}

// How many chips he may buy beside those that he has.
int PokerTable::roomFor(int seat) const {
    const Sitter& sitter = *seats_[std::size_t(seat)];
    const int has = sitter.chips + (sitter.fInHand ? round_->player(seat).chips : 0);
    return std::max(0, stakes_.mostBuyin - has);
}

// The player may have asked for chips a hand ago, and bought something else since: he gets as many as he can pay. Or he
// has said meanwhile that he is under age. Who is refused is told to leave, so nobody is who still has chips.
void PokerTable::buyMore(const Person& player, int wanted) {
    const int seat = seatOf(player.id()), room = std::min(wanted, roomFor(seat));
    Sitter& sitter = *seats_[std::size_t(seat)];
    if (room <= 0) return;
    const int chips = stakes_.fFree ? room : int(std::min<std::int64_t>(room, player.account.coins));
    const bool fPaid =
        stakes_.fFree || (mayGamble(world_, player.account) && world_.wagers().take(player.id(), sitter.wager, chips));
    if (!fPaid) {
        if (sitter.chips == 0 && !sitter.fInHand) refuse(player, "You do not have enough coins to rebuy.");
        return;
    }
    sitter.chips += chips;
    if (sitter.fInHand) return;  // they count from the next hand on
    tell([&](Xml& batch, int) { addStatus(batch, seat); });
    startSoon();
}

void PokerTable::sit(int seat, const Sitter& sitter) {
    seats_[std::size_t(seat)] = sitter;
    tell([&](Xml& batch, int) { addStatus(batch, seat); });
    startSoon();
}

void PokerTable::standUp(int seat) {
    const Sitter sitter = *seats_[std::size_t(seat)];
    int chips = sitter.chips;
    std::optional<int> before;
    std::optional<PokerRound::Action> action;
    if (sitter.fInHand) {
        const PokerRound::Player& hand = round_->player(seat);
        // Who has nothing more to decide has a right to the end of the hand.
        if (hand.isPlaying() && (hand.chips == 0 || round_->isOver() || !round_->turn()) && !sitter.townsman) {
            seats_[std::size_t(seat)]->fGone = true;
            return;
        }
        chips += hand.chips;
        before = round_->turn();
        if (hand.isPlaying()) action = round_->fold(seat);
        if (!sitter.townsman && !stakes_.fFree) leftInPot_.emplace_back(seat, sitter);
    }
    seats_[std::size_t(seat)].reset();
    const bool fMoves = action && before && round_->turn() != before;
    const bool fStreet = fMoves && !round_->isOver() && !round_->turn();
    if (fStreet) round_->nextStreet();
    tell([&](Xml& batch, int listener) {
        add(batch, poker::PlayerLeft{sitter.id, seat});
        if (fStreet) addStreet(batch);
        if (fMoves) addTurn(batch, listener);
    });
    if (fMoves) goOn(fStreet);
    if (sitter.townsman || stakes_.fFree) return;
    world_.wagers().pay(sitter.id, sitter.wager, chips);
    // What he leaves in the pot is his until the hand has a winner: the world may end before.
    if (sitter.fInHand) world_.wagers().note(sitter.wager, {{sitter.id, round_->player(seat).paid}});
}

// What the town loses to one player a day, at most.
int PokerTable::mostLost() const {
    if (stakes_.fFree) return INT_MAX;
    return int(std::min<std::int64_t>(
        kBuyinsLostADay * kMostBlinds * 2 * stakes_.smallBlind, coinsHere(world_, kMostLostADay)));
}

// How much of that is left for him. What the town has won from him it may lose again.
std::int64_t PokerTable::mayLoseTo(const Account& player) const {
    return mostLost() - (stakes_.fFree ? 0 : today(player, kLost));
}

bool PokerTable::isEmptyHanded(const Account& player) const { return mayLoseTo(player) < 2 * stakes_.smallBlind; }

// As many as make a good game, and leave each player a seat. They go when somebody sits down who has won enough from
// them; while he looks on, they play with the others.
void PokerTable::inviteTownspeople() {
    int players = 0, welcome = 0;
    std::int64_t mayLose = INT_MAX, toOnlookers = INT_MAX;
    const Person* winner = nullptr;
    for (const Ref<Person>& person : room_.people()) {
        if (!person->fPlayer) continue;
        ++players;
        const bool fSits = seatOf(person->id()) >= 0;
        if (!isEmptyHanded(person->account)) {
            ++welcome;
            std::int64_t& least = fSits ? mayLose : toOnlookers;
            least = std::min(least, mayLoseTo(person->account));
        } else if (fSits) {
            winner = person.get();
        }
    }
    if (mayLose == INT_MAX) mayLose = toOnlookers;  // one of them may soon sit down
    Loop::get().cancel(lookAgain_);
    if (players == 0) return;  // the last one has gone, or is on his way back
    // At dear tables they have enough for one or two.
    const int good = int(std::clamp<std::int64_t>(mayLose / stakes_.leastBuyin, 1, kTownspeople));
    const int wanted = winner || !welcome ? 0 : std::min(good, std::max(0, kSeats - players));
    if (winner && countTownspeople()) {
        for (const Ref<Person>& person : room_.people()) {
            if (person->fPlayer && !isEmptyHanded(person->account))
                tellNews(world_, person->id(), "poker.told.others", {world_.nameOf(winner->account)});
        }
    }
    for (int seat = kSeats - 1; seat >= 0; --seat) {
        const auto& sitter = seats_[std::size_t(seat)];
        if (!sitter || !sitter->townsman) continue;
        if (countTownspeople() > wanted || !room_.person(sitter->id)) sendHome(seat);
    }
    const int share = int(std::min<std::int64_t>(mayLose, INT_MAX) / std::max(1, wanted));
    while (countTownspeople() < wanted && invite(share)) {
    }
    if (!round_) putAside(mayLose, share);
    // Just now all townspeople may be out. Between hands the player would wait for ever.
    constexpr double kLooksAgain = kMinutes;
    lookAgain_ = Loop::get().callAt(Clock::now() + kLooksAgain, {this, [this] {
                                                                     if (!round_) inviteTownspeople();
                                                                 }});
}

// Whoever wins all that they have on the table has won no more than they may lose to him.
void PokerTable::putAside(std::int64_t mayLose, int share) {
    for (const auto& sitter : seats_) {
        if (sitter && sitter->townsman) mayLose -= sitter->chips;
    }
    for (auto& sitter : seats_) {
        if (mayLose < 0 && sitter && sitter->townsman) sitter->chips = std::min(sitter->chips, share);
    }
}

bool PokerTable::invite(int mostChips) {
    constexpr double kAtTheLatest = 12 * kHours;
    const int seat = freeSeat();
    if (seat < 0) return false;
    if (tired_.size() + std::size_t(countTownspeople()) >= townspeople_.size()) tired_.clear();
    const std::size_t count = townspeople_.size(), first = Chance::below(count);
    for (std::size_t i = 0; i < count; ++i) {
        const Json& one = townspeople_[(first + i) % count];
        const int id = int(one["user"].integer());
        if (tired_.contains(id) || seatOf(id) >= 0) continue;
        const auto& slots = room_.plan().slots;
        const Spot* place = std::size_t(seat) < slots.size() ? &slots[std::size_t(seat)].at : nullptr;
        if (!world_.inhabitants().goOut(id, Ref<Room>(&room_), Clock::now() + kAtTheLatest, place)) continue;
        const int chips = (kLeastBlinds + Chance::below(kMostBlinds + 1 - kLeastBlinds)) * 2 * stakes_.smallBlind;
        sit(seat, {.id = id, .name = world_.account(id)->name, .chips = std::min(chips, mostChips), .townsman = &one});
        return true;
    }
    return false;
}

void PokerTable::sendHome(int seat) {
    const int id = seats_[std::size_t(seat)]->id;
    standUp(seat);
    if (room_.person(id)) world_.inhabitants().comeHome(id);  // else he goes about with others, or has a date
}

// Townspeople without chips buy new ones once, and say good night the next time. Somebody says something.
void PokerTable::comfortLosers(const PokerRound::Chips& takes) {
    bool fSpoke = false;
    for (int seat = 0; seat < kSeats; ++seat) {
        auto& sitter = seats_[std::size_t(seat)];
        if (!sitter || !sitter->townsman) continue;
        const Person* townsman = room_.person(sitter->id);
        const bool fOut = sitter->chips == 0, fGoes = fOut && sitter->buyins > 1;
        const int take = takes[std::size_t(seat)];
        if (townsman && !fSpoke && (fGoes || (take != 0 && Chance::part() < 0.12))) {
            townsman->chat((*sitter->townsman)[fGoes ? "goes" : take > 0 ? "won" : "lost"].text());
            fSpoke = true;
        }
        if (!fOut) continue;
        if (fGoes) {
            tired_.insert(sitter->id);
            sendHome(seat);
        } else {
            ++sitter->buyins;
            sitter->chips = kLeastBlinds * 2 * stakes_.smallBlind;
        }
    }
}

// --- the hand ---

void PokerTable::next(double milliseconds, void (PokerTable::*step)()) {
    Loop::get().cancel(call_);
    calledAt_ = Clock::now() + milliseconds;
    call_ = Loop::get().callAt(calledAt_, {this, [this, step] {
                                               call_ = 0;
                                               (this->*step)();
                                           }});
}

void PokerTable::startIn(double milliseconds) { next(milliseconds, &PokerTable::start); }

// The first hand begins once the chips are paid for.
void PokerTable::startSoon() {
    world_.store().whenKept([self = Ref<PokerTable>(this)] {
        if (!self->round_ && !self->call_) self->startIn(kFirstHandAfter);
    });
}

void PokerTable::start() {
    PokerRound::Chips chips{};
    int players = 0, all = 0;
    for (int seat = 0; seat < kSeats; ++seat) {
        const auto& sitter = seats_[std::size_t(seat)];
        if (!sitter || sitter->chips == 0) continue;
        chips[std::size_t(seat)] = sitter->chips;
        ++all;
        players += !sitter->townsman;
    }
    if (all < 2 || players == 0) return;  // whoever sits down next begins it
    do dealer_ = PokerRound::after(dealer_);
    while (chips[std::size_t(dealer_)] == 0);
    round_ = std::make_unique<PokerRound>(chips, dealer_, stakes_.smallBlind, deck_);
    for (auto& sitter : seats_) {
        if (!sitter) continue;
        sitter->fInHand = sitter->chips > 0;
        sitter->chips = 0;
    }
    tell([&](Xml& batch, int listener) {
        addAllStatus(batch);
        addHand(batch, listener);
    });
    goOn(true);
}

void PokerTable::goOn(bool fNewCards) {
    constexpr double kQuickest = 1200, kSlowest = 4000, kLooksAtCards = 2500;
    if (round_->isOver()) return next(fNewCards ? kStreetAfter : kResultAfter, &PokerTable::finish);
    if (!round_->turn()) return next(kStreetAfter, &PokerTable::turnCards);
    if (!seats_[std::size_t(*round_->turn())]->townsman) return next(kTurnTime, &PokerTable::timeIsUp);
    next(Chance::between(kQuickest, kSlowest) + (fNewCards ? kLooksAtCards : 0), &PokerTable::think);
}

std::optional<int> PokerTable::townsmansChoice() {
    const Sitter& townsman = *seats_[std::size_t(*round_->turn())];
    if (!room_.person(townsman.id)) return std::nullopt;  // somebody has asked him along
    const Json& temper = *townsman.townsman;
    const PokerMind mind{temper["care"].number(), temper["nerve"].number(), temper["bluff"].number()};
    return mind.choose(*round_);
}

void PokerTable::timeIsUp() { act(round_->limits().call == 0 ? std::optional(0) : std::nullopt, true); }

void PokerTable::think() { act(townsmansChoice()); }

void PokerTable::act(std::optional<int> raise, bool fTimeout) {
    const PokerRound::Action action = raise ? round_->stay(*raise) : round_->fold(*round_->turn());
    const bool fStreet = !round_->isOver() && !round_->turn();
    if (fStreet) round_->nextStreet();
    tell([&](Xml& batch, int listener) {
        if (fTimeout) add(batch, poker::TurnTimeout());
        addAction(batch, action);
        addStatus(batch, action.seat);
        if (fStreet) addStreet(batch);
        addTurn(batch, listener);
    });
    goOn(fStreet);
}

void PokerTable::turnCards() {
    round_->nextStreet();
    tell([&](Xml& batch, int listener) {
        addStreet(batch);
        addTurn(batch, listener);
    });
    goOn(true);
}

// What each has won or lost. To what comes from the town, the house adds what luck brings; among friends coins only
// change owners.
PokerTable::Takes PokerTable::takes() const {
    Takes takes{.all = round_->winnings()};
    std::int64_t won = 0, wonByTown = 0, lostByPlayers = 0;
    for (int seat = 0; seat < kSeats; ++seat) {
        const auto& sitter = seats_[std::size_t(seat)];
        int& take = takes.all[std::size_t(seat)];
        take = sitter && sitter->fInHand ? take - round_->player(seat).paid : 0;
        won += std::max(0, take);
        if (sitter && sitter->townsman) {
            wonByTown += std::max(0, take);
        } else {
            lostByPlayers += std::max(0, -take);
        }
    }
    for (const auto& [seat, player] : leftInPot_) lostByPlayers += round_->player(seat).paid;
    // Nobody wins when all of the town go home in the middle of a hand: what others have left there is the town's.
    const auto partOfTown = [&](int take) {
        return won ? int(std::int64_t(take) * (take > 0 ? won - lostByPlayers : wonByTown) / won) : take;
    };
    for (const auto& [seat, player] : leftInPot_) takes.fromTown[player.id] += partOfTown(-round_->player(seat).paid);
    for (int seat = 0; seat < kSeats; ++seat) {
        const auto& sitter = seats_[std::size_t(seat)];
        int& take = takes.all[std::size_t(seat)];
        if (!take || sitter->townsman) continue;
        const int fromTown = partOfTown(take);
        const Account* player = take > 0 ? world_.accounts().find(sitter->id) : nullptr;
        const int luck = player ? int(withLuck(fromTown, luckOf(world_, *player))) - fromTown : 0;
        take += luck;
        takes.fromTown[sitter->id] += fromTown + luck;
    }
    return takes;
}

// Who has won enough from the town reads why its people go, unless he has gone himself.
void PokerTable::countLost(const std::map<int, int>& fromTown) {
    if (stakes_.fFree) return;
    for (const auto& [id, lost] : fromTown) {
        Account* player = lost ? world_.accounts().find(id) : nullptr;
        if (!player) continue;
        const bool fHadEnough = isEmptyHanded(*player);
        world_.accounts().change(*player, [lost](Account& changed) { addToday(changed, kLost, lost); });
        if (!fHadEnough && isEmptyHanded(*player) && seatOf(id) >= 0) tellNews(world_, id, kEnoughToday);
    }
}

// One change. Where it can't be kept, as the disk is full, the hand ends once there is room.
void PokerTable::finish() {
    constexpr double kTriesAgain = 5000;
    const Takes takes = this->takes();
    world_.store().together([&] {
        world_.store().onUndo([self = Ref<PokerTable>(this), seats = seats_, left = leftInPot_, round = round_] {
            self->seats_ = seats;
            self->leftInPot_ = left;
            self->round_ = round;
            self->next(kTriesAgain, &PokerTable::finish);
        });
        payOut(takes);
    });
    comfortLosers(takes.all);
    inviteTownspeople();
    startIn(kNextHandAfter);
}

void PokerTable::payOut(const Takes& takes) {
    for (int seat = 0; seat < kSeats; ++seat) {
        auto& sitter = seats_[std::size_t(seat)];
        if (!sitter || !sitter->fInHand) continue;
        const PokerRound::Player& hand = round_->player(seat);
        sitter->chips += hand.chips + hand.paid + takes.all[std::size_t(seat)];
    }
    for (const auto& [seat, player] : leftInPot_) {
        const int lying = world_.wagers().lying(player.id, player.wager);
        world_.wagers().note(player.wager, {{player.id, lying - round_->player(seat).paid}});
    }
    leftInPot_.clear();
    for (int seat = 0; seat < kSeats && !stakes_.fFree; ++seat) {
        const auto& sitter = seats_[std::size_t(seat)];
        if (sitter && !sitter->townsman) world_.wagers().note(sitter->wager, {{sitter->id, sitter->chips}});
    }
    tell([&](Xml& batch, int listener) { addResults(batch, listener, takes.all); });
    countLost(takes.fromTown);
    round_.reset();
    for (int seat = 0; seat < kSeats; ++seat) {
        auto& sitter = seats_[std::size_t(seat)];
        if (!sitter) continue;
        sitter->fInHand = false;
        if (!std::exchange(sitter->fGone, false)) continue;
        const int id = sitter->id, chips = sitter->chips;
        standUp(seat);
        if (!stakes_.fFree) {
            tellNews(world_, id, chips ? "poker.told.won" : "poker.told",
                     {zantalia::StringUtils::formatInteger(chips, ",")});
        }
    }
}

// --- what the players hear ---

void PokerTable::send(const Person& player, const Xml& batch) const {
    const PokerText text{batch.write(Xml::Layout::OneLine)};
    if (player.town) player.town->send(*messageWith(MsgTag::kTagMessageCustomGame1, text));
}

void PokerTable::tell(const Write& write) const {
    for (const int listener : listeners_) {
        const Person* player = room_.person(listener);
        if (!player) continue;
        Xml batch = Xml::make("messages");
        write(batch, listener);
        send(*player, batch);
    }
}

void PokerTable::refuse(const Person& player, const std::string& why) const {
    Xml batch = Xml::make("messages");
    add(batch, poker::Error{why});
    send(player, batch);
}

// Whose program begins here hears who he is, too, and how the hand stands if he was away for a moment only.
void PokerTable::addTable(Xml& batch, const Person& player, bool fBegins) {
    constexpr int kLeast = 4;
    listeners_.insert(player.id());
    if (fBegins) add(batch, poker::Login{player.id(), player.account.name});
    add(batch, poker::TableNews{0, stakes_.smallBlind, stakes_.mostBuyin, stakes_.fFree});
    if (fBegins && seatOf(player.id()) >= 0) {
        addAllStatus(batch);
        if (round_) addHand(batch, player.id(), std::max(kLeast, int((calledAt_ - Clock::now()) / 1000)));
    }
    poker::FreeSeats free;
    for (int seat = 0; seat < kSeats; ++seat) {
        if (!seats_[std::size_t(seat)]) free.seat.push_back(seat);
    }
    add(batch, free);
}

void PokerTable::addStatus(Xml& batch, int seat, bool fPaidOut) const {
    enum { kWaits, kPlays, kFolded };
    const Sitter& sitter = *seats_[std::size_t(seat)];
    const PokerRound::Player hand = sitter.fInHand ? round_->player(seat) : PokerRound::Player();
    const poker::Chips chips{fPaidOut ? 0 : hand.paid, sitter.chips + (fPaidOut ? 0 : hand.chips + hand.paid)};
    const int status = !sitter.fInHand ? kWaits : hand.fFolded ? kFolded : kPlays;
    add(batch, poker::PlayerNews{sitter.id, sitter.name, seat, chips, "n/a", std::to_string(status)});
}

void PokerTable::addAllStatus(Xml& batch, bool fPaidOut) const {
    for (int seat = 0; seat < kSeats; ++seat) {
        if (seats_[std::size_t(seat)]) addStatus(batch, seat, fPaidOut);
    }
}

void PokerTable::addAction(Xml& batch, const PokerRound::Action& action) const {
    add(batch,
        zantalia::PokerStatus{
            .playerID = seats_[std::size_t(action.seat)]->id,
            .playerRaise = action.raise,
            .playerFold = action.fFold,
            .playerCall = action.call,
            .playerAllIn = action.fAllIn});
}

void PokerTable::addStreet(Xml& batch) const {
    add(batch, poker::Round{round_->dealer(), round_->street()});
    add(batch, poker::CommunityCards{round_->table()});
}

void PokerTable::addHand(Xml& batch, int listener, int secondsLeft) const {
    addStreet(batch);
    const int seat = seatOf(listener);
    const bool fPlays = seat >= 0 && seats_[std::size_t(seat)]->fInHand;
    add(batch, poker::YourCards{fPlays ? round_->player(seat).cards : poker::Cards()});
    addTurn(batch, listener, secondsLeft);
}

void PokerTable::addTurn(Xml& batch, int listener, int secondsLeft) const {
    const int inTurn = round_->turn().value_or(-1);
    add(batch, poker::Turn{inTurn, round_->pot(), secondsLeft, round_->street()});
    if (inTurn < 0 || inTurn != seatOf(listener)) return;
    const PokerRound::Limits may = round_->limits();
    add(batch,
        poker::ValidTurns{secondsLeft, {may.call, may.minRaise, may.maxRaise, 2 * stakes_.smallBlind, may.allIn}});
}

void PokerTable::addResults(Xml& batch, int listener, const PokerRound::Chips& takes) const {
    addAllStatus(batch, true);
    for (int seat = 0; seat < kSeats; ++seat) {
        const PokerRound::Player& hand = round_->player(seat);
        if (!seats_[std::size_t(seat)] || !hand.isPlaying() || !round_->isDecidedByCards()) continue;
        const PokerHand best = round_->handOf(seat);
        add(batch,
            poker::ShownCards{
                .userID = seats_[std::size_t(seat)]->id,
                .rank = best.kind,
                .numRelevant = best.relevantCards(),
                .pot = round_->pot(),
                .cards = {hand.cards},
                .hand = {{best.cards.begin(), best.cards.end()}}});
    }
    for (int seat = 0; seat < kSeats; ++seat) {
        const auto& sitter = seats_[std::size_t(seat)];
        if (!sitter || !sitter->fInHand) continue;
        add(batch, poker::Result{sitter->id, takes[std::size_t(seat)], round_->player(seat).paid});
    }
    const int own = seatOf(listener);
    if (own >= 0 && seats_[std::size_t(own)]->chips == 0) add(batch, poker::OutOfChips());
}

// --- all tables ---

static Ref<PokerTable> tableIn(const Room& room) {
    return Ref<PokerTable>(room.path() == kPokerRoom ? static_cast<PokerTable*>(room.life.get()) : nullptr);
}

// Where he sits whose next program hasn't arrived yet.
static Ref<Room> awaitedIn(const Person& player) {
    const Ref<PokerTable> table = player.left ? tableIn(*player.left) : nullptr;
    return table && table->waitsFor(player) ? player.left : nullptr;
}

// Which of the tables with these stakes he comes to. Whoever comes once six are there finds the next one. Who is at one
// of them stays there.
static RoomDetails cardTableOf(World& world, const Person& player, RoomDetails wished) {
    // Behind a door one plays for the lowest stakes, and it names none.
    const int stakes = wished.getInteger(Tag::kTagCustomGame2);
    if (stakes == Data::ZT_TUNA_STAKES_ID || stakes == Data::QV_SMALL_STAKES_ID) wished.remove(Tag::kTagCustomGame2);
    const auto detailsOf = [&](int number) {
        RoomDetails details = wished;
        details.remove(kTableNumber);
        if (number) details.add({kTableNumber, zantalia::Types::INTEGER, number});
        return details;
    };
    const auto isFull = [&](int number) {
        const Ref<Room> room = world.room(kPokerRoom, 0, detailsOf(number));
        return room && std::ranges::count_if(room->people(), &Person::fPlayer) >= PokerRound::kSeats;
    };
    const Ref<Room> here = player.room() ? Ref<Room>(player.room()) : awaitedIn(player);
    const int own = here ? here->details().getInteger(kTableNumber) : 0;
    if (here && world.room(kPokerRoom, 0, detailsOf(own)) == here) return detailsOf(own);
    int number = wished.getInteger(kTableNumber);
    if (isFull(number)) number = 0;
    while (isFull(number)) ++number;
    return detailsOf(number);
}

static void leaveTable(const Person& player, const Ref<Room>& room) {  // which may go with its last guest
    const Ref<PokerTable> table = tableIn(*room);
    if (table && !table->left(player)) room->life = nullptr;
}

static const World::Entry kPokerAnswers([](World& world) {
    const auto waitNoLonger = [](const Person& player) {
        const Ref<Room> seat = awaitedIn(player);
        if (seat && seat != player.room()) leaveTable(player, seat);
    };
    world.onBegin([](const Person& player, const Room&) { return awaitedIn(player); });
    world.onPresence([waitNoLonger](const Person& player, bool fHere) {
        if (!fHere && !player.fGoesOn) waitNoLonger(player);
    });
    world.onRoom(kPokerRoom, [&world](const Person& player, const RoomDetails& wished) {
        return cardTableOf(world, player, wished);
    });
    world.onArrival([&world, waitNoLonger, plan = world.plan("poker")](Person& player) {
        waitNoLonger(player);
        Room& room = *player.room();
        if (room.path() != kPokerRoom) return;
        if (!room.life) room.life = runtime::make<PokerTable>(world, room, plan["people"]);
        tableIn(room)->arrived(player);
    });
    world.onDeparture([](const Person& player, Room& room) {
        if (awaitedIn(player) != &room) leaveTable(player, Ref<Room>(&room));
    });
    world.on(kPokerRoom, MsgTag::kTagMessageCustomGame1, [](Connection& by, const Question<PokerText>& asked) {
        const Ref<PokerTable> table = tableIn(*by.person()->room());
        if (!table) return;
        const Xml batch = Xml::parse(asked.text);
        for (const Xml& message : batch.children("message")) table->heard(*by.person(), message);
    });
});

}  // namespace localworld
