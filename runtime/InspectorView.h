#pragma once
#include "runtime/Sprite.h"

namespace runtime {

class KeyboardEvent;
class Screen;
class TextField;

// The inspector in the running program. F12 shows frame times and what is under the pointer; Shift+F12 saves that
// object's picture and the whole tree as files beside the player's.
class InspectorView : public Sprite {
public:
    explicit InspectorView(Screen& screen);

protected:
    void tick() override;

private:
    void keyPressed(KeyboardEvent& event);
    void show(bool fShown);
    void save();
    void drawOutline(const DisplayObject* object);
    void drawTimes();

    Screen& screen_;
    Ref<Sprite> outline_;
    Ref<Sprite> times_;
    Ref<TextField> label_;
    Ref<TextField> numbers_;
    bool fShown_ = false;
    Weak<DisplayObject> outlined_;
    Rect box_;
    double updatedAt_ = 0;
};

}  // namespace runtime
