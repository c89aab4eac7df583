#include "client/ui/Drag.h"

#include "runtime/LastTap.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

void Drag::follow(DisplayObject& object, Drag drag) {
    struct State {
        Drag drag;
        std::unique_ptr<Event> press = {};  // until it is a drag. None if something inside kept it to itself
        bool fDragging = false;
    };
    if (drag.reach == 0) countEachTap(object);
    const auto state = std::make_shared<State>(State{std::move(drag)});
    const auto follow = [state, &object](MouseEvent& event) {
        const bool fPress = event.type() == "mouseDown";
        if (fPress) state->press = event.clone();
        const auto isFar = [&] {
            const Point way = event.stagePosition() - static_cast<MouseEvent&>(*state->press).stagePosition();
            return way.length() >= state->drag.reach * object.stage()->tapReach() / kTapReach;
        };
        if (state->press && isFar() && object.stage()->takePress(object)) {
            state->fDragging = true;
            state->drag.begin(*std::exchange(state->press, nullptr));
        }
        if (state->fDragging && !fPress) state->drag.move(event);
    };
    const auto end = [state](MouseEvent& event) {
        state->press = nullptr;
        if (std::exchange(state->fDragging, false)) state->drag.end(event);
    };
    for (const char* type : {"mouseDown", "pressMove"}) object.listen(type, &object, follow);
    for (const char* type : {"pressEnd", "pressLost"}) object.listen(type, &object, end);
}

}  // namespace zantalia
