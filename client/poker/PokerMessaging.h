#pragma once
#include "client/poker/PokerTableRecords.h"

namespace zantalia {

// One table of the game server's list.
struct PokerGameTable {
    std::int32_t tableID = 0, numPlayers = 0, maxTableSize = 6;
};

// Who hears what the table's server says.
class IPokerReceiver {
public:
    using Cards = poker::Cards;
    virtual ~IPokerReceiver() = default;
    virtual void sessionReceived(int userID, const std::string& userName) = 0;
    virtual void tableDataReceived(int tableID, int smallBlind, int defaultBuyin, int mode) = 0;
    virtual void seatsAvailableReceived(const std::vector<runtime::Xml>& seats) = 0;
    virtual void playerDataReceived(int userID, const std::string& playerName, int seat, int minipot, int stake,
                                    const std::string& clientStatus, const std::string& gameStatus) = 0;
    virtual void playerActionReceived(int userID, int raise, int fold, int call, int allin) = 0;
    virtual void playerLeftReceived(int userID, int seat) = 0;
    virtual void roundDataReceived(int dealer, int currentRound) = 0;
    virtual void turnDataReceived(int inTurn, int pot, int timeout, int currentRound) = 0;
    virtual void yourCardsReceived(const Cards& cards) = 0;
    virtual void communityCardsReceived(const Cards& cards) = 0;
    virtual void validTurnsDataReceived(int timeout, int call, int minRaise, int maxRaise, int step, int allin) = 0;
    virtual void showdownReceived(int userID, int rank, const Cards& cards, const Cards& hand, int numRelevant,
                                  int pot) = 0;
    virtual void resultReceived(int userID, int take, int minipot) = 0;
    virtual void gameMessageReceived(int gameID, const std::string& name, int smallBlind, int defaultBuyin,
                                     const std::vector<PokerGameTable>& tables) = 0;
    virtual void playerTimedOut() = 0;
    virtual void outOfChipsMessageReceived() = 0;
    virtual void resetGame() = 0;
    virtual void loginFailed(const std::string& text) = 0;
    virtual void serverError(const std::string& text) = 0;
};

// Writes the messages for the table's server, one XML element each, and reads those that come from it.
class PokerMessaging {
public:
    explicit PokerMessaging(IPokerReceiver& receiver) : receiver_(receiver) {}

    void setPlayerID(int id) { playerID_ = id; }
    void setSessionID(std::string id) { sessionID_ = std::move(id); }
    void setTableID(int id) { tableID_ = id; }

    std::string serverLogin(const std::string& session);
    std::string serverLogout(const std::string& session) const;
    std::string getGameList() const { return message("game").write(); }
    std::string getVersion() const { return message("version").write(); }
    std::string requestTableInformation() const { return tableMessage("table").write(); }
    std::string playerBuyin(const std::string& name, int seat, int chips) const;
    std::string sendPlayerAction(int raise, int fold) const;
    std::string leaveTable() const { return tableMessage("leave").write(); }
    std::string reBuyin(int chips) const;
    std::string resetGame() const { return tableMessage("reset").write(); }
    std::string sendPlayerTimeout() const { return tableMessage("timeout").write(); }

    void parsePokerMessage(const runtime::Xml& message) const;

private:
    runtime::Xml message(const char* type) const;
    runtime::Xml tableMessage(const char* type) const;

    IPokerReceiver& receiver_;  // owns it
    int playerID_ = 0, tableID_ = -1;
    std::string sessionID_;
};

}  // namespace zantalia
