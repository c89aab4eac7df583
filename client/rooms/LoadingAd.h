#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

class ZantaliaLoader2;

// The part of the loading screen where advertising shows, with the progress bar below it; its middle is at x 0. Raises
// "complete" when the player may go on: he waits for an ad, never for a tip.
class LoadingAd : public runtime::Sprite {
public:
    static inline Ref<LoadingAd> (*maker)() = nullptr;  // AdDisplay enters itself

    virtual void startAd(int kind) = 0;
    virtual void removeAd() = 0;
    virtual bool isAdFinished() const = 0;  // also when there was none
    virtual bool isShowingAd() const = 0;   // a network's
    virtual double getPercentComplete() const = 0;

    virtual void addProgressBar(const Ref<ZantaliaLoader2>& bar) = 0;
    virtual void removeProgressBar() = 0;
};

}  // namespace zantalia
