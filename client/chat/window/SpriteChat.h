#pragma once
#include <optional>

#include "client/core/tweening/ValueTween.h"
#include "runtime/Sprite.h"

namespace zantalia {

class ChatModule;
class ChatTab;
class DragBar;
class EventChat;
class SpriteControls;
class SpriteTabbingBar;
class SpriteWhisperTab;
using runtime::Ref;

// The chat window: the line to type into, and above it a pane that opens and closes, with the row of tabs and what the
// chosen one shows. The player drags its upper and left edge, its corner, and the partition inside; its right edge
// stays.
class SpriteChat : public runtime::Sprite {
public:
    static constexpr double DY_TOP_TOOLBAR_HEIGHT = 39, DX_MINIMUM_PARTITION_EDGE = 36, DTICK_TOGGLE_CHAT = 500;

    explicit SpriteChat(ChatModule& module);
    ~SpriteChat() override;
    void close();

    // Of the pane. Written, -1 is as large as can be.
    double dyChatHeight() const { return height_; }
    void setDyChatHeight(double height);
    double dxChatWidth() const { return width_; }
    void setDxChatWidth(double width);
    double dxPartition() const { return partition_.value_or(0); }  // where the lines begin
    bool fPartition() const { return partition_.has_value(); }
    void setDxPartition(double partition);
    void updateChatPartition();
    void updateCornerDrag(double dx, double dy);
    void onStopDrag();

    void fit();             // on phones the pane is as large above a low bar as above others
    void showChatWindow();  // the pane, if it is open
    void hideChatWindow();
    bool fIsAnimating() const { return bool(slide_); }
    void hideHelpText();
    void showChatSettingsButton(bool fShow);
    void fontChange(std::uint32_t color, const std::string& size, const std::string& style, const std::string& face);
    double inputWidth() const;

    const Ref<SpriteControls>& spriteChatControls() const { return controls_; }
    const Ref<SpriteTabbingBar>& spriteTabbingBar() const { return tabbing_; }
    const Ref<SpriteWhisperTab>& spriteWhisperTab() const { return whisper_; }

private:
    std::optional<runtime::Point> origin() const;
    double paneScale() const;  // on the stage
    void onToggle(EventChat& event);
    void slide(bool fSnap);
    void slideTo(double part);
    void onSlideEnd();
    void showTab();
    void updateInputField();
    void updateHeight();
    void updateLeftEdge();
    void placeCornerHandle();
    void countUnseen();
    void addHandle(const Ref<DisplayObject>& clip, const char* cursor, void (SpriteChat::*move)(double, double));
    void dragHeight(double dx, double dy);
    void dragWidth(double dx, double dy);
    void dragPartition(double dx, double dy);

    ChatModule& module_;  // holds this
    Ref<runtime::Container> art_;
    Ref<runtime::Sprite> pane_;
    Ref<SpriteControls> controls_;
    Ref<SpriteTabbingBar> tabbing_;
    Ref<ChatTab> friends_, public_;
    Ref<SpriteWhisperTab> whisper_;
    Ref<ChatTab> current_;
    Ref<DisplayObject> corner_;
    std::vector<Ref<DragBar>> handles_;
    Ref<ValueTween> slide_;
    bool fShown_ = false;
    double height_ = 0, openHeight_ = 0;  // now, and when it is open
    double left_ = 0, width_ = 0, minimumWidth_, paneX_;
    std::optional<double> partition_;  // none where the drawing has none
};

}  // namespace zantalia
