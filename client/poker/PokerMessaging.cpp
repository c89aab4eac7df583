#include "client/poker/PokerMessaging.h"

#include <map>

namespace zantalia {

using runtime::Xml;

static int number(const Xml& message, const char* name) {
    return message.child(name).integer();
}
static std::string text(const Xml& message, const char* name) {
    return message.child(name).text();
}

Xml PokerMessaging::message(const char* type) const {
    Xml message = Xml::make("message");
    message.set("type", type);
    message.set("sessionID", sessionID_);
    return message;
}

Xml PokerMessaging::tableMessage(const char* type) const {
    Xml message = this->message(type);
    message.add("tableID", std::to_string(tableID_));
    return message;
}

std::string PokerMessaging::serverLogin(const std::string& session) {
    sessionID_ = session;
    return message("login").write();
}

std::string PokerMessaging::serverLogout(const std::string& session) const {
    return message("logout").set("sessionID", session).write();
}

std::string PokerMessaging::playerBuyin(const std::string& name, int seat, int chips) const {
    Xml message = tableMessage("buyin");
    message.add("playerName", name);
    message.add("seat", std::to_string(seat));
    message.add("clientStatus", "n/a");
    message.add("chipCount", std::to_string(chips));
    return message.write();
}

std::string PokerMessaging::sendPlayerAction(int raise, int fold) const {
    Xml message = tableMessage("playerAction");
    message.add("raise", std::to_string(raise));
    message.add("fold", std::to_string(fold));
    return message.write();
}

std::string PokerMessaging::reBuyin(int chips) const {
    Xml message = tableMessage("rebuyin");
    message.add("chipCount", std::to_string(chips));
    return message.write();
}

void PokerMessaging::parsePokerMessage(const Xml& message) const {
    using Read = void (*)(IPokerReceiver&, const Xml&);
    static const std::map<std::string, Read> readers{
        {"login", [](auto& to, auto& m) { to.sessionReceived(number(m, "userID"), text(m, "userName")); }},
        {"table",
         [](auto& to, auto& m) {
             to.tableDataReceived(number(m, "_tableID"), number(m, "smallBlind"), number(m, "defaultBuyin"),
                                  number(m, "mode"));
         }},
        {"seatsAvailable", [](auto& to, auto& m) { to.seatsAvailableReceived(m.children("seat")); }},
        {"playerStatus",
         [](auto& to, auto& m) {
             const Xml currency = m.child("currency");
             to.playerDataReceived(number(m, "userID"), text(m, "playerName"), number(m, "seat"),
                                   number(currency, "minipot"), number(currency, "stake"), text(m, "clientStatus"),
                                   text(m, "gameStatus"));
         }},
        {"playerAction",
         [](auto& to, auto& m) {
             to.playerActionReceived(m.integer("senderID"), number(m, "raise"), number(m, "fold"), number(m, "call"),
                                     number(m, "allin"));
         }},
        {"round", [](auto& to, auto& m) { to.roundDataReceived(number(m, "dealer"), number(m, "currentRound")); }},
        {"turn",
         [](auto& to, auto& m) {
             to.turnDataReceived(number(m, "inTurn"), number(m, "pot"), number(m, "timeout"),
                                 number(m, "currentRound"));
         }},
        {"yourCards", [](auto& to, auto& m) { to.yourCardsReceived(m.children("card")); }},
        {"communityCards", [](auto& to, auto& m) { to.communityCardsReceived(m.children("card")); }},
        {"validTurns",
         [](auto& to, auto& m) {
             const Xml bid = m.child("bid");
             to.validTurnsDataReceived(number(m, "timeout"), number(bid, "call"), number(bid, "minRaise"),
                                       number(bid, "maxRaise"), number(bid, "step"), number(bid, "allin"));
         }},
        {"showdown",
         [](auto& to, auto& m) {
             to.showdownReceived(number(m, "userID"), number(m, "rank"), m.child("cards").children("card"),
                                 m.child("hand").children("card"), number(m, "numRelevant"), number(m, "pot"));
         }},
        {"result",
         [](auto& to, auto& m) { to.resultReceived(number(m, "userID"), number(m, "take"), number(m, "minipot")); }},
        {"game",
         [](auto& to, auto& m) {
             std::vector<PokerGameTable> tables;
             for (const Xml& table : m.child("tables").children("table"))
                 tables.push_back({.tableID = number(table, "_tableID"), .numPlayers = number(table, "numPlayers")});
             to.gameMessageReceived(number(m, "gameID"), "Texas Hold'em", number(m, "smallBlind"),
                                    number(m, "defaultBuyin"), tables);
         }},
        {"playerLeft", [](auto& to, auto& m) { to.playerLeftReceived(number(m, "userID"), number(m, "seat")); }},
        {"turnTimeout", [](auto& to, auto&) { to.playerTimedOut(); }},
        {"outOfChips", [](auto& to, auto&) { to.outOfChipsMessageReceived(); }},
        {"reset", [](auto& to, auto&) { to.resetGame(); }},
        {"error",
         [](auto& to, auto& m) {
             const std::string error = text(m, "error");
             if (error.find("Login failed") != error.npos) return to.loginFailed(error);
             to.serverError(error);
         }},
    };
    if (const auto read = readers.find(message["type"]); read != readers.end()) read->second(receiver_, message);
}

}  // namespace zantalia
