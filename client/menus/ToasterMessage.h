#pragma once
#include "client/core/tweening/TweenHelper.h"
#include "client/core/tweening/ValueTween.h"
#include "client/shell/Toast.h"
#include "client/ui/Colors.h"
#include "runtime/Sprite.h"
#include "runtime/Timer.h"

namespace zantalia {

class LocaleTextField;

// One notice: slides in at the right edge, stays as long as Toasters say, and fades.
class ToasterMessage : public runtime::Sprite {
public:
    static constexpr double kWidth = 220, kHeight = 50;

    ToasterMessage();

    // A link in the words is that of the whole notice, which is easier to hit.
    static std::string linkOf(const Toast& toast);
    void show(const Toast& toast, double duration);
    void moveTo(double y, double duration, double delay = 0);
    void hide(double duration = 300);
    void startFadeOut();                    // its time is over
    bool isDone() const { return fDone_; }  // he has followed or dismissed it
    // Its time isn't over, and begins anew.
    bool isStanding() const { return parent() && time_->isRunning(); }
    void beginAnew() { time_->setDelay(time_->delay()); }
    // The words of a notice, also for pictures that others put together.
    static Ref<LocaleTextField> makeToasterTextField(std::uint32_t color = Colors::White);

    double width() const override { return kWidth; }
    double height() const override { return height_; }

private:
    void onClick();
    void fadeTo(double alpha, double duration, double delay = 0);
    void onFaded();
    double addContent(runtime::Container& face, const Toast& toast,
                      double right);  // picture and words; how far down they go
    void addCloseButton();
    Ref<DisplayObject> makeReward(const std::string& coins) const;

    double height_ = kHeight;
    bool fDone_ = false;
    std::string link_;
    runtime::Callback<void()> onLink_;
    Ref<runtime::Timer> time_;
    Ref<TweenHelper> fade_, move_;
};

}  // namespace zantalia
