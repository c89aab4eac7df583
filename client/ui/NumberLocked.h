#pragma once
#include "client/core/tweening/NumberTweened.h"

namespace zantalia {

class Kmoneylock;

// A number that only the holder of a money lock adds to. While the lock is held, what the server says does not show.
class NumberLocked : public NumberTweenedBase {
public:
    using NumberTweenedBase::NumberTweenedBase;

    void addValue(const Kmoneylock* kmoneylock, double dvalue, double dtickTween = 0);
    void setValue(double value, double duration = 0) override;
    // What has nothing to do with the game that holds the lock shows all the same.
    void addBeside(double dvalue) {
        if (!fSetValueEnabled_) _addValue(dvalue);
    }
    void setFSetValueEnabled(bool fEnabled) { fSetValueEnabled_ = fEnabled; }

private:
    bool fSetValueEnabled_ = true;
};

}  // namespace zantalia
