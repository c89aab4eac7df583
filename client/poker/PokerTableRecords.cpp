/*
 * Turns cards into text and keeps a player's record in step with the news, with special rules for
 * names that begin as a guest's.
 */
#include "client/poker/PokerTableRecords.h"

#include <charconv>

#include "client/model/Player.h"

namespace zantalia {

namespace poker {

static bool beginsAsGuest(const std::string& name) {
    constexpr std::string_view kGuest = "guest";
    // The size test comes first, or a short name would be read past its end. tolower needs the
    // unsigned cast for bytes above 127.
    return name.size() >= kGuest.size() && std::equal(kGuest.begin(), kGuest.end(), name.begin(), [](char a, char b) {
               return a == std::tolower(std::uint8_t(b));
           });
}

std::string Card::getSuit(bool fShort) const {
    static constexpr const char* kSuitNames[] = {"Clubs", "Diamonds", "Hearts", "Spades"};
    // A negative number has no suit and must not reach the array.
    if (card_.number < 0) return "";
    const std::string name = kSuitNames[card_.suit()];
    return fShort ? name.substr(0, 1) : name;
}

Player::Player(int id, std::string name) : playerID(id), playerName(std::move(name)) {}

bool Player::isNamesEqual(const std::string* one, const std::string* other) {
    constexpr std::size_t kEnd = 3;
    if (!one || !other) return false;
    if (*one == *other) return true;
    // "Guest1234" and "guest-234" match by "234". The prefix guarantees five characters, so taking
    // three off the end can't underflow.
    return beginsAsGuest(*one) && beginsAsGuest(*other) &&
           one->substr(one->size() - kEnd) == other->substr(other->size() - kEnd);
}

void Player::apply(const PlayerNews& news) {
    playerName = news.playerName;
    playerSeat = news.seat;
    playerMinipot = news.currency.minipot;
    playerStake = news.currency.stake;
    const std::string& gameStatus = news.gameStatus;
    const std::size_t start = std::min(gameStatus.find_first_not_of(" \t\r\n"), gameStatus.size());
    // from_chars skips no blanks and leaves its target alone on failure, so blank or unreadable
    // text ends as kWaiting, while " 2" gives kFolded.
    playerGameStatus = kWaiting;
    std::from_chars(gameStatus.data() + start, gameStatus.data() + gameStatus.size(), playerGameStatus);
}

std::string Player::playerNameDisplay() const {
    return zantalia::Player::formatName(playerID, playerName, beginsAsGuest(playerName));
}

}  // namespace poker
}  // namespace zantalia
