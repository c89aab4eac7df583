#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

class ChatModule;
class LocaleTextField;
class PlayerList;
class SpriteChat;
class SpriteMessages;
class SpritePlayers;
using runtime::Ref;

// What one tab of the chat window shows: people, and beside them perhaps lines. It lays itself out by the window's
// width and partition.
class ChatTab : public runtime::Sprite {
public:
    virtual void close();
    double heightOfArt() const { return artHeight_; }
    void setWidth(double width) override;  // asks the window for it
    void setHeight(double height) override;
    void updateWidthAndPartition();

protected:
    // `rows` is the drawing of a person in the window's looks.
    ChatTab(ChatModule& module, SpriteChat& window, const runtime::Container& art, const char* clip,
            const std::string& rows, const Ref<PlayerList>& list, const char* tab);
    void addMessages(const Ref<SpriteMessages>& messages);
    virtual void onLayout() {}

    ChatModule& module_;  // holds the window
    SpriteChat& window_;  // holds this
    Ref<runtime::Container> art_;
    Ref<DisplayObject> peopleWindow_, messageWindow_;
    Ref<SpritePlayers> players_;
    Ref<SpriteMessages> messages_;
    double artHeight_;
};

class SpriteFriendsTab : public ChatTab {
public:
    SpriteFriendsTab(ChatModule& module, SpriteChat& window, const runtime::Container& art);
};

class SpritePublicTab : public ChatTab {
public:
    SpritePublicTab(ChatModule& module, SpriteChat& window, const runtime::Container& art);
};

// Until there is somebody to whisper with, it tells how.
class SpriteWhisperTab : public ChatTab {
public:
    SpriteWhisperTab(ChatModule& module, SpriteChat& window, const runtime::Container& art);
    void close() override;
    void hideHelpText();
    void updateCounters();

private:
    static constexpr double D_WHITESPACE_WHISPER_HELP_TEXT = 10;
    void onLayout() override;

    Ref<LocaleTextField> help_;
};

}  // namespace zantalia
