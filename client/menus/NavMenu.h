#pragma once
#include <string>

#include "client/core/localization/LString.h"
#include "client/core/tweening/ValueTween.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

// The base of the shell's menus: a background, perhaps a title bar, a highlight, and how it comes and goes. Raises
// "close", and after a choice "select".
class NavMenu : public runtime::Sprite {
public:
    static constexpr char MENU_SELECT[] = "select";
    static constexpr double kMenuX = 5, kMenuY = 34;
    static const runtime::TextFormat kTitleTextFormat;
    enum class Background { None, Popup, NavMenu };
    enum class Align { None, Left, Center, Right };

    explicit NavMenu(double menuWidth = 0, double menuHeight = 0, Background background = Background::None,
                     Align align = Align::None);

    static bool isEnabled() { return !disabled_; }  // whether menus may open
    void addTitleBar(const FString& text1, const FString& text2);
    virtual void resize(double width, double height);
    void clearMenu() { removeChildren(1); }

    virtual void open(bool fAnimate = false);
    virtual void close(bool fAnimate = false);
    // The part of it that a link asked for, before it opens.
    virtual void showSubmenu(const std::string& /*submenu*/) {}
    bool isOpen() const { return isOpen_; }
    bool isOpening() const { return isOpen_ && y() < kMenuY; }
    bool isOutgrown() const;  // in the window and language of now its words would have another size

    void setHighlight(double x, double y, double w, double h);
    void clearHighlight() { highlight_->setVisible(false); }

protected:
    static inline bool disabled_ = false;
    void itemSelected();
    void onClosed(runtime::Event& event);
    virtual void drawHighlight(double w, double h);
    virtual void onClickClose() { close(); }
    void addCloseButton();

    Ref<runtime::Sprite> titlebar;
    Ref<SpriteButton> buttonClose;
    Ref<runtime::Sprite> highlight_;
    Ref<DisplayObject> background_;
    bool isOpen_ = false;

private:
    void slideTo(double y, double duration, EasingFunction easing, bool fRemove);

    Align align_;
    double letters_;
    std::string language_;
    Ref<ValueTween> slider_;
};

}  // namespace zantalia
