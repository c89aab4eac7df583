#pragma once
#include "runtime/DisplayObject.h"

namespace zantalia {

// Something that moves what it holds under the finger. Buttons inside it act on the release.
class ScrollGuard {
public:
    virtual ~ScrollGuard() = default;
    virtual bool fCanScroll() const = 0;

    // What can move this object, or none.
    static const ScrollGuard* around(const runtime::DisplayObject* object) {
        for (const runtime::Container* up = object->parent(); up; up = up->parent()) {
            auto* guard = dynamic_cast<const ScrollGuard*>(up);
            if (guard && guard->fCanScroll()) return guard;
        }
        return nullptr;
    }
};

}  // namespace zantalia
