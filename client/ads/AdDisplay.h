#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

class ZantaliaLoader2;

// The part of the loading screen where advertising shows, with the progress bar below it; its middle is at x 0. Raises
// "complete" when the player may go on.
class AdDisplay : public runtime::Sprite {
public:
    void startAd(int kind);
    void removeAd();
    bool isAdFinished() const { return fFinished_; }  // also when there was none
    bool isShowingAd() const { return false; }
    double getPercentComplete() const { return fFinished_ ? 1 : 0; }

    void addProgressBar(const Ref<ZantaliaLoader2>& bar);
    void removeProgressBar();

private:
    void onNoAd();

    Ref<ZantaliaLoader2> bar_;
    bool fFinished_ = true;
};

}  // namespace zantalia
