#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/model/VeskBoost.h"
#include "runtime/Clip.h"
#include "runtime/Timer.h"

namespace zantalia {

// The round meter at the lower left: how near the next prize token is, and how many there are. A new token is
// celebrated. Raises "prizeWheel" when it is pressed.
class VeskMeter : public runtime::Sprite {
public:
    static constexpr char PRIZE_WHEEL[] = "prizeWheel";

    VeskMeter();

    void setVeskLevel(double level);  // 0 to 1
    double getVeskLevel() const { return level_; }
    void setVeskTokens(int tokens, bool fAnimate = true);
    int getVeskTokens() const { return tokens_; }
    void setTokensNeededToLevelUp(int tokens);
    void setVeskBoost(const Ref<VeskBoost>& boost);
    const Ref<VeskBoost>& getVeskBoost() const { return boost_; }
    // The words over the meter: what the tokens are good for.
    void enablePrizePrompt(bool fAlways = false);
    void disablePrizePrompt();

    double width() const override { return 74; }
    double height() const override { return 78; }

protected:
    void tick() override;

private:
    void drawFill();
    void showTokens();
    void celebrate();
    void afterFull();
    void updatePrompt();
    bool canLevelUp() const;

    Ref<runtime::Container> art_;
    Ref<runtime::Sprite> fillMask_;
    Ref<runtime::Clip> spinner_, fanfare_;
    Ref<LocaleTextField> count_;
    Ref<DisplayObject> prompt_;
    Ref<VeskBoost> boost_;
    Ref<runtime::Timer> emptyTimer_;
    double level_ = 0, shown_ = 0, saved_ = 0, last_ = 0;
    int tokens_ = 0, needed_ = -1;
    enum { Never, PointerOver, Always } state_ = PointerOver;
    bool fOver_ = false;
};

}  // namespace zantalia
