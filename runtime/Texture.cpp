#include "runtime/Texture.h"

#include <stdexcept>

namespace runtime {

void Texture::setPixels(PixelsPtr pixels, double scale) {
    pixels_ = std::move(pixels);
    scale_ = scale;
    dispatchEvent(Event("change"));
}

Matrix Texture::toPixels() const { return pixels_ ? Matrix::scaling(pixels_->width(), pixels_->height()) : Matrix(); }

SubTexture::SubTexture(Ref<Texture> parent, Cut cut) : parent_(std::move(parent)), cut_(cut) {
    if (!parent_) throw std::invalid_argument("A part of no texture");
    parent_->listen("change", this, [this] { dispatchEvent(Event("change")); });
}

Rect SubTexture::region() const { return cut_.region.value_or(Rect{0, 0, parent_->width(), parent_->height()}); }

Point SubTexture::drawnSize() const {
    const Rect r = region();
    const Point size = cut_.fRotated ? Point{r.height, r.width} : Point{r.width, r.height};
    return size * (1 / cut_.scale);
}

double SubTexture::width() const { return cut_.frame ? cut_.frame->width : drawnSize().x; }
double SubTexture::height() const { return cut_.frame ? cut_.frame->height : drawnSize().y; }

Rect SubTexture::drawnBox() const {
    const Point size = drawnSize();
    return cut_.frame ? Rect{-cut_.frame->x, -cut_.frame->y, size.x, size.y} : Rect{0, 0, size.x, size.y};
}

Matrix SubTexture::toPixels() const {
    const double width = parent_->width(), height = parent_->height();
    if (width == 0 || height == 0) return {};
    const Rect r = region();
    Matrix inParent{r.width / width, 0, 0, r.height / height, r.x / width, r.y / height};
    // Upright left to right runs down in the parent, upright top to bottom from right to left.
    if (cut_.fRotated) inParent = inParent * Matrix{0, 1, -1, 0, 1, 0};
    return parent_->toPixels() * inParent;
}

}  // namespace runtime
