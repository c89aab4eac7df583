#pragma once
#include "client/core/localization/LString.h"
#include "client/core/tweening/TweenHelper.h"
#include "runtime/Sprite.h"

namespace zantalia::bubbler {

// A few words over the bubbles. A tap closes it; with a duration it goes by itself.
class BubblerMessage : public runtime::Sprite {
public:
    BubblerMessage(const FString& title, const FString& text, double duration = 0);
    void close();
    void center();  // in its parent's frame

private:
    Ref<TweenHelper> fader_;
};

}  // namespace zantalia::bubbler
