#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// The progress bar of the loading screens; its middle is at x 0. It moves on, hidden or not, and raises "complete" once
// when it is full.
class ZantaliaLoader2 : public runtime::Sprite {
public:
    ZantaliaLoader2();

    void setLevel(double level, bool fAnimate = true);  // 0 to 1
    void reset();
    void hide() { setVisible(false); }

private:
    void move();
    void show(double level);

    Ref<runtime::Sprite> fill_;
    double target_ = 0, shown_ = 0;
    bool fComplete_ = false;
};

}  // namespace zantalia
