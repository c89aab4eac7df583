#pragma once
#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/tests/TickTest.h"
#include "runtime/Stage.h"

namespace zantalia {

// A letterboxed stage of the design size, with a mouse and no touch screen.
struct UiTest : TickTest {
    UiTest() {
        runtime::Loop::Display display;
        display.frame = [] { runtime::DisplayObject::tickAll(); };
        runtime::Loop::get().setDisplay(std::move(display));
        useDevice(false);
        NamedValues paths;
        paths.set("image", "http://localhost/");
        Interface::init(paths);
        SpriteStage2d::reset();
        SpriteStage2d::init(stage.get(), true);
    }
    ~UiTest() override {
        runtime::Loop::get().setDisplay({});
        Interface::reset();
        Plat::init(PlatDevice::Android);
    }

    // While the test's own members still live: closing boxes may call it, and what is still being loaded.
    void TearDown() override {
        SpriteStage2d::reset();
        runtime::Loop::get().reset();
    }

    void useDevice(bool fTouch) { Plat::init(PlatDevice::Android, {!fTouch, true}); }
    // Presses and releases in the middle of an object.
    void click(const runtime::DisplayObject& object) { stage->click(object.bounds(nullptr).center()); }

    Ref<runtime::Stage> stage = runtime::make<runtime::Stage>(990, 658);
};

}  // namespace zantalia
