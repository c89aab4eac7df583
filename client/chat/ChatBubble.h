#pragma once
#include <deque>
#include <string>
#include <vector>

#include "client/chat/Kbubbletail.h"
#include "client/core/tweening/ValueTween.h"
#include "client/model/RoomMessages.h"
#include "client/ui/Colors.h"
#include "runtime/Sprite.h"
#include "runtime/Timer.h"

namespace zantalia {

using runtime::Ref;
class Bubble;
class ChatTextField;

// A speech bubble: comes, shows its words for a while and goes. Whispers and notices wait until the player closes them,
// and come back when something else was shown in between. Raises "hideBubble", "updateBubble" when it became more or
// less opaque, "drawBubble", and "button:NAME" for a button of a notice. Its place is the caller's.
class ChatBubble : public runtime::Sprite {
public:
    enum ChatType { kChatTypeNormal, kChatTypeClosed, kChatTypeWhisper, kChatTypeNPC, kChatTypeSystem };
    static constexpr std::uint32_t kChatBubbleColorNormal = Colors::White, kChatBubbleColorClosed = 0xAEDB5D,
                                   kChatBubbleColorWhisper = 0x0F69A5, kChatBubbleColorNPC = 0xDC0EFA,
                                   kChatBubbleColorSystem = 0x000000, kChatBubbleNameColor = 0x35D4FF;
    static constexpr char HIDE_BUBBLE[] = "hideBubble", UPDATE_BUBBLE[] = "updateBubble", DRAW_BUBBLE[] = "drawBubble";
    using Buttons = std::vector<Ref<DisplayObject>>;  // known by their names

    explicit ChatBubble(int userid = 0, const Kbubbletail* kbubbletail = nullptr, double tailHeight = 14,
                        double tailOffset = 0, double width = 108, double height = 72,
                        double hideTimeout = kLineStands);
    ~ChatBubble() override;

    int getUserID() const { return userID_; }  // whose words they are

    // Lines gather while the bubble shows, unless `fClear`. An unknown kind throws.
    void show(const std::string& chat, bool fClear = false, int chatType = kChatTypeNormal,
              const std::string& format = {});
    // Without a text, what waits.
    void showSystemChat(const std::string& chat = {}, const Buttons& buttons = {},
                        const runtime::Callback<void()>& onClickClose = nullptr);
    void closeSystem();  // without an answer
    void queueWhisperChat(const std::string& chat);
    bool asks() const { return !buttons_.empty(); }
    bool hasQueuedChat() const { return !whispers_.empty() || !system_.empty(); }
    void showNextQueuedChat();
    void removeQueuedChat() { whispers_.clear(); }
    void closeWhispers();
    std::string unreadWhispers() const;  // without the name
    void closeRead(bool fInWindow);      // he answers: whispers that he can see go, here or in the chat window
    void hide(bool fFadeOut = true);

    void setMaxHeight(double height) { maxHeight_ = height; }
    double getTailHeight() const;
    double getFinalTailHeight() const { return finalTail_; }   // to which it grows or shrinks
    void setTailHeight(double height, bool fAnimate = false);  // the tip stays where it is
    void setTailOffset(double offset);
    const Kbubbletail& getKbubbletail() const;
    void setKbubbletail(const Kbubbletail& tail);
    double getBubbleHeight() const { return bodyHeight_; }
    double getBubbleWidth() const { return bodyWidth_; }
    double getActualBubbleWidth() const;  // of the drawn shape

    // Over a point of somebody, but all of it on the screen; the tail still points there.
    void standOver(const DisplayObject& person, runtime::Point head);
    runtime::Rect body() const;  // on the screen, without its tail
    double aside() const { return aside_; }
    void setAside(double aside);  // so far to the right of him, on the screen
    // Bubbles are written for small letters. On a phone the whole screen is small, too.
    static double readableScale();

    void onTweenUpdate(double tailHeight);
    void onTweenEnd(double tailHeight) { onTweenUpdate(tailHeight); }

private:
    enum Shown { Words, Whispers, Notice };

    std::uint32_t putLine(const std::string& chat, int chatType, const std::string& format, std::string& markup);
    void showWhispers(const std::string& chat);
    void colorName(std::uint32_t color);
    void drawWhisperBox(const Ref<DisplayObject>& reply);
    void drawSystemBox();
    void onButton(runtime::Event& event);
    void reply();

    void reset();
    void alignLeft();
    void removeButtons();
    void fit(double limit);
    void appear();
    void fadeTo(double alpha);
    void setOpacity(double alpha);
    void hidden();
    void redraw();

    int userID_;
    double bodyWidth_, maxHeight_, bodyHeight_, finalTail_;
    Shown shown_ = Words;
    Ref<Bubble> shape_;
    Ref<ChatTextField> field_;
    Ref<runtime::Timer> hideTimer_;
    Ref<ValueTween> fade_, tail_;
    std::deque<std::string> lines_;  // as markup
    std::string whispers_, system_;
    double whispered_ = 0, aside_ = 0;
    Buttons buttons_;
    runtime::Callback<void()> onClickClose_;  // of the notice that shows or waits
    std::string format_ = "FFF_LT55,11,000000,regular";
};

}  // namespace zantalia
