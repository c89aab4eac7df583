#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// The bags of frosting on the wall. While the baker may choose one, they glow and take taps.
class FrostingStation : public runtime::Shared {
public:
    FrostingStation(runtime::DisplayObject* item, const runtime::Callback<void(const std::string& color)>& onColor);
    void enable(bool fEnable);
    const runtime::DisplayObject* glowing() const { return fEnabled_ ? item_.get() : nullptr; }

private:
    runtime::Weak<runtime::DisplayObject> item_;
    bool fEnabled_ = false;
};

}  // namespace zantalia
