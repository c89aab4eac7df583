#pragma once
#include "client/core/tweening/TweenHelper.h"
#include "runtime/Clip.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// The star above an entrant. A tap anywhere on him fills it. Before clothes, light comes down when the pointer is
// there.
class VoteButton : public runtime::Sprite {
public:
    static constexpr double kWidth = 80, kHeight = 350;

    VoteButton();
    void resize(double x, double y, double width, double height);  // more room for fingers
    void setState(const std::string& state);                       // "on", or anything else
    bool isOn() const { return fOn_; }
    void enable(bool fEnable);
    void setLights(bool fLights);

private:
    void showFace();
    void onPointer(bool fOver);
    void play(const Ref<runtime::Clip>& light);

    Ref<runtime::DisplayObject> face_;
    Ref<runtime::Clip> rollover_, selected_;  // none for photos
    bool fOn_ = false, fOver_ = false;
};

// It circles around whoever somebody has voted for.
class Star : public runtime::Sprite {
public:
    Star();
    void animate(runtime::Point around);
    void fadeOut();
    void stop();

protected:
    void tick() override;

private:
    Ref<TweenHelper> fader_;
    runtime::Point center_;
    double radiusX_ = 0, radiusY_ = 0, angle_ = 0, started_ = 0;
};

}  // namespace zantalia
