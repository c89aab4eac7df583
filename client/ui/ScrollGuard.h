#pragma once
#include "runtime/DisplayObject.h"

namespace zantalia {

// Something that moves what it holds under the finger. Buttons inside it act on the release, and not after a drag.
class ScrollGuard {
public:
    virtual ~ScrollGuard() = default;
    virtual bool fCanScroll() const = 0;
    virtual bool fScrolled() const = 0;  // since the last press

    // What can move this object, or none.
    static const ScrollGuard* around(const runtime::DisplayObject* object) {
        for (const runtime::Container* up = object->parent(); up; up = up->parent()) {
            auto* guard = dynamic_cast<const ScrollGuard*>(up);
            if (guard && guard->fCanScroll()) return guard;
        }
        return nullptr;
    }
    // Whether a click on the object is the end of a drag.
    static bool endsDrag(const runtime::DisplayObject* object) {
        const ScrollGuard* guard = around(object);
        return guard && guard->fScrolled();
    }
};

}  // namespace zantalia
