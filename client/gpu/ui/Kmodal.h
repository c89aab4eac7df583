#pragma once
#include "runtime/Callback.h"

namespace runtime {
class DisplayObject;
struct GpuTouch;
}  // namespace runtime

namespace zantalia {

using runtime::Callback;
using runtime::Ref;

// A layer that shows objects above all others, so that nothing below them can be touched.
class Kmodal : public runtime::Shared {
public:
    using Function = Callback<void(runtime::DisplayObject&)>;
    using FunctionTouching = Callback<bool(const runtime::GpuTouch&)>;

    Kmodal(Function onAdd, Function onRemove, FunctionTouching isTouchingModal);

    void add(runtime::DisplayObject& dob);
    void remove(runtime::DisplayObject& dob, bool fDispose = false);
    bool fTouchingModal(const runtime::GpuTouch& touch) const;

    // None until the start-up has set them. The shell sets them once more, to its own.
    static const Ref<Kmodal>& Room();
    static const Ref<Kmodal>& RoomFullscreen();
    static const Ref<Kmodal>& Shell();
    static void setRoom(const Ref<Kmodal>& kmodal);
    static void setRoomFullscreen(const Ref<Kmodal>& kmodal);
    static void setShell(const Ref<Kmodal>& kmodal);
    static void reset();

protected:
    Function onAdd_, onRemove_;
    FunctionTouching isTouchingModal_;
};

}  // namespace zantalia
