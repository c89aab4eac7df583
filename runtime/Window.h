#pragma once
#include "runtime/Screen.h"

namespace runtime {

// The device's window: brings its input to the stage and shows what the screen draws. Closing it ends the loop.
class Window : public Screen {
public:
    // The stage takes the window's size. Throws when the device has no display.
    Window(Ref<Stage> stage, const std::string& title);
    ~Window() override;

    void connect() override;

protected:
    void present(const Pixels& pixels) override;

private:
    struct Native;

    void measure();
    void takeInput();
    void followStage();
    void followCursor();

    std::unique_ptr<Native> native_;
};

}  // namespace runtime
