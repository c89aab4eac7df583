#pragma once
#include <variant>

#include "client/core/localization/LocaleTextField.h"
#include "client/core/time/Delayer.h"
#include "client/ui/Colors.h"
#include "runtime/Sprite.h"

namespace zantalia {

// A short text, or anything else, in a small box beside what it speaks of. It comes when the pointer has rested on its
// target for a moment, and goes when the pointer leaves. For a finger it comes with a tap that does nothing else, or
// when it is shown by that tap, and stays until the next one. All points are in the space of stage2d.
class ToolTip : public runtime::Sprite {
public:
    enum Align {  // where the box lies, seen from its pointer
        kAlignTopRight,
        kAlignTopLeft,
        kAlignTopCenter,
        kAlignBotRight,
        kAlignBotLeft,
        kAlignBotCenter,
        kAlignMouse,
        kAlignLeft,
        kAlignRight,
        kAlignLeftTop,
    };
    enum Style { kStyleDefault, kStyleBubble, kStyleYellowBox };
    static constexpr std::uint32_t kBkgColor = Colors::GoldLight, kBorderColor = Colors::White;
    static constexpr double kDelay = 600;
    using Content = std::variant<FString, Ref<runtime::DisplayObject>>;

    explicit ToolTip(runtime::Container* toolTipParent, int maxWidth = 160, double delay = kDelay,
                     bool fPermanent = false);
    // Comes whenever the pointer rests on the object, which holds it.
    static Ref<ToolTip> addTooltipToObject(
        runtime::DisplayObject* object, const FString& text, Align align = kAlignMouse,
        runtime::Container* toolTipParent = nullptr, double delay = kDelay);

    void show(runtime::DisplayObject* target, double x, double y, Content content, Align align = kAlignTopRight,
              bool fHtml = false, Style style = kStyleDefault, bool fKeepWithinStage = true);
    void hide();
    void leaveWithNextPress();  // wherever that is, or with the next window
    void setContent(Content content);
    void setAlign(Align align) { align_ = align; }
    void keepSide() { fKeepsSide_ = true; }  // this time: the caller's, whatever it covers there
    void setStyle(Style style) { style_ = style; }
    void setTextFormat(const runtime::TextFormat& format);

private:
    void appear();
    void watch(runtime::DisplayObject* target);
    void onPressed();
    void onPointerGone();
    void onAdded(runtime::Event& event);
    void leave();
    void layout();
    void chooseSide(runtime::Point size);
    Ref<runtime::DisplayObject> textContent();
    void drawFrame(double width, double height);
    void drawBubble(double width, double height);
    runtime::Rect boxAt(Align side, runtime::Point at, runtime::Point size) const;
    runtime::Rect withinStage(runtime::Rect box) const;
    void place();

    runtime::Weak<runtime::Container> parent_;
    runtime::Weak<runtime::DisplayObject> target_;
    Ref<LocaleTextField> field_;
    Ref<Cancellable> timer_;
    Content content_;
    runtime::Point anchor_;
    int maxWidth_;
    double delay_;
    Align align_ = kAlignTopRight;  // as the caller wants it
    Align side_ = kAlignTopRight;   // as there is room
    runtime::Point at_;
    Style style_ = kStyleDefault;
    bool fPermanent_;
    bool fKeepsSide_ = false;
    bool fTapActs_ = false;  // the finger that asked for it does something else, too
    bool fHtml_ = false;
    bool fKeepWithinStage_ = true;
};

}  // namespace zantalia
