#pragma once
#include "runtime/DisplayObject.h"

namespace runtime {

// A button with three looks and a hit area that is never drawn. They are no children: nobody finds them by walking the
// tree, but the program may read and exchange them.
class StateButton : public DisplayObject {
public:
    explicit StateButton(Ref<DisplayObject> up = nullptr, Ref<DisplayObject> over = nullptr,
                         Ref<DisplayObject> down = nullptr, Ref<DisplayObject> hitTest = nullptr);

    const Ref<DisplayObject>& upState() const { return up_; }
    const Ref<DisplayObject>& overState() const { return over_; }
    const Ref<DisplayObject>& downState() const { return down_; }
    const Ref<DisplayObject>& hitTestState() const { return hitTest_; }
    void setUpState(Ref<DisplayObject> look);
    void setOverState(Ref<DisplayObject> look);
    void setDownState(Ref<DisplayObject> look);
    void setHitTestState(Ref<DisplayObject> look) { hitTest_ = std::move(look); }

    // A disabled button keeps its up look and takes no pointer.
    bool enabled() const { return fEnabled_; }
    void setEnabled(bool fEnabled);
    bool useHandCursor() const { return buttonMode(); }
    void setUseHandCursor(bool fHand) { setButtonMode(fHand); }

    bool isInteractive() const override { return true; }

protected:
    void draw(Recorder& recorder) const override;
    Rect ownBounds(const Matrix& to) const override;
    bool ownHit(Point local) const override;
    void tick() override;

private:
    enum class Look { Up, Over, Down };
    void show(Look look);
    const Ref<DisplayObject>& shown() const;

    Ref<DisplayObject> up_, over_, down_, hitTest_;
    Look look_ = Look::Up;
    bool fPressed_ = false;
    bool fEnabled_ = true;
};

}  // namespace runtime
