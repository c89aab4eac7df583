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
    bool isSelected() const { return m_isSelected; }
    void setIcon(const Ref<DisplayObject>& icon, double scale = 0);  // 0: as large as fits
    void setText(const FString& text, std::uint32_t color = Colors::Cream);
    double width() const override { return m_width; }
    double height() const override { return kHeight; }
    void setWidth(double width) override;

protected:
    virtual void layout();
    virtual void showHighlight(bool fOn) { m_spriteMouseOver->setVisible(fOn); }
    double labelLeft() const { return m_icon ? 40 : kLeftMargin; }
    virtual double labelRight() const { return m_width - kRightMargin; }

    Ref<DisplayObject> m_spriteMouseOver, m_icon;
    Ref<FixedWidthTextField> m_label;
    double m_width;
    bool m_isSelected = false;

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
    TopBarButton(double width, bool fArrow, const Function& functionOnClick = nullptr);

    // Grows with its word, and raises "resize" then.
    void setAutosize(bool fAutosize) { m_autosize = fAutosize; }
    void setLabel(const FString& text);
    void setTop(const FString& text);  // in capitals, above the label
    void removeTop();
    void enable() { setTouchable(true); }
    void disable() { setTouchable(false); }
    virtual void update(Player&) {}

protected:
    void layout() override;
    void showHighlight(bool fOn) override;
    double labelRight() const override { return m_width - (m_spriteArrow ? 18 : kRightMargin); }

private:
    void onClick(runtime::Event& event);

    Ref<DisplayObject> m_spriteArrow;
    Ref<LocaleTextField> m_labelTop;
    Function m_functionOnClick;
    double m_timeLastClicked = -1e9, m_widthMin;
    bool m_autosize = false;
};

}  // namespace zantalia
