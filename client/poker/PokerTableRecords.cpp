#include "client/poker/PokerTableRecords.h"

#include <charconv>

#include "client/model/Player.h"

namespace zantalia {

PokerStatus::Kind PokerStatus::kind() const {
    if (playerFold == 1) return Kind::Fold;
    if (playerAllIn == 1) return Kind::AllIn;
    if (playerCall == 0 && playerRaise == 0 && playerFold == 0 && playerAllIn == 0) return Kind::Check;
    return playerCall > 0 && playerRaise == 0 ? Kind::Call : Kind::Raise;
}

namespace poker {

static bool beginsAsGuest(const std::string& name) {
    constexpr std::string_view kGuest = "guest";
    return name.size() >= kGuest.size() && std::equal(kGuest.begin(), kGuest.end(), name.begin(), [](char a, char b) {
               return a == std::tolower(std::uint8_t(b));
           });
}

std::string Card::getSuit(bool fShort) const {
    static constexpr const char* kSuitNames[] = {"Clubs", "Diamonds", "Hearts", "Spades"};
    if (card_.number < 0) return "";
    const std::string name = kSuitNames[card_.suit()];
    return fShort ? name.substr(0, 1) : name;
}

Player::Player(int id, std::string name)
    : playerID(id), playerName(std::move(name)), fGuest_(beginsAsGuest(playerName)) {}

bool Player::isNamesEqual(const std::string* one, const std::string* other) {
    constexpr std::size_t kEnd = 3;
    if (!one || !other) return false;
    if (*one == *other) return true;
    return beginsAsGuest(*one) && beginsAsGuest(*other) &&
           one->substr(one->size() - kEnd) == other->substr(other->size() - kEnd);
}

void Player::updateStatus(int seat, int minipot, int stake, const std::string&, const std::string& gameStatus) {
    playerSeat = seat;
    playerMinipot = minipot;
    playerStake = stake;
    const std::size_t start = std::min(gameStatus.find_first_not_of(" \t\r\n"), gameStatus.size());
    playerGameStatus = kWaiting;
    std::from_chars(gameStatus.data() + start, gameStatus.data() + gameStatus.size(), playerGameStatus);
}

std::string Player::playerNameDisplay() const {
    return zantalia::Player::formatName(playerID, playerName, fGuest_);
}

void Table::tableDataUpdate(int id, int blind, int buyin) {
    tableID = id;
    smallBlind = blind;
    defaultBuyin = buyin;
}

void Table::tableSeatsUpdate(const std::vector<runtime::Xml>& seats) {
    seatAvailableArray.clear();
    for (const runtime::Xml& seat : seats) seatAvailableArray.push_back(seat.integer());
}

}  // namespace poker
}  // namespace zantalia
