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
    runtime::Graphics& lines() { return m_lines->graphics(); }
    runtime::Graphics& ball() { return m_ball->graphics(); }
    runtime::Container& tools() { return *m_tools; }

    // All that lies on it.
    std::shared_ptr<runtime::Pixels> picture() const;

private:
    std::shared_ptr<runtime::Pixels> m_pixels;
    Ref<runtime::Bitmap> m_paint;
    Ref<runtime::Sprite> m_lines, m_ball, m_tools;
    bool m_fStamped = false;
};

}  // namespace zantalia
