#pragma once
#include "client/core/tweening/ValueTween.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Ref;

// Throws something in a low arc. Raises "complete" where it lands.
class ThrowObject : public runtime::EventDispatcher {
public:
    ThrowObject(const Ref<runtime::DisplayObject>& thing, runtime::Point from, runtime::Point to, double duration);

private:
    void move(double part);

    runtime::Weak<runtime::DisplayObject> thing_;
    runtime::Point from_, to_;
    Ref<ValueTween> way_;
};

}  // namespace zantalia
