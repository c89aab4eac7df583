#pragma once
#include <string>

#include "client/core/localization/LString.h"
#include "runtime/Event.h"

namespace zantalia {

// One line of a log of the chat window.
struct ChatLogVO {
    int userid = 0;
    std::string namePlayer = {};  // empty: not known, the id stands for it
    std::string message = {};
    bool fIsUser = false;  // the player's own
    int useridTo = 0;      // 0 on lines for the whole room
    std::string nameToPlayer = {};
    bool fGroupChat = false;
    bool alwaysDisplayJustPlayerName = false;

    // Who speaks, perhaps to whom, and a colon.
    std::string stDisplayName() const {
        std::string name = namePlayer.empty() ? std::to_string(userid) : namePlayer;
        if (useridTo && !alwaysDisplayJustPlayerName) {
            const std::string to = nameToPlayer.empty() ? std::to_string(useridTo) : nameToPlayer;
            name = LS("chatmodule.whisper.to", name, to).toString();
        }
        return name + ": ";
    }
};

// The window opens or closes, or shows another of its tabs.
class EventChat : public runtime::Event {
public:
    static constexpr const char *CHAT_WINDOW_TOGGLE = "chatWindowToggle", *TAB_STATE_CHANGED = "tabStateChanged";

    explicit EventChat(runtime::EventType type, bool fSnapClosed = false) : Event(type), fSnapClosed(fSnapClosed) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventChat>(*this); }

    bool fSnapClosed;  // without a slide
};

class EventChatMessage : public runtime::Event {
public:
    static constexpr const char *CHAT_MESSAGE_SENT = "chatMessageSent", *CHAT_MESSAGE_RECEIVED = CHAT_MESSAGE_SENT;

    explicit EventChatMessage(ChatLogVO line) : Event(CHAT_MESSAGE_SENT), chatlogvo(std::move(line)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventChatMessage>(*this); }

    ChatLogVO chatlogvo;
};

// Something about a player in one of the window's lists.
class EventPlayerUserID : public runtime::Event {
public:
    static constexpr const char *PLAYER_ADDED = "playerAdded", *PLAYER_REMOVED = "playerRemoved",
                                *PLAYER_SELECTED = "playerSelected", *PLAYER_UNSELECTED = "playerUnselected",
                                *PLAYER_WHISPER_TO = "playerWhisperTo", *PLAYER_ONLINE = "playerOnline",
                                *PLAYER_OFFLINE = "playerOffline";

    EventPlayerUserID(runtime::EventType type, int userid, bool userActivatedSelection = false)
        : Event(type), userid(userid), userActivatedSelection(userActivatedSelection) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventPlayerUserID>(*this); }

    int userid;
    bool userActivatedSelection;
};

}  // namespace zantalia
