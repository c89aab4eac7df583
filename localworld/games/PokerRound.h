#pragma once
#include <optional>

#include "client/poker/PokerRoomData.h"
#include "localworld/games/Deck.h"
#include "localworld/games/PokerHand.h"

namespace localworld {

// One hand at a card table, from the blinds to the pot: whose turn it is, what he may do, who gets what. It knows
// chips and seats, no people, and no chip leaves it but by winnings().
class PokerRound {
public:
    static constexpr int kSeats = zantalia::PokerRoomData::SEATS, kStreets = 4;
    using Chips = std::array<int, kSeats>;

    struct Player {
        int chips = 0;  // in front of him
        int paid = 0;   // in the pot
        int bet = 0;    // of that, in this betting round
        bool fIn = false, fFolded = false;
        bool fActed = false;  // since the last full raise
        std::vector<PlayingCard> cards;

        bool isPlaying() const { return fIn && !fFolded; }
        bool mayAct() const { return isPlaying() && chips > 0; }
    };
    struct Limits {
        int call = 0;      // what he has to pay, as far as he can
        int minRaise = 0;  // above that
        int maxRaise = 0;  // as much as somebody can still match
        int allIn = 0;     // the most that he can pay
    };
    struct Action {
        int seat = 0, call = 0, raise = 0;
        bool fFold = false, fAllIn = false;
    };

    // Whoever has chips takes part: two at least.
    PokerRound(const Chips& chips, int dealer, int smallBlind, Deck& deck);

    const Player& player(int seat) const { return players_[std::size_t(seat)]; }
    const std::vector<PlayingCard>& table() const { return table_; }  // for everybody
    int dealer() const { return dealer_; }
    int street() const { return street_; }  // 0 before the first table cards, 3 after the last
    int pot() const;

    // None when this betting round is over.
    std::optional<int> turn() const { return turn_; }
    Limits limits() const;  // of the one whose turn it is
    Action stay(int raise = 0);
    // At any time: he has gone.
    Action fold(int seat);

    // All others have folded, or the last betting round is over.
    bool isOver() const;
    bool isDecidedByCards() const { return playing() > 1; }
    void nextStreet();
    PokerHand handOf(int seat) const;
    // What each gets of the pot. Whoever put in less than others competes for as much of each as he paid himself.
    Chips winnings() const;

    static int after(int seat) { return (seat + 1) % kSeats; }

private:
    Player& at(int seat) { return players_[std::size_t(seat)]; }
    int playing() const;
    int nextIn(int seat) const;
    int toMatch(int seat) const;
    int pay(int seat, int chips);
    void findTurn(int from);
    void share(int pot, int level, Chips& won) const;

    std::array<Player, kSeats> players_;
    Deck& deck_;
    std::vector<PlayingCard> table_;
    int dealer_, bigBlind_;
    int street_ = 0;
    int bet_ = 0, lastRaise_;
    std::optional<int> turn_;
};

}  // namespace localworld
