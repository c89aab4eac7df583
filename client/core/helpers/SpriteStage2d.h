#pragma once
#include <string>

#include "client/core/helpers/stageGlobal.h"
#include "runtime/Sprite.h"

namespace zantalia {

// What all classic screens are children of: the letterboxed stage of 990 x 658 units, or the real one. None before
// SpriteStage2d::init.
runtime::Container* stage2d();

// The design space of the classic screens, fitted into the window and centred there. Key listeners added to it hear
// every key, whatever has the focus.
class SpriteStage2d : public runtime::Sprite {
public:
    static constexpr double designWidth = 990, designHeight = 658;

    // The first call for the letterboxed form wins.
    static void init(runtime::Stage* stage, bool fStage2d = false);
    static void reset();
    static bool fUseStage2d();
    // While locked, whatever is added to the real stage beside this one is a warning.
    static void lockStage();
    static void unlockStage();

    // Everything classic stands so many window pixels higher: a soft keyboard would cover what somebody writes in.
    static void lift(double pixels);

    static runtime::Point mapCoordToGlobal(const runtime::DisplayObject* object, runtime::Point point);
    static runtime::Point mapCoordToLocal(const runtime::DisplayObject* object, runtime::Point point);

    // The whole window in the stage's units: it reaches beyond the stage on two sides.
    static runtime::Rect window();

    static int stageWidth();  // in window pixels
    static int stageHeight();
    static runtime::DisplayObject* focus();
    static void setFocus(runtime::DisplayObject* object);
    static std::string displayState();
    static void setDisplayState(const std::string& state);
    static double frameRate();
    static void setFrameRate(double rate);

    SpriteStage2d();
    void onStageResize();
    double width() const override { return designWidth; }
    double height() const override { return designHeight; }
    void addEventListener(runtime::EventType type, runtime::Listener listener, bool fCapture = false,
                          int priority = 0) override;
    void removeEventListener(runtime::EventType type, const runtime::Listener& listener,
                             bool fCapture = false) override;
};

}  // namespace zantalia
