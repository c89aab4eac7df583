#pragma once
#include "client/core/tweening/ValueTween.h"
#include "runtime/Clip.h"

namespace zantalia {

using runtime::Ref;

// The puppy on its shelf. Each hand brings it nearer to its bowl.
class SpritePuppy : public runtime::Sprite {
public:
    SpritePuppy();

    void enter();
    void exit(double x);            // walks away, and comes back after a while
    void setProgress(double part);  // it never walks back
    void reactToTreat(bool fGood);

private:
    void walkTo(double x, void (SpritePuppy::*onArrival)() = nullptr);
    void comeBack();
    void show(const char* name);

    Ref<runtime::DisplayObject> shown_;
    Ref<ValueTween> way_;
    double x_;
};

}  // namespace zantalia
