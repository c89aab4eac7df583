#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

// Words in a white bubble whose tail points down from x on its lower edge. It grows with a longer text.
class SpriteTextBubble : public runtime::Sprite {
public:
    SpriteTextBubble(double width, double height, const FString& text, const runtime::TextFormat& format,
                     double xTail = -1, bool fShadow = true);

    void setText(const FString& text);
    void setTitledText(const FString& title, const FString& text);  // the title is bold
    // The outline: a rounded box with a tail of 12 below it.
    static void drawBubble(runtime::Graphics& g, double width, double height, double xTail, double radius = 10);

private:
    void fit();

    double width_, height_, xTail_;
    Ref<LocaleTextField> field_;
};

// In a row: the icon that a player chose, the name, the mark of platinum members.
class SpritePlayerName : public runtime::Sprite {
public:
    SpritePlayerName(int idNameIcon, const std::string& name, bool fPlatinum, const runtime::TextFormat& textformat);
};

}  // namespace zantalia
