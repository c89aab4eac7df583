#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// For developers: who holds which textures, and how much memory they take. Looks anew every second.
class SpriteTxmanDebugger : public runtime::Sprite {
public:
    SpriteTxmanDebugger(double width, double height, runtime::Callback<void()> onClose = nullptr);

    double width() const override { return width_; }
    double height() const override { return height_; }
    void close();

private:
    void refresh();
    void addLine(const std::string& text, std::uint32_t color, int indent = 0);
    void addAtlases();
    void addManagers();
    void scroll(double change);
    void onFrame();

    double width_, height_;
    runtime::Callback<void()> close_;
    Ref<runtime::Sprite> content_ = runtime::make<runtime::Sprite>();
    double bottom_ = 0, offset_ = 0, last_ = 0, lastFrame_ = 0;
    int hover_ = 0;  // -1 up, 1 down
};

}  // namespace zantalia
