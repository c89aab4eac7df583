/*
 * Holds the paint as one pixel buffer beneath the drawn layers. Stamps go straight into the
 * buffer, and showPaint() passes it to the bitmap once, however many stamps there were. picture()
 * flattens the slate with its layers into a new buffer.
 */
#include "client/roomgames/paint/Slate.h"

#include "client/ui/DrawUtils.h"
#include "runtime/PixelTools.h"
#include "runtime/Pixels.h"

namespace zantalia {

using namespace runtime;

Slate::Slate()
    : pixels_(std::make_shared<Pixels>(kWidth, kHeight)),
      paint_(addChild(make<Bitmap>(pixels_))),
      lines_(addChild(make<Sprite>())),
      ball_(addChild(make<Sprite>())),
      tools_(addChild(make<Sprite>())) {
    setName("slate");
    // Presses on a placed tool thus count as presses on the slate.
    setMouseChildren(false);
    setBackground(Colors::White);
}

void Slate::setBackground(std::uint32_t color) {
    graphics().clear();
    DrawUtils::fillRect(graphics(), 0, 0, kWidth, kHeight, color);
}

void Slate::clearPaint() {
    PixelTools::fill(*pixels_, {0, 0, kWidth, kHeight}, 0);
    paint_->setPixels(pixels_);
}

void Slate::stamp(const DisplayObject& clip, const Matrix& place, const ColorTransform& color) {
    PixelTools::draw(*pixels_, clip, place, {.color = color});
    fStamped_ = true;
}

void Slate::showPaint() {
    // The exchange clears the flag, so a frame without stamps hands nothing over.
    if (std::exchange(fStamped_, false)) paint_->setPixels(pixels_);
}

std::shared_ptr<Pixels> Slate::picture() const {
    auto picture = std::make_shared<Pixels>(kWidth, kHeight, 0xFFFFFFFF);
    PixelTools::draw(*picture, *this);
    return picture;
}

}  // namespace zantalia
