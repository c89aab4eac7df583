#pragma once
#include "client/core/audio/Ksound.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/prizes/bubbler/BubblerPrizes.h"
#include "runtime/Timer.h"

namespace zantalia::bubbler {

class PrizesWon;

// A bubble with a prize inside and its price on it. It drifts up and down, swinging, and bursts when it is tapped.
class Bubble : public runtime::Sprite {
public:
    static constexpr char POPPED[] = "popped";

    Bubble();

    void setPrize(const Ref<PrizeInfo>& prize);
    const Ref<PrizeInfo>& getPrize() const { return prize_; }
    int getVesk() const { return prize_ ? prize_->getVesk() : 0; }
    int getPosition() const { return prize_->getPosition(); }
    const std::vector<Ref<PrizeItem>>& getItems() const { return prize_->getItems(); }
    bool isPrizeImagesLoaded() const { return prize_->isLoaded(); }
    bool isPrizeImagesLoading() const { return prize_->isLoading(); }
    // Only with a bubble of the same price: the pictures of the bubbles stay.
    void swapPrizes(Bubble& other) { std::swap(prize_, other.prize_); }

    void startMove(const runtime::Rect& area, bool fRandomStart = true);
    // As if it had started so many milliseconds ago.
    void advance(double time) { startTime_ -= time; }
    void pauseMove() { setTicking(false); }
    void resumeMove();
    void disable() { fadeTo(0.25, 0.4); }  // too dear
    void enable() { fadeTo(1, 1); }
    // Its prize flies into the tray. When all is there, the bubble goes and raises POPPED.
    void pop(PrizesWon& tray);

    static double scaleOf(int vesk);
    static void enableSound(bool fOn);

protected:
    void tick() override;

private:
    void fadeTo(double alpha, double enough);
    void showBurst(double scale);
    void onPopTimer();
    void leave();

    Ref<PrizeInfo> prize_;
    Ref<runtime::Container> clip_;  // what the picture is drawn from
    Ref<runtime::Bitmap> bitmap_;
    Ref<TweenHelper> fader_;
    Ref<runtime::Timer> popTimer_;

    runtime::Rect area_;
    double startTime_ = 0, velX_ = 0, velY_ = 0, side_ = 50;
    int amplitude_ = 0, startX_ = 0, startY_ = 0;
};

}  // namespace zantalia::bubbler
