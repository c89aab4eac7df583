#pragma once
#include <deque>
#include <string>

#include "client/diag/Output.h"
#include "runtime/Sprite.h"
#include "runtime/TextField.h"

namespace zantalia {

// The log on the screen, for developers: the last 500 lines.
class SpriteOutput : public runtime::Sprite {
public:
    SpriteOutput();
    ~SpriteOutput() override;
    void setSize(double width, double height);

    // The launch parameter "trace" is on. Some parts log more then.
    static bool enabled();

private:
    void add(OutputLevel level, std::string_view text);
    void show();

    std::deque<std::string> lines_;
    runtime::Ref<runtime::TextField> field_;
    std::uint64_t sink_;
    bool fWaiting_ = false;
};

// A plain box over the 2D stage; a click closes it.
class AlertBox {
public:
    static void info(std::string_view text) { show(OutputLevel::Info, text); }
    static void show(OutputLevel level, std::string_view text);
};

// Text lines over the 2D stage, one below the other.
class DebugClickTouch {
public:
    static void trace(const std::string& text);
};

// Named entries with a status of their own, newest on top.
class ToggleData {
public:
    static void updateToggleData(const std::string& entry, const std::string& status, std::string detail = {});
    static std::string text();  // for the inspector
};

}  // namespace zantalia
