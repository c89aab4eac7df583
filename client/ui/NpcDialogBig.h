#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

class ImageLoadHelper;

// What a character of the world says, in a bubble that grows with the text.
class NpcChatBubble : public runtime::Sprite {
public:
    explicit NpcChatBubble(const FString& text = {}, int width = 390, int height = 110, bool isSpeakerRight = false);

    void setText(const FString& text);
    void flip();  // the speaker on the other side

private:
    void drawBubble(double height);

    Ref<LocaleTextField> text_;
    int width_, minHeight_;
    bool isSpeakerRight_;
};

// A character of the world speaks to the player: a framed panel that grows into the middle of the screen, then the
// character, then his words.
class NpcDialogBig : public runtime::Sprite {
public:
    enum Format {
        kFormatDefault,     // the bubble above the left part
        kFormatLargeChat,   // a taller bubble at the left
        kFormatBlackoutBC,  // no frame; character and bubble at the right
    };
    static constexpr int kWidth = 750, kHeight = 520, kTitleX = 360, kTitleY = 15;

    // npcUserID 0: nobody speaks. Width and height 0: the usual ones.
    NpcDialogBig(const FString& title, int npcUserID, const FString& npcText = {}, Format format = kFormatDefault,
                 int width = 0, int height = 0, bool closeX = true);
    ~NpcDialogBig() override;

    void setNpcText(const FString& text);
    // Opens it from a point in its parent, to which it was added before.
    void setPosition(runtime::Point start, bool isFullScreen = false);
    using Sprite::setPosition;
    void close();

protected:
    virtual void onClickClose() { close(); }

    int npc_;
    int width_, height_;
    double scale_ = 1;
    Ref<NpcChatBubble> chatbubble_;
    Ref<LocaleTextField> title_;
    Ref<runtime::DisplayObject> bkg_;

private:
    void buildFrame(const FString& title, bool closeX);
    void buildBubble(const FString& text);
    void loadPortrait();
    void onPortrait(ImageLoadHelper& loader, int index);
    void onStep(double part);
    void onOpened();

    Format format_;
    runtime::Point start_, end_;
    Ref<runtime::Sprite> portrait_;
    Ref<ImageLoadHelper> loader_;
    runtime::Point portraitAt_;
};

}  // namespace zantalia
