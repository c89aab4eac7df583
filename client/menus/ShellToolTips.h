#pragma once
#include "client/ui/ToolTip.h"

namespace zantalia {

// The shell's one tool tip, and the objects that show it while the pointer rests on them.
class ShellToolTips {
public:
    static void initialize(runtime::Container* parent, int width = 200);
    static void reset();

    // The offset counts from the target's origin, on the stage.
    static void register_(runtime::DisplayObject* target, ToolTip::Content text, ToolTip::Align align,
                          runtime::Point offset);
    static void unregister(runtime::DisplayObject* target);
    static void enable(runtime::DisplayObject* target);
    static void disable(runtime::DisplayObject* target);  // it stays registered
    static void updateText(runtime::DisplayObject* target, ToolTip::Content text);

    // Now, as when a finger has tapped what does nothing else.
    static void tell(runtime::DisplayObject* target);
    // At a point of the 2D stage. None before initialize().
    static Ref<ToolTip> showTip(runtime::DisplayObject* target, ToolTip::Content text, ToolTip::Align align,
                                runtime::Point location, ToolTip::Style style = ToolTip::kStyleDefault);
    static Ref<ToolTip> showTipHtml(runtime::DisplayObject* target, const FString& text, ToolTip::Align align,
                                    runtime::Point location, ToolTip::Style style = ToolTip::kStyleDefault);
    static void hideTip();
};

}  // namespace zantalia
