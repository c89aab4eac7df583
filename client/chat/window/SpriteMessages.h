#pragma once
#include "client/chat/SpriteChatUI.h"

namespace zantalia {

class ChatModule;
class ChatWindowLog;
class EventChatMessage;
class EventPlayerUserID;
class SpritePlayers;

// The lines of one log, the newest at the end. A tap on a name opens its owner's card.
class SpriteMessages : public runtime::Sprite {
public:
    SpriteMessages(ChatModule& module, const Ref<ChatWindowLog>& log, double width, double height);
    virtual void close();
    void showLog(const Ref<ChatWindowLog>& log);  // none: nothing

    double width() const override { return width_; }
    double height() const override { return height_; }
    void setWidth(double width) override;
    void setHeight(double height) override;

protected:
    ChatModule& module_;  // holds the window

private:
    void onLine(EventChatMessage& event);

    Ref<ChatLineList> lines_;
    Ref<ChatWindowLog> log_;
    double width_, height_;
};

// The lines of the conversation that the player chose, whose row it marks.
class SpriteChatLogWhisper : public SpriteMessages {
public:
    SpriteChatLogWhisper(ChatModule& module, Ref<SpritePlayers> players, double width, double height);
    void close() override;

private:
    void showSelected();

    Ref<SpritePlayers> players_;
};

}  // namespace zantalia
