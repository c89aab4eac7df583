#pragma once
#include "runtime/DisplayObject.h"

namespace zantalia {

// For developers: which modules are still alive.
class LoadedComponents {
public:
    static void componentLoaded(runtime::DisplayObject& component, bool fStaticallyLinked);
    static void printCurrentlyLoadedComponents();
};

}  // namespace zantalia
