#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace zantalia {

class MessageBody;

// A jackpot that waits, one that somebody won, or the small prize of a try that missed it. Members play for one,
// everybody else for another. Whoever reads one tells all: the last one won, and what stands now, are kept here.
class Jackpot {
public:
    enum Kind { kJackpotGems = 1, kJackpotCoins = 2 };

    void readFromMessage(const MessageBody& body);

    std::uint32_t getType() const { return m_type; }
    bool isGems() const { return m_type == kJackpotGems; }
    bool isCoins() const { return m_type == kJackpotCoins; }
    std::uint32_t getAmount() const { return m_amount; }                // of what was won
    std::uint32_t getDisplayAmount() const { return m_displayAmount; }  // of what waits
    bool isResident() const { return m_isResident; }
    bool isTourist() const { return !m_isResident; }
    bool isJackpotPrize() const { return m_isJackpot; }
    bool isConsolationPrize() const { return !m_isJackpot; }
    std::int64_t getTimeWon() const { return m_timeWon; }  // milliseconds since 1970
    int getWinnerID() const { return m_winnerUserID; }
    const std::string& getWinnerName() const { return m_winnerName; }
    std::string getWinnerThumbnailURL() const;  // empty without a picture

    // None before one was read.
    static const std::optional<Jackpot>& getLastJackpotWon();
    static const std::optional<Jackpot>& getResidentJackpot();
    static const std::optional<Jackpot>& getTouristJackpot();

private:
    std::uint32_t m_type = 0, m_amount = 0, m_displayAmount = 0;
    bool m_isJackpot = false, m_isResident = false;
    std::int64_t m_timeWon = 0;
    int m_winnerUserID = 0;
    std::string m_winnerName, m_winnerThumbnailURL;
};

}  // namespace zantalia
