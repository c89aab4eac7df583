#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

class PopUpMessage;
class Popover;

// A question mark that opens an explanation. A press anywhere else closes it.
class SpriteButtonHelp : public SpriteButton {
public:
    SpriteButtonHelp(FString help, int width, int height);

private:
    void open();
    void closePopUp();

    FString help_;
    int dxWidth_, dyHeight_;
    Ref<PopUpMessage> popUp_;
    Ref<Popover> open_;
};

class SpriteLabelWithHelp : public runtime::Sprite {
public:
    Ref<LocaleTextField> textfield;
};

class SpriteHelpText {
public:
    static Ref<SpriteButtonHelp> spriteButtonHelp(const FString& help, int width, int height);
    // A label, and behind it a question mark when there is something to explain.
    static Ref<SpriteLabelWithHelp> spriteLabelWithHelp(
        const FString& label, const FString& help, const runtime::TextFormat& textformatStyle, int width, int height,
        bool fWordWrap, bool fMultiline, int dxBtnOffset = 0, int dyBtnOffset = 0, int widthHelp = 0);
};

// Shows a text that was refused, with the words between "<bad>" and "</bad>" marked.
class DialogBadWords : public DialogBase2 {
public:
    DialogBadWords(const FString& subject, const FString& body,
                   const char* title = "profile.send_message.bad_word.title");
    static void markBadWords(runtime::TextField& textfield);
};

// Drawings that several screens share.
class Asset {
public:
    static Ref<runtime::DisplayObject> createTopBarHighlight();
    static Ref<runtime::DisplayObject> createIconCoin();
    static Ref<runtime::Sprite> createObjectBox(int dx = -1, int dy = -1);
};

}  // namespace zantalia
