#pragma once
#include <vector>

#include "client/core/localization/LString.h"
#include "client/core/tweening/ValueTween.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// A key at the side of the bottom bar. Most open a window, and go below the bar with it.
class ActionTab : public runtime::Sprite {
public:
    static constexpr double kWidth = 35, kHeight = 32;

    ActionTab(const Ref<DisplayObject>& icon, const runtime::Callback<void()>& onClick, Ref<DisplayObject> window,
              const FString& tip);

    int getID() const { return id_; }
    DisplayObject* getRelatedObject() const { return window_.get(); }
    bool canHide() const { return bool(window_); }
    void setActive(bool fActive);
    void setTipText(const FString& tip);

private:
    int id_;
    Ref<DisplayObject> window_, over_, active_;
};

// The strip of these keys. It slides up while one of their windows is open.
class SpriteActionBar : public runtime::Sprite {
public:
    // Where it stands among its siblings: below the first while it is down, above the second while it is up.
    explicit SpriteActionBar(Ref<DisplayObject> belowWhenClosed = nullptr, Ref<DisplayObject> aboveWhenOpen = nullptr);

    int addTab(const Ref<DisplayObject>& icon, const runtime::Callback<void()>& onClick,
               const Ref<DisplayObject>& window, const FString& tip);
    void removeTab(int id);
    ActionTab* getTabByID(int id) const;
    void setTabIndex(int id, int index);
    void showTab(int id, bool fShow);
    void showAll(bool fShow);
    bool isVisible(int id) const;
    DisplayObject* getTabWindow(int id) const;
    int getTabForWindow(const DisplayObject* window) const;  // 0: none
    void setTipText(int id, const FString& tip);
    void addImageToTab(int id, const Ref<DisplayObject>& image);

    void show();
    void hide(bool fAnimate = true);
    void update();  // marks the tabs whose windows show
    void deactivate();
    void activate(int index);

    void fitLetters();  // as large as the window of now needs them
    void setBaseY(double y);
    double baseY() const { return base_; }  // where the bar below begins
    double offsetY() const { return offset_; }
    bool isInSight() const { return offset_ < background_->height(); }
    void setOffsetY(double offset);
    double width() const override { return (ActionTab::kWidth + 3) * scaleX(); }

private:
    void layout();
    double hideOffset() const;
    void slideTo(double offset, double time, bool fHide);
    void moveBeside(const Ref<DisplayObject>& sibling, int step);

    Ref<DisplayObject> background_, below_, above_;
    std::vector<Ref<ActionTab>> tabs_;
    Ref<ValueTween> slide_;
    double base_ = 0, offset_ = 0;
};

}  // namespace zantalia
