#pragma once
#include <memory>

#include "runtime/Bitmap.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// What one paints on. From below: the background, the paint that stays, lines and ball, and the tools that were placed.
class Slate : public runtime::Sprite {
public:
    static constexpr int kWidth = 870, kHeight = 523;

    Slate();
    static bool contains(runtime::Point p) { return p.x >= 0 && p.x < kWidth && p.y >= 0 && p.y < kHeight; }

    void setBackground(std::uint32_t color);
    void clearPaint();
    void stamp(const runtime::DisplayObject& clip, const runtime::Matrix& place, const runtime::ColorTransform& color);
    void showPaint();  // after the last stamp of a frame

    // Redrawn when something moved.
    runtime::Graphics& lines() { return lines_->graphics(); }
    runtime::Graphics& ball() { return ball_->graphics(); }
    runtime::Container& tools() { return *tools_; }

    // All that lies on it.
    std::shared_ptr<runtime::Pixels> picture() const;

private:
    std::shared_ptr<runtime::Pixels> pixels_;
    Ref<runtime::Bitmap> paint_;
    Ref<runtime::Sprite> lines_, ball_, tools_;
    bool fStamped_ = false;
};

}  // namespace zantalia
