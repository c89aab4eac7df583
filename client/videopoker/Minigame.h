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
    void setProgress(double part);  // it never walks back
    void reactToTreat(bool fGood);

private:
    void walkTo(double x);
    void show(const char* name);

    Ref<runtime::DisplayObject> shown_;
    Ref<ValueTween> way_;
    double x_;
};

// At the bowl it gets its treats, and pays for each until it has had enough.
class Minigame : public runtime::Sprite {
public:
    using Done = runtime::Callback<void()>;
    using Won = runtime::Callback<void(int chips)>;
    explicit Minigame(Ref<SpritePuppy> puppy) : puppy_(std::move(puppy)) {}
    void start(std::vector<int> chipsPerClick, Done onComplete, Won onWon);

private:
    void pick(runtime::DisplayObject* treat);

    Ref<SpritePuppy> puppy_;
    std::vector<int> chips_;
    Done onComplete_;
    Won onWon_;
};

}  // namespace zantalia
