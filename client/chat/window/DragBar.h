#pragma once
#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Ref;

// An edge or corner that the player drags. The edge follows as long as the pointer leads it: after a limit stopped it,
// the way back counts from where the handle stands.
class DragBar : public runtime::Shared {
public:
    using Function = runtime::Callback<void()>;

    DragBar(Ref<runtime::DisplayObject> handle, std::string cursor, Function onMove, Function onStop = nullptr);
    ~DragBar() override;
    void close();

    double dxMouseChange() const { return dx_; }  // of the last move
    double dyMouseChange() const { return dy_; }

private:
    void showCursor(bool fShow) const;
    void onPress();
    void onMove();
    void onRelease();

    Ref<runtime::DisplayObject> handle_;
    std::string cursor_;
    Function move_, stop_;
    bool fDragging_ = false;
    runtime::Point last_;
    double dx_ = 0, dy_ = 0;
};

}  // namespace zantalia
