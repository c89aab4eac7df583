#pragma once
#include <map>
#include <memory>
#include <set>

#include "localworld/Room.h"
#include "localworld/games/PokerMind.h"
#include "runtime/Json.h"
#include "runtime/Xml.h"

namespace localworld {

class World;
struct Account;

// What one plays for at a table, by the mode that the room's details name.
struct PokerStakes {
    int leastBuyin = 0, mostBuyin = 0, smallBlind = 0;
    bool fFree = false;  // chips that cost nothing and are worth nothing

    static PokerStakes of(const Room& room, bool fDazmora);
};

// The card table of one room: deals, keeps the time, plays for the townspeople, and holds the chips. Players' chips are
// coins that lie in Wagers; whoever leaves the room has them back in his purse.
class PokerTable : public RoomLife {
public:
    static constexpr int kTurnTime = 32000;  // milliseconds that a player has; his program is told

    PokerTable(World& world, Room& room, const runtime::Json& townspeople);

    void arrived(const Person& player);
    // He goes on in another program, which is at the door already: until it is here, he plays as who doesn't answer.
    // False: he has no seat.
    bool waitsFor(const Person& player);
    // False: that was the last player, and the townspeople have gone home.
    bool left(const Person& player);
    void heard(const Person& player, const runtime::Xml& message);
    void heard(const Message& message) override;

private:
    static constexpr int kSeats = PokerRound::kSeats;
    struct Sitter {
        int id = 0;
        std::string name;
        int chips = 0;  // without those of the hand that is played
        bool fInHand = false;
        bool fGone = false;                       // all in: his cards are still played
        const runtime::Json* townsman = nullptr;  // none: a player
        int buyins = 1;
        std::string wager = {};  // where his coins lie
    };
    struct Takes {
        PokerRound::Chips all{};
        std::map<int, int> fromTown;  // by player: the part of it that the town has lost, or won
    };

    // --- people ---
    void buyIn(const Person& player, int chips);
    void buyMore(const Person& player, int wanted);
    int roomFor(int seat) const;
    void sit(int seat, const Sitter& sitter);
    void standUp(int seat);
    void inviteTownspeople();
    bool invite(int mostChips);
    void sendHome(int seat);
    void comfortLosers(const PokerRound::Chips& takes);
    int seatOf(int id) const;
    int freeSeat() const;
    int countTownspeople() const;

    // --- what the town may lose ---
    int mostLost() const;
    std::int64_t mayLoseTo(const Account& player) const;
    bool isEmptyHanded(const Account& player) const;
    void putAside(std::int64_t mayLose, int share);
    void countLost(const std::map<int, int>& fromTown);

    // --- the hand ---
    void startIn(double milliseconds);
    void startSoon();
    void start();
    void next(double milliseconds, void (PokerTable::*step)());
    void think();
    std::optional<int> townsmansChoice();
    void timeIsUp();
    void act(std::optional<int> raise, bool fTimeout = false);
    void turnCards();
    void goOn(bool fNewCards);
    Takes takes() const;
    void finish();
    void payOut(const Takes& takes);

    // --- what the players hear: what belongs together travels in one text ---
    using Xml = runtime::Xml;
    using Write = std::function<void(Xml& batch, int listener)>;
    void tell(const Write& write) const;
    void send(const Person& player, const Xml& batch) const;
    void refuse(const Person& player, const std::string& why) const;
    void addTable(Xml& batch, const Person& player, bool fBegins);
    void addStatus(Xml& batch, int seat, bool fPaidOut = false) const;
    void addAllStatus(Xml& batch, bool fPaidOut = false) const;
    void addAction(Xml& batch, const PokerRound::Action& action) const;
    void addStreet(Xml& batch) const;
    void addHand(Xml& batch, int listener, int secondsLeft = kTurnTime / 1000) const;
    void addTurn(Xml& batch, int listener, int secondsLeft = kTurnTime / 1000) const;
    void addResults(Xml& batch, int listener, const PokerRound::Chips& takes) const;

    World& world_;
    Room& room_;
    const runtime::Json townspeople_;
    PokerStakes stakes_;
    std::array<std::optional<Sitter>, kSeats> seats_;
    std::set<int> listeners_;                        // players whose program has asked for the table
    std::set<int> tired_;                            // townspeople who have said good night
    std::vector<std::pair<int, Sitter>> leftInPot_;  // by seat: players who went and left chips there
    Deck deck_;
    std::shared_ptr<PokerRound> round_;
    int dealer_ = 0;
    std::uint64_t call_ = 0, lookAgain_ = 0;
    double calledAt_ = 0;
};

}  // namespace localworld
