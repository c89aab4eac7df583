#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/model/Lottery.h"
#include "runtime/Sprite.h"
#include "runtime/Timer.h"

namespace zantalia {

// Who won last and what lies in the water now: a small panel that is tapped as a whole.
class SpriteLotteryInfo : public runtime::Sprite {
public:
    explicit SpriteLotteryInfo(const LotteryStatus& status);
    void add(int coins);  // somebody has thrown them in

private:
    void addWinner(const LotteryWinner& winner, double y);
    void showJackpot();

    double jackpot_;
    Ref<LocaleTextField> amount_;
    Ref<runtime::Timer> counting_;
};

// An arrow that falls down and rises again.
class BouncingArrow : public runtime::Sprite {
public:
    BouncingArrow();

private:
    void move();

    Ref<runtime::Sprite> shape_;
    Ref<TweenHelper> tween_;
};

}  // namespace zantalia
