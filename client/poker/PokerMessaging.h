/*
 * Turns requests into XML text and returns it; sending is left to the caller. The session and
 * table IDs are kept here and put into the messages, so they have to be set first: until then the
 * session is empty and the table is -1.
 */
#pragma once
#include "client/poker/PokerNews.h"

namespace zantalia {

// Writes the messages for the table's server, one XML element each.
class PokerMessaging {
public:
    void setPlayerID(int id) { playerID_ = id; }
    void setSessionID(std::string id) { sessionID_ = std::move(id); }
    void setTableID(int id) { tableID_ = id; }

    std::string serverLogin(const std::string& session);
    std::string serverLogout(const std::string& session) const;
    std::string getGameList() const { return message("game").write(); }
    std::string getVersion() const { return message("version").write(); }
    std::string requestTableInformation() const { return tableMessage("table").write(); }
    std::string playerBuyin(const std::string& name, int seat, int chips) const {
        return tableMessage(poker::Buyin{name, seat, "n/a", chips});
    }
    std::string sendPlayerAction(int raise, int fold) const { return tableMessage(poker::Choice{raise, fold}); }
    std::string leaveTable() const { return tableMessage("leave").write(); }
    std::string reBuyin(int chips) const { return tableMessage(poker::Rebuyin{chips}); }
    std::string resetGame() const { return tableMessage("reset").write(); }
    std::string sendPlayerTimeout() const { return tableMessage("timeout").write(); }

private:
    runtime::Xml message(const char* type) const;
    runtime::Xml tableMessage(const char* type) const;
    // For records that list their own fields. A plain string picks the overload above instead,
    // since a non-template wins when both fit equally well.
    template <class News>
    std::string tableMessage(const News& news) const {
        const runtime::Xml message = tableMessage(News::kType);
        // Fills the element through another handle to it, so message holds the new fields when it
        // is written out.
        poker::write(message, news);
        return message.write();
    }

    int playerID_ = 0, tableID_ = -1;
    std::string sessionID_;
};

}  // namespace zantalia
