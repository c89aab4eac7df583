#pragma once
#include "client/core/tweening/TweenHelper.h"
#include "runtime/Sprite.h"

namespace zantalia {

// The words over the meter of prize tokens, standing on their point: win something, or reach the next level.
class PrizePrompt : public runtime::Sprite {
public:
    enum State { kPrizePromptNever, kPrizePromptMouseOver, kPrizePromptAlways };

    PrizePrompt();

    void show(runtime::Container& parent);
    // Without force, the words about a level stay, and so do those that are always there.
    void hide(bool fForce);
    void update(bool fLevelUp);
    void enable(bool fAlways = false) { state_ = fAlways ? kPrizePromptAlways : kPrizePromptMouseOver; }
    void disable();
    bool isShown() const { return fShown_; }
    bool isLevelUpPrompt() const { return isLevelUpPrompt_; }
    State getState() const { return state_; }
    void setState(State state) { state_ = state; }

protected:
    void tick() override;

private:
    void fadeTo(double alpha);

    Ref<DisplayObject> win_, levelUp_;
    Ref<TweenHelper> fader_;
    State state_ = kPrizePromptMouseOver;
    bool isLevelUpPrompt_ = false, fShown_ = false;
    double bobSince_;
};

}  // namespace zantalia
