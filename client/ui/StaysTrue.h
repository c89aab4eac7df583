#pragma once
#include "runtime/Timer.h"

namespace runtime {
class DisplayObject;
}

namespace zantalia {

// Keeps true what a screen shows while it stands open, whoever changes it. The screen has it as a member, with the
// function by which it loads:
//
//     StaysTrue true_{*this, {this, &SpriteGemAwards::load}};
//
// While the screen is in view and the line isn't away, that is called every ten seconds (on a very slow line less
// often: it has other things to bring), and on the next frame after the player's deeds were answered. What stands there
// should stay until the answer, and the place in a list after it (SpriteListboxLazy::showAnew).
class StaysTrue {
public:
    using Load = runtime::Callback<void()>;
    StaysTrue(runtime::DisplayObject& screen, Load load);
    StaysTrue(const StaysTrue&) = delete;

private:
    void look();
    void lookSoon();

    runtime::DisplayObject& screen_;
    const Load load_;
    const runtime::Ref<runtime::Timer> timer_;
    bool fSoon_ = false;
};

}  // namespace zantalia
