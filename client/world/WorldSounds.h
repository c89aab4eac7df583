#pragma once
#include "runtime/EventDispatcher.h"

namespace zantalia {

// The one switch for all sound of the program. Raises "change".
class WorldSounds : public runtime::EventDispatcher {
public:
    static WorldSounds& instance();
    static bool enabled();
    static void setEnabled(bool fOn);
    // Of everything at once, 0 to 1; the switch stays as it is.
    static double volume();
    static void setVolume(double volume);
};

}  // namespace zantalia
