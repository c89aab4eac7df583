#pragma once
#include "client/model/Item.h"
#include "client/ui/ClockTimer.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

// A flag of the races that can be bought: its picture, what it says of itself, and its price. The whole is one button.
class RaceFlagPane : public SpriteButton {
public:
    // Without a picture it loads its own.
    explicit RaceFlagPane(const Ref<Item>& item, Ref<runtime::DisplayObject> picture = nullptr, int width = 130,
                          int height = 110);
};

// The name of the races on its board; 0: as it was drawn.
Ref<runtime::DisplayObject> makeRaceLogo(double width = 0);

// Counts down to the start, and raises "timer" there.
class RaceClock : public runtime::Sprite {
public:
    RaceClock();
    void start(double milliseconds);  // one that runs keeps its own end
    void stop();
    bool isRunning() const { return clock_->isRunning(); }

private:
    void showTime();
    void onTimer();

    Ref<LocaleTextField> time_;
    Ref<ClockTimer> clock_;
};

}  // namespace zantalia
