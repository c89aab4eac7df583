#pragma once
#include "client/ui/Colors.h"
#include "client/ui/FixedWidthTextField.h"

namespace runtime {
class MouseEvent;
}

namespace zantalia {

using runtime::DisplayObject;

class Player;

// A button of the top bar: an icon and a word. With a mouse, resting on it is as good as a click; once one menu has
// opened that way, the neighbours open theirs almost at once.
class ShellMenuButton : public runtime::Sprite {
public:
    static constexpr double kHeight = 36, kLeftMargin = 8, kRightMargin = 8;

    explicit ShellMenuButton(double width);

    // How long the pointer must rest on any of them (milliseconds).
    static void setHoverTime(double milliseconds);

    void setSelected(bool fSelected);  // keeps its highlight
    bool isSelected() const { return isSelected_; }
    void setIcon(const Ref<DisplayObject>& icon, double scale = 0);  // 0: as large as fits
    void setText(const FString& text, std::uint32_t color = Colors::Cream);
    double width() const override { return width_; }
    double height() const override { return kHeight; }
    void setWidth(double width) override;

protected:
    virtual void layout();
    virtual void showHighlight(bool fOn) { spriteMouseOver_->setVisible(fOn); }
    double labelLeft() const { return icon_ ? 40 : kLeftMargin; }
    virtual double labelRight() const { return width_ - kRightMargin; }

    Ref<DisplayObject> spriteMouseOver_, icon_;
    Ref<FixedWidthTextField> label_;
    double width_;
    bool isSelected_ = false;

private:
    void onHover();
    void onRollOut(runtime::MouseEvent& event);
    void leftTo(DisplayObject* other);
    void onMenuLeft(runtime::MouseEvent& event);
    static void watchAll(double delay);
};

class TopBarButton : public ShellMenuButton {
public:
    using Function = runtime::Listener;  // hears "click" or "hoverOver"
    TopBarButton(double width, bool fArrow, const Function& onClick = nullptr);

    // Grows with its word, and raises "resize" then.
    void setAutosize(bool fAutosize) { autosize_ = fAutosize; }
    void setLabel(const FString& text);
    void setTop(const FString& text);  // in capitals, above the label
    void removeTop();
    void enable() { setTouchable(true); }
    void disable() { setTouchable(false); }
    virtual void update(Player&) {}

protected:
    void layout() override;
    void showHighlight(bool fOn) override;
    double labelRight() const override { return width_ - (spriteArrow_ ? 18 : kRightMargin); }

private:
    void onClick(runtime::Event& event);

    Ref<DisplayObject> spriteArrow_;
    Ref<LocaleTextField> labelTop_;
    Function onClick_;
    double timeLastClicked_ = -1e9, widthMin_;
    bool autosize_ = false;
};

}  // namespace zantalia
