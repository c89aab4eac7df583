#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

class Player;

// A button of the top bar: an icon, a word, and perhaps a small line above it.
class ShellMenuButton : public runtime::Sprite {
public:
    static constexpr double kHeight = 36, kLeftMargin = 8, kRightMargin = 8;

    explicit ShellMenuButton(double width);

    void setSelected(bool fSelected);  // keeps its highlight
    bool isSelected() const { return m_isSelected; }
    void setIcon(const Ref<DisplayObject>& icon, double scale = 0);  // 0: as large as fits
    void setText(const FString& text, std::uint32_t color = 0xFFFFFF);
    double width() const override { return m_width; }
    double height() const override { return kHeight; }
    void setWidth(double width) override;

protected:
    virtual void layout();
    double labelLeft() const { return m_icon ? 40 : kLeftMargin; }
    virtual double labelRight() const { return m_width - kRightMargin; }

    Ref<DisplayObject> m_spriteMouseOver, m_icon;
    Ref<LocaleTextField> m_label;
    double m_width;
    bool m_isSelected = false;
};

class TopBarButton : public ShellMenuButton {
public:
    using Function = runtime::Callback<void()>;
    TopBarButton(double width, bool fArrow, Function functionOnClick = nullptr);

    void setLabel(const FString& text) { setText(text); }
    void setTop(const FString& text);  // in capitals, above the label
    void removeTop();
    void enable() { setTouchable(true); }
    void disable() { setTouchable(false); }
    virtual void update(Player&) {}

protected:
    void layout() override;
    double labelRight() const override { return m_width - (m_spriteArrow ? 18 : kRightMargin); }

private:
    void onClick();

    Ref<DisplayObject> m_spriteArrow;
    Ref<LocaleTextField> m_labelTop;
    Function m_functionOnClick;
    double m_timeLastClicked = -1e9;
};

}  // namespace zantalia
