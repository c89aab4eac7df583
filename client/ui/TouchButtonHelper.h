#pragma once
#include "runtime/DisplayObject.h"
#include "runtime/InputEvents.h"

namespace zantalia {

// Makes any display object a button without a skin: the click sound, a flash of 150 ms before the function is called,
// and on request a zoom under the pointer.
class TouchButtonHelper {
public:
    using DisplayObject = runtime::DisplayObject;
    using Function = runtime::Callback<void(runtime::MouseEvent&)>;
    static constexpr int D_HIGHLIGHT_BRIGHTNESS = 100;
    static constexpr int DTICK_HIGHLIGHT = 150;

    static void addClickSound(DisplayObject* object);
    static void removeClickSound(DisplayObject* object);
    static void addClickAndHighlight(DisplayObject* object, Function onClickFunction = nullptr,
                                     bool fUseRolloverEffect = false);
    static void addClickHighlightAndRoll(DisplayObject* object, Function onClickFunction = nullptr) {
        addClickAndHighlight(object, std::move(onClickFunction), true);
    }
    static void removeClickAndHighlight(DisplayObject* object);
    static void showTouchHighlight(DisplayObject* object);
    static void hideTouchHighlight(DisplayObject* object);
};

}  // namespace zantalia
