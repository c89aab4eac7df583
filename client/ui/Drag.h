#pragma once
#include "runtime/DisplayObject.h"
#include "runtime/InputEvents.h"

namespace zantalia {

// What hears of drags that begin on an object: `begin` gets the press itself, `end` comes at the release and when the
// press was lost.
struct Drag {
    runtime::Listener begin, move, end;
    double reach = 0;  // pixels of a plain display: who goes less far only taps. 0: the press is the drag, for handles

    static constexpr double kReach = runtime::kTapReach;

    static void follow(runtime::DisplayObject& object, Drag drag);
};

}  // namespace zantalia
