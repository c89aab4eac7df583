#include "client/ui/NumberLocked.h"

#include <stdexcept>

#include "client/boot/Future.h"
#include "client/ui/Kmoneylock.h"

namespace zantalia {

void NumberLocked::addValue(const Kmoneylock* kmoneylock, double dvalue, double dtickTween) {
    if (Future::fEnabled()) {
        if (!kmoneylock) throw std::invalid_argument("Must pass in a money lock");
        if (!Kmoneylock::fLockedBy(*kmoneylock)) {
            throw std::logic_error("Expecting money lock: " + kmoneylock->stDebugName());
        }
    }
    _addValue(dvalue, dtickTween);
}

void NumberLocked::setValue(double value, double duration) {
    if (fSetValueEnabled_) return NumberTweenedBase::setValue(value, duration);
    // The new balance waits; the shown one arrives where it was going.
    NumberTweenedBase::setValue(this->value());
}

}  // namespace zantalia
