#include "localworld/games/PokerRound.h"

#include <algorithm>

namespace localworld {

PokerRound::PokerRound(const Chips& chips, int dealer, int smallBlind, Deck& deck)
    : deck_(deck), dealer_(dealer), bigBlind_(2 * smallBlind), lastRaise_(bigBlind_) {
    deck_.shuffle();
    for (int seat = 0; seat < kSeats; ++seat) {
        at(seat).chips = chips[std::size_t(seat)];
        at(seat).fIn = at(seat).chips > 0;
        if (at(seat).fIn) at(seat).cards = deck_.draw(2);
    }
    // Of two, the dealer himself pays the small blind.
    const int small = playing() == 2 ? dealer_ : nextIn(dealer_), big = nextIn(small);
    pay(small, smallBlind);
    pay(big, bigBlind_);
    bet_ = bigBlind_;
    findTurn(big);
}

int PokerRound::playing() const { return int(std::ranges::count_if(players_, &Player::isPlaying)); }

int PokerRound::nextIn(int seat) const {
    do seat = after(seat);
    while (!player(seat).isPlaying());
    return seat;
}

int PokerRound::pot() const {
    int sum = 0;
    for (const Player& one : players_) sum += one.paid;
    return sum;
}

int PokerRound::pay(int seat, int chips) {
    Player& one = at(seat);
    const int paid = std::min(chips, one.chips);
    one.chips -= paid;
    one.paid += paid;
    one.bet += paid;
    return paid;
}

// A blind or bet counts in full, though he who made it had less. When nobody else can act any more, what the others
// have really put in is enough.
int PokerRound::toMatch(int seat) const {
    int highest = 0;
    bool fOthers = false;
    for (int other = 0; other < kSeats; ++other) {
        if (other == seat || !player(other).fIn) continue;
        highest = std::max(highest, player(other).bet);
        fOthers |= player(other).mayAct();
    }
    return std::max(fOthers ? bet_ : std::min(bet_, highest), player(seat).bet);
}

void PokerRound::findTurn(int from) {
    turn_.reset();
    if (playing() < 2) return;
    const auto able = std::ranges::count_if(players_, &Player::mayAct);
    for (int i = 0, seat = after(from); i < kSeats; ++i, seat = after(seat)) {
        const Player& one = player(seat);
        if (!one.mayAct()) continue;
        if (one.bet < toMatch(seat) || (!one.fActed && able > 1)) {
            turn_ = seat;
            return;
        }
    }
}

PokerRound::Limits PokerRound::limits() const {
    if (!turn_) return {};
    const Player& me = player(*turn_);
    const int level = toMatch(*turn_);
    int reach = 0;
    for (int other = 0; other < kSeats; ++other) {
        const Player& one = player(other);
        if (other != *turn_ && one.mayAct()) reach = std::max(reach, one.bet + one.chips - level);
    }
    Limits limits{.call = std::min(level - me.bet, me.chips), .minRaise = lastRaise_};
    // Who has acted answers a raise that was none in full, but doesn't raise again.
    limits.maxRaise = me.fActed ? 0 : std::min(me.chips - limits.call, reach);
    limits.allIn = limits.maxRaise > 0 ? limits.call + limits.maxRaise : me.chips;
    return limits;
}

PokerRound::Action PokerRound::stay(int raise) {
    const Limits may = limits();
    const int seat = turn_.value();
    if (raise > 0) raise = std::clamp(raise, std::min(may.minRaise, may.maxRaise), may.maxRaise);
    Player& me = at(seat);
    const int level = toMatch(seat);
    pay(seat, may.call + std::max(raise, 0));
    if (raise > 0) {
        bet_ = level + raise;
        if (raise >= lastRaise_) {
            lastRaise_ = raise;
            for (Player& other : players_) other.fActed = false;
        }
    }
    me.fActed = true;
    findTurn(seat);
    return {.seat = seat, .call = may.call, .raise = std::max(raise, 0), .fAllIn = me.chips == 0};
}

PokerRound::Action PokerRound::fold(int seat) {
    at(seat).fFolded = true;
    if (turn_) findTurn(turn_ == seat ? seat : (*turn_ + kSeats - 1) % kSeats);
    return {.seat = seat, .fFold = true};
}

bool PokerRound::isOver() const { return playing() < 2 || (!turn_ && street_ == kStreets - 1); }

void PokerRound::nextStreet() {
    ++street_;
    for (PlayingCard card : deck_.draw(street_ == 1 ? 3 : 1)) table_.push_back(card);
    for (Player& one : players_) {
        one.bet = 0;
        one.fActed = false;
    }
    bet_ = 0;
    lastRaise_ = bigBlind_;
    findTurn(dealer_);
}

PokerHand PokerRound::handOf(int seat) const {
    std::vector<PlayingCard> cards = player(seat).cards;
    cards.insert(cards.end(), table_.begin(), table_.end());
    return PokerHand::best(cards);
}

void PokerRound::share(int pot, int level, Chips& won) const {
    std::vector<int> winners;
    PokerHand best;
    for (int i = 0, seat = after(dealer_); i < kSeats; ++i, seat = after(seat)) {
        if (!player(seat).isPlaying() || player(seat).paid < level) continue;
        const PokerHand hand = isDecidedByCards() ? handOf(seat) : PokerHand();
        if (winners.empty() || hand > best) {
            winners = {seat};
            best = hand;
        } else if (hand == best) {
            winners.push_back(seat);
        }
    }
    // A chip that can't be parted goes to the first after the dealer.
    const int count = int(winners.size());
    for (int i = 0; i < count; ++i) won[std::size_t(winners[std::size_t(i)])] += pot / count + (i < pot % count);
}

PokerRound::Chips PokerRound::winnings() const {
    std::vector<int> levels;
    for (const Player& one : players_) {
        if (one.isPlaying()) levels.push_back(one.paid);
    }
    std::ranges::sort(levels);
    levels.erase(std::ranges::unique(levels).begin(), levels.end());
    Chips won{};
    int below = 0;
    for (const int level : levels) {
        // What somebody paid above all who are left, before he folded, lies in the last pot.
        const bool fLast = level == levels.back();
        int pot = 0;
        for (const Player& one : players_) {
            pot += std::max(0, (fLast ? one.paid : std::min(one.paid, level)) - below);
        }
        share(pot, level, won);
        below = level;
    }
    return won;
}

}  // namespace localworld
