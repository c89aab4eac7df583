#pragma once
#include "client/core/tweening/TweenHelper.h"
#include "client/ui/SpriteTextBubble.h"

namespace zantalia {

// A mark on the telescope's picture that tells what is there, while the pointer rests on it. By touch, a tap opens the
// note and the next one closes it.
class SkySpot : public runtime::Sprite {
public:
    SkySpot(FString title, FString description, runtime::Container& notes);

private:
    void open();
    void close();
    void fade(double from, double to);

    FString title_, description_;
    runtime::Container& notes_;  // over the frame
    Ref<SpriteTextBubble> note_;
    Ref<TweenHelper> fade_;
};

}  // namespace zantalia
