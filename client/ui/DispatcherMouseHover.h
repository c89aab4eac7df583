#pragma once
#include <vector>

#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::DisplayObject;
using runtime::Ref;

// Tells when the pointer has come to rest on something: calls the listener and raises "hoverOver" there. A press ends
// the wait, since whoever pressed knows what he wants. The target lives on its own.
class DispatcherMouseHover {
public:
    static constexpr char HOVER_OVER[] = "hoverOver";
    enum class Tell { OnceAVisit, AfterEachRest };

    // A second call for the same target and listener changes the delay (milliseconds), also of a visit that has begun.
    static void addHoverEventListener(DisplayObject& target, const runtime::Listener& listener, double delay,
                                      Tell tell = Tell::OnceAVisit);
    static std::vector<Ref<DisplayObject>> targets();
};

}  // namespace zantalia
