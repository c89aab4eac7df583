#pragma once
#include <string>
#include <vector>

#include "client/chat/ChatLog.h"
#include "client/chat/ChatLogStyle.h"
#include "client/chat/SpriteChatUI.h"
#include "client/model/RoomMessages.h"
#include "runtime/TextFormat.h"

namespace runtime {
class KeyboardEvent;
class TextField;
}  // namespace runtime

namespace zantalia {

class FontSettings;
class Popover;
class ShapedButton;
class SpriteDazmoraGamePlayers;

// What the chat bar asks of the screen around it.
class ChatOwner {
public:
    virtual ~ChatOwner() = default;
    virtual runtime::Container& chatOverlays() = 0;  // where panels of the bar open
    virtual void compressedViewChatModule() = 0;
    virtual void expandedViewChatModule() = 0;
    virtual void hideLegacyControl() = 0;  // the chat window takes over, once there is one
    virtual void closeChatModuleWindow(bool fSnapClosed = false) = 0;
};

// The line at the bottom into which the player types, with the log of all that was said and the look of his lines.
// Raises "sendChat" when he sends one, "resize", and a ShellFriendEvent for somebody's card.
class Chat : public runtime::Sprite {
public:
    static constexpr int MAX_CHARS = kLongestLine;
    static constexpr char ST_EVENT_SEND[] = "sendChat";
    static const runtime::TextFormat TEXT_FORMAT_DEFAULT, TEXT_FORMAT_WHISPER_NAME;

    Chat(ChatOwner& owner, double width);
    ~Chat() override;

    void update();  // the player's record changed
    // With a name, the line is begun for him, and his id goes with it while the name stands in front.
    void focus(const std::string& fillInName = {}, int userid = 0);
    std::string getUnfilteredChatText(bool fErase = false);
    std::string getChatText(bool fErase = false);
    int useridTo() const;                   // whom the last line was begun for; 0: nobody, or the name is gone
    std::string getChatTextFormat() const;  // empty while the player has none of his own

    // Young players whose chat is limited are asked once to confirm their address.
    void setWhiteListOnly(bool fWhiteList, bool fEmailVerified = false, bool fYoung = false);
    bool shouldShowEmailVerify() const { return fEmailPromptDue_ && !fEmailPromptShown_; }
    void hasShownEmailVerify() { fEmailPromptShown_ = true; }

    void enableFontSettings(bool fEnable);
    void onClickFontSettings(DisplayObject& opener);
    bool isCustomTextEnabled() const { return fCustomText_; }
    bool isTextInputAllowed() const { return true; }
    FontSettings& fontSettings() const { return *fontSettings_; }

    void logChat(int fromUserID, int toUserID, const std::string& chat, const ChatType& type, int category = 0,
                 const ChatLog::Mark& mark = nullptr, const std::string& format = {});
    std::string getChatLog() const { return log_->getLog(); }
    const Ref<SpriteChatUI>& getChatLogSprite() const { return view_; }
    // In a window that the player opens, or over the whole room.
    void openChatLog(runtime::Sprite& window, runtime::Container& content) { view_->open(window, content); }
    void setChatLogStyle(const ChatLogStyle& style);
    bool isLogCompact() const { return style_ == &ChatLogStyle::STYLE_SMALL; }
    bool isLogFullScreen() const { return style_ == &ChatLogStyle::STYLE_FULL_SCREEN; }
    void showPlayers(bool fShow);
    bool fPlayersHidden() const;
    void updatePlayers();
    void setChatRoomAnswers(const std::map<int, int>& mapUseridToAnswer);
    void setMiniProfile(MiniProfile& card);

    // These keep the row of players along a casino game; elsewhere they do nothing.
    void updatePlayerTotems(int userid);
    void updateLayout(const std::vector<int>& rguserid);  // only these play here
    void resetChatFilter();
    void notifyTotemPayout();
    void notifyBetPlaced(int dBetsPlaced = 1);

    double width() const override { return width_; }

private:
    void onKeyDown(runtime::KeyboardEvent& event);
    void send();
    void showPrompt();
    bool highlightRecipientName();
    void applyFont();
    void layout();
    void showGamePlayers();
    void onViewResize();
    void openCard(int userid, const CardPlacer& place);

    ChatOwner& owner_;
    double width_, widthNormal_;
    Ref<DisplayObject> background_;
    Ref<runtime::TextField> input_, prompt_, lettersLeft_;
    Ref<ShapedButton> sendButton_, fontButton_;
    Ref<FontSettings> fontSettings_;
    Ref<Popover> fontSettingsOpen_;
    Ref<SpriteChatUI> view_;
    Ref<SpriteDazmoraGamePlayers> gamePlayers_;
    Ref<ChatLog> log_;
    const ChatLogStyle* style_ = nullptr;
    CardPlacer placeCard_;
    std::string lastLine_;
    std::string filledName_;  // by the program, with its owner's id
    int filledUser_ = 0, lineUser_ = 0;
    bool fCustomText_ = false;
    bool fWhiteListOnly_ = false, fEmailPromptDue_ = false, fEmailPromptShown_ = false;
};

}  // namespace zantalia
