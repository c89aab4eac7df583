#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

class ZantaliaLoader2;

// The part of the loading screen where advertising shows, with the progress bar below it; its middle is at x 0. Raises
// "complete" when the player may go on: he waits for an ad, never for a tip.
class AdDisplay : public runtime::Sprite {
public:
    void startAd(int kind);
    void removeAd();
    bool isAdFinished() const { return fFinished_; }  // also when there was none
    bool isShowingAd() const;                         // a network's
    double getPercentComplete() const;

    void addProgressBar(const Ref<ZantaliaLoader2>& bar);
    void removeProgressBar();

private:
    void onAdFinished();

    Ref<ZantaliaLoader2> bar_;
    bool fFinished_ = true;
};

}  // namespace zantalia
