#pragma once
#include "client/poker/PokerNews.h"

namespace zantalia {

// What the table's own records are called; the world has players, too.
namespace poker {

struct Card {
    explicit Card(PlayingCard card) : value(card.number), card_(card) {}
    std::string getSuit(bool fShort) const;  // "Hearts", or "H"
    std::string getValue() const { return card_.rankText(); }

    int value;  // the whole card, not its rank alone

    static std::vector<Card> list(const Cards& cards) { return {cards.begin(), cards.end()}; }

private:
    PlayingCard card_;
};

// Somebody at the table.
class Player : public runtime::Shared {
public:
    enum Status { kGone = -1, kWaiting = 0, kFolded = 2, kUnseen = 3 };  // all others: he takes part

    Player(int id, std::string name);
    // Guests are one when their names end alike.
    static bool isNamesEqual(const std::string* one, const std::string* other);

    void apply(const PlayerNews& news);
    void updateCards(std::vector<Card> cards) { playerCards = std::move(cards); }
    std::string playerNameDisplay() const;

    const int playerID;
    std::string playerName;
    int playerSeat = -1;
    int playerMinipot = 0;  // in the pot, in this hand
    int playerStake = 0;    // with those in the pot
    int playerGameStatus = kWaiting;
    std::vector<Card> playerCards;  // only the player's own are known
};

struct Table {
    int tableID = 0, smallBlind = 0, defaultBuyin = 0;
    std::vector<int> seatAvailableArray;
};

}  // namespace poker

// What somebody had when the cards were shown.
struct Showdown {
    runtime::Ref<poker::Player> player;
    int rank = 0;  // 1 high card ... 10 royal flush
    std::vector<poker::Card> playerCards, bestHand;
    int numRelevant = 0;  // so many cards of the best hand make its rank
};

struct PokerResult {
    int playerID = 0, playerTake = 0;
    std::string playerName;
    int playerStatus = poker::Player::kGone, playerMinipot = 0;
};

}  // namespace zantalia
