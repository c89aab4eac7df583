#pragma once
#include <map>
#include <string>
#include <vector>

#include "client/protocol/Message.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

// How the player's lines look. Raises "change" when he chooses anew.
class IFontSettings {
public:
    virtual ~IFontSettings() = default;
    virtual std::uint32_t fontColor() const = 0;
    virtual std::string fontSize() const = 0;   // "large", "medium", else small
    virtual std::string fontStyle() const = 0;  // "bold", "italic", else plain
    virtual std::string fontFace() const = 0;
    virtual runtime::EventDispatcher& events() = 0;
};

// The chat window as the shell's screen knows it. It never talks to a server: what the player types leaves it as an
// event, and the screen sends it.
class IChatModule {
public:
    virtual ~IChatModule() = default;
    virtual void chatModuleHandleMessage(Message& message) = 0;
    virtual void beginLine() = 0;                // the keys are for it
    virtual void whisperChatTo(int userid) = 0;  // does not open it
    virtual void respondToQuestion(int userid, const std::string& question) = 0;
    virtual void refreshGroup(const std::vector<int>& rguserid) = 0;
    // What people in the room answered to the talk's question, from 1.
    virtual void setChatRoomAnswers(const std::map<int, int>& mapUseridToAnswer) = 0;
    virtual void showChatWindow() = 0;
    virtual void hideChatWindow() = 0;  // it still counts as open
    virtual void openChatFullScreen() = 0;
    // False when it was open. -1 is as large as can be, 0 keeps the size.
    virtual bool openChatWindow(double height = 0, double width = 0) = 0;
    virtual bool closeChatWindow(bool fSnapClosed = false) = 0;  // false when it was closed
    virtual void hideChatSettingsButton() = 0;
    virtual void showChatSettingsButton() = 0;
    virtual void update() = 0;  // the player's record changed
    virtual void fit() = 0;     // the bar that it stands on has another size
    virtual void setFontSettings(IFontSettings* fontSettings) = 0;
    virtual bool fCompressedView() const = 0;
    virtual void setFCompressedView(bool fCompressed) = 0;
    virtual bool fAlternateChat() const = 0;
    virtual void setFAlternateChat(bool fAlternate) = 0;
};

// The player sent a line.
class EventChatModuleMessage : public runtime::Event {
public:
    static constexpr const char* ST_CHAT_MESSAGE = "chatMessageEvent";

    EventChatModuleMessage(std::string message, int userid, int useridTo = 0, bool fWhisperChatOpen = false,
                           bool fIsGroupMessage = false)
        : Event(ST_CHAT_MESSAGE),
          message(std::move(message)),
          userid(userid),
          useridTo(useridTo),
          fWhisperChatOpen(fWhisperChatOpen),
          fIsGroupMessage(fIsGroupMessage) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventChatModuleMessage>(*this); }

    std::string message;
    int userid, useridTo;
    bool fWhisperChatOpen, fIsGroupMessage;
};

// The player wants the font settings, or somebody's card.
class EventOpenWindowFromChat : public runtime::Event {
public:
    static constexpr const char *ST_OPEN_CHAT_SETTINGS = "openChatSettings", *ST_OPEN_MINIPROFILE = "openMiniProfile";

    explicit EventOpenWindowFromChat(runtime::EventType type, int userid = 0, double dx = 0, double dy = 0,
                                     bool fromPublic = false)
        : Event(type), userid(userid), dx(dx), dy(dy), fromPublic(fromPublic) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventOpenWindowFromChat>(*this); }

    int userid;
    double dx, dy;
    bool fromPublic;
};

struct EventChatWindowToggle {
    static constexpr const char *ST_CHAT_WINDOW_OPENED = "chatWindowOpened",
                                *ST_CHAT_WINDOW_CLOSED = "chatWindowClosed";
};

// Somebody's whisper was answered: its bubble may go.
class EventDismissChatBubble : public runtime::Event {
public:
    static constexpr const char* ST_DISMISSED_CHAT_BUBBLE = "dismissChatBubble";

    explicit EventDismissChatBubble(int userid) : Event(ST_DISMISSED_CHAT_BUBBLE), userid(userid) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventDismissChatBubble>(*this); }

    int userid;
};

}  // namespace zantalia
