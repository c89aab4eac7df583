#pragma once
#include "runtime/Sprite.h"

namespace runtime {

// A line around the key that somebody has reached with Tab, as long as it has the focus. It lies above everything, as
// the stage's popup.
class FocusMark : public Sprite {
public:
    static void show(DisplayObject& key);

    explicit FocusMark(DisplayObject& key);
    void tick() override;

private:
    Weak<DisplayObject> key_;
    Rect box_;
};

}  // namespace runtime
