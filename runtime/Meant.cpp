#include "runtime/Meant.h"

#include "runtime/DisplayObject.h"
#include "runtime/WeakMap.h"

namespace runtime {

static WeakMap<unsigned>& marks() {
    static auto& all = *new WeakMap<unsigned>;
    return all;
}

void setMeant(const DisplayObject& object, Meant what, bool fMeant) {
    if (!fMeant && !marks().find(&object)) return;
    unsigned& mark = marks()[&object];
    mark = fMeant ? mark | unsigned(what) : mark & ~unsigned(what);
}

bool isMeant(const DisplayObject& object, Meant what) {
    for (const DisplayObject* o = &object; o; o = what == Meant::Layers ? nullptr : o->parent()) {
        const unsigned* found = marks().find(o);
        if (found && *found & unsigned(what)) return true;
    }
    return false;
}

}  // namespace runtime
