#pragma once
#include <vector>

#include "client/core/tweening/ValueTween.h"
#include "client/menus/TopBarButton.h"

namespace zantalia {

class DropDownMenu;
class NamedValues;
class ShellMenuParent;

// The strip at the top of the screen: a row of buttons at each end, and one between them that stretches.
class SpriteTopBar : public runtime::Sprite {
public:
    static constexpr double kHeight = 39;
    using Buttons = std::vector<Ref<TopBarButton>>;

    explicit SpriteTopBar(ShellMenuParent& menuContainer);
    void setButtons(Buttons left, Buttons right, Ref<TopBarButton> spacer);

    void show();  // slides in
    void hide();
    bool isHidden() const { return y() < 0; }
    bool isVisible() const { return parent() && visible() && y() == 0; }
    virtual void update(const Ref<NamedValues>& options = nullptr);  // all buttons show the player's values
    void enable(bool fOn) { setMouseChildren(fOn); }
    // A second click closes it again. What the resting pointer opened goes with it.
    void openDropDownMenu(const runtime::Event& event, const Ref<DropDownMenu>& menu, const TopBarButton& button);

    double width() const override { return width_; }
    void setWidth(double width) override;

protected:
    ShellMenuParent& menuContainer_;

private:
    void layoutButtons();
    void addDivider(double x);
    void slideTo(double y, bool fHide);

    Ref<DisplayObject> bg_;
    Buttons buttonsLeft_, buttonsRight_;
    Ref<TopBarButton> buttonSpacer_;
    Ref<ValueTween> tweenShowHide_;
    double width_ = 990;
};

}  // namespace zantalia
