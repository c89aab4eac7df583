#include "client/roomgames/paint/Slate.h"

#include "client/ui/DrawUtils.h"
#include "runtime/PixelTools.h"
#include "runtime/Pixels.h"

namespace zantalia {

using namespace runtime;

Slate::Slate()
    : m_pixels(std::make_shared<Pixels>(kWidth, kHeight)),
      m_paint(addChild(make<Bitmap>(m_pixels))),
      m_lines(addChild(make<Sprite>())),
      m_ball(addChild(make<Sprite>())),
      m_tools(addChild(make<Sprite>())) {
    setName("slate");
    setMouseChildren(false);
    setBackground(Colors::White);
}

void Slate::setBackground(std::uint32_t color) {
    graphics().clear();
    DrawUtils::fillRect(graphics(), 0, 0, kWidth, kHeight, color);
}

void Slate::clearPaint() {
    PixelTools::fill(*m_pixels, {0, 0, kWidth, kHeight}, 0);
    m_paint->setPixels(m_pixels);
}

void Slate::stamp(const DisplayObject& clip, const Matrix& place, const ColorTransform& color) {
    PixelTools::draw(*m_pixels, clip, place, {.color = color});
    m_fStamped = true;
}

void Slate::showPaint() {
    if (std::exchange(m_fStamped, false)) m_paint->setPixels(m_pixels);
}

std::shared_ptr<Pixels> Slate::picture() const {
    auto picture = std::make_shared<Pixels>(kWidth, kHeight, 0xFFFFFFFF);
    PixelTools::draw(*picture, *this);
    return picture;
}

}  // namespace zantalia
