/*
 * Builds the frame of the messages: an element with type and session as attributes, and for those
 * about a table its ID as a child.
 */
#include "client/poker/PokerMessaging.h"

namespace zantalia {

using runtime::Xml;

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

// Stores the session first, because message() reads the stored one.
std::string PokerMessaging::serverLogin(const std::string& session) {
    sessionID_ = session;
    return message("login").write();
}

// The given session goes into this message only; the stored one stays.
std::string PokerMessaging::serverLogout(const std::string& session) const {
    return message("logout").set("sessionID", session).write();
}

}  // namespace zantalia
