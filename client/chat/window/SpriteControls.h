#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/model/RoomMessages.h"
#include "client/ui/Btncontrol.h"
#include "runtime/TextFormat.h"

namespace runtime {
class KeyboardEvent;
class TextField;
}  // namespace runtime

namespace zantalia {

class ChatModel;
class ChatModule;
class EventPlayerUserID;
class LocaleTextField;

// The line at the bottom of the chat window into which the player types. While he whispers, it begins with his
// partner's name.
class SpriteControls : public runtime::Sprite {
public:
    static constexpr int MAX_CHARS = kLongestLine;
    static const runtime::TextFormat TEXT_FORMAT_DEFAULT, TEXT_FORMAT_WHISPER_NAME;
    // What somebody writes, and for whom: 0 for the room.
    struct Line {
        int partner = 0;
        std::string name, text;
    };

    SpriteControls(ChatModule& module, const runtime::Container& art);
    ~SpriteControls() override;
    void close();

    // Begins the line for somebody, or for nobody. What the player has typed stays, unless it is forced away.
    void resetInputTextId(int partner = 0, bool fFocus = false, bool fForce = false);
    void beginLine();                             // whoever writes now, writes here
    void goOnWith(const SpriteControls& before);  // in a window that looks otherwise
    void fontChange(std::uint32_t color, const std::string& size, const std::string& style, const std::string& face);
    void hideChatSettingsButton();
    void showChatSettingsButton();
    void updateWhisperCounter(unsigned count);
    void enlargeLetters(double scale);  // of what is written
    double widthOfArt() const { return artWidth_; }

private:
    void setListening(bool fOn);
    void onToggle();
    void onPlayer(EventPlayerUserID& event);
    void onKeyDown(runtime::KeyboardEvent& event);
    void onEnter();
    void turnTo(int partner);
    Line line() const;
    void goOnWith(const Line& line);
    void takeUnsaid();
    void putAside();
    void reset(int partner, const std::string& name, bool fFocus, bool fForce);
    bool isEmpty() const;
    bool isNamed() const;
    bool isWhispering() const;
    void applyFormat();
    void showPrompt();

    ChatModule& module_;  // holds the window
    Ref<ChatModel> model_;
    Ref<runtime::Clip> art_;
    double artWidth_;
    Ref<runtime::TextField> input_;
    double lineWidth_ = 0;  // with the number of letters that are left
    double lineMiddle_ = 0;
    Ref<LocaleTextField> prompt_, lettersLeft_;
    Ref<DisplayObject> settingsArt_;
    Ref<runtime::Container> counter_;
    Ref<Btncontrol> settings_, toggle_;
    std::optional<runtime::TextFormat> customFormat_;
    int wanted_ = 0;           // whose name is being asked for
    int partner_ = 0;          // whom the line is for
    std::string nameShown_;    // in front of it: his name
    std::vector<Line> begun_;  // to others: they wait until he turns to them again
};

}  // namespace zantalia
