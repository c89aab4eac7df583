#pragma once
#include <array>

#include "client/core/localization/LocaleTextField.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/model/VeskBoost.h"
#include "runtime/Clip.h"
#include "runtime/Timer.h"

namespace zantalia {

class PrizePrompt;

// The round meter at the lower left: how near the next prize token (vesk) is, and how many there are. A new token is
// celebrated. Raises "prizeWheel" when it is pressed.
class VeskMeter : public runtime::Sprite {
public:
    static constexpr char PRIZE_WHEEL[] = "prizeWheel";

    VeskMeter();

    // 0 to 1. After the delay it is back at what was true before a celebration.
    void setVeskLevel(double level, double delay = 20000);
    double getVeskLevel() const { return level_; }
    void fitLetters();  // as large as the window of now needs them
    void setVeskTokens(int tokens, bool fAnimate = true);
    int getVeskTokens() const { return numTokens_; }
    void setTokensNeededToLevelUp(int tokens);
    void updatePrizePrompt();
    void disablePrizePrompt();
    void enablePrizePrompt(bool fAlways = false);
    void setVeskBoost(const Ref<VeskBoost>& boost);
    const Ref<VeskBoost>& getVeskBoost() const { return boost_; }
    void removeParticles();

    double width() const override { return 74; }
    double height() const override { return 78; }

private:
    // What moves: the fill, a spinner while it rises, sparks that fly off it.
    void onFrame();
    void rise(double passed);
    bool isCelebrating() const { return level_ == 1 && numTokens_ > shownTokens_; }
    void celebrate();
    void drawFill();
    void fadeSpinner(double alpha);
    void onSpinnerFaded();
    void updateParticles();
    void onEmptyTimer();
    void onInactive();

    void showTokens();
    void showCount();
    void onClick();
    DisplayObject* part(const char* name) const;

    Ref<runtime::Container> art_;
    Ref<runtime::Sprite> fillMask_, particles_, button_, boostSign_;
    Ref<LocaleTextField> count_;
    Ref<runtime::Clip> particleEmitter_;
    std::array<Ref<runtime::Clip>, 5> particlePool_;
    std::array<Ref<runtime::Clip>, 2> veskAnimations_;
    Ref<PrizePrompt> prizePrompt_;
    Ref<VeskBoost> boost_;
    Ref<TweenHelper> fader_;
    Ref<runtime::Timer> emptyTimer_, veskInactivityTimer_;

    double level_ = 0, displayLevel_ = 0, levelSave_ = 0;
    double lastUpdateTime_ = 0, emitTime_ = 0;  // no sparks at 0
    std::size_t nextParticleIndex_ = 0;
    int numTokens_ = 0, shownTokens_ = 0, tokensNeededToLevelUp_ = -1;
    bool fMoving_ = false, fLevelWaits_ = false;
};

}  // namespace zantalia
