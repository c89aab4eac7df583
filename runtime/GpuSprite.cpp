#include "runtime/GpuSprite.h"

#include "runtime/Recorder.h"

namespace runtime {

namespace {

const Drawing& unitSquare() {
    static const Drawing square = [] {
        Figure figure;
        figure.path.rect({0, 0, 1, 1});
        figure.fill = Paint::solid(0xFFFFFFFF);
        return Drawing({figure});
    }();
    return square;
}

ColorTransform tinted(std::uint32_t rgb, double alpha) {
    return {(rgb >> 16 & 255) / 255.0, (rgb >> 8 & 255) / 255.0, (rgb & 255) / 255.0, alpha};
}

bool isUpright(const GpuImage::Corners& c) {
    return c[0].y == c[1].y && c[2].y == c[3].y && c[0].x == c[2].x && c[1].x == c[3].x;
}

// The texture's part between the corners, stretched over a rectangle of that size.
void drawTexture(Recorder& recorder, const Texture& texture, const GpuImage::Corners& c, Point size,
                 const Matrix& matrix, bool fSmooth) {
    const PixelsPtr pixels = texture.pixels();
    const double width = texture.width(), height = texture.height();
    if (!pixels || width <= 0 || height <= 0) return;
    const Rect box = texture.drawnBox();
    const Matrix toPixels =
        texture.toPixels() * Matrix{1 / box.width, 0, 0, 1 / box.height, -box.x / box.width, -box.y / box.height} *
        Matrix::scaling(width, height);
    if (!isUpright(c)) {
        const auto vertex = [&](int i) {
            return Vertex{matrix * Point{i % 2 * size.x, i / 2 * size.y}, toPixels * c[i]};
        };
        recorder.triangles(*pixels, {vertex(0), vertex(1), vertex(2), vertex(1), vertex(3), vertex(2)}, fSmooth);
        return;
    }
    const double across = c[3].x - c[0].x, down = c[3].y - c[0].y;
    if (across == 0 || down == 0) return;
    const Rect asked{std::min(c[0].x, c[3].x), std::min(c[0].y, c[3].y), std::abs(across), std::abs(down)};
    const Rect drawn = asked.intersected({box.x / width, box.y / height, box.width / width, box.height / height});
    if (drawn.isEmpty()) return;
    const Matrix toQuad{size.x / across, 0, 0, size.y / down, -c[0].x * size.x / across, -c[0].y * size.y / down};
    const Rect source = toPixels * drawn;
    recorder.picture(
        *pixels, source, matrix * toQuad * toPixels.inverse() * Matrix::translation(source.x, source.y), fSmooth);
}

}  // namespace

void GpuSprite::dispose() { removeChildren(0, numChildren(), true); }

// --- quad ---

GpuQuad::GpuQuad(double width, double height, std::uint32_t color) : size_{width, height}, color_(color) {}

void GpuQuad::setColor(std::uint32_t rgb) {
    color_ = rgb;
    changed();
}

void GpuQuad::setSize(double width, double height) {
    size_ = {width, height};
    changed();
}

void GpuQuad::draw(Recorder& recorder) const {
    recorder.colored(tinted(color_, 1), [&] { recorder.shape(unitSquare(), Matrix::scaling(size_.x, size_.y)); });
}

Rect GpuQuad::ownBounds(const Matrix& to) const { return to * Rect{0, 0, size_.x, size_.y}; }

bool GpuQuad::ownHit(Point local) const { return Rect{0, 0, size_.x, size_.y}.contains(local); }

// --- image ---

GpuImage::GpuImage(Ref<Texture> texture) : GpuQuad(0, 0) { setTexture(std::move(texture)); }

void GpuImage::setTexture(Ref<Texture> texture) {
    if (texture == texture_) return;
    const Listener onChange(this, &GpuImage::textureChanged);
    if (texture_) texture_->removeEventListener("change", onChange);
    texture_ = std::move(texture);
    if (texture_) texture_->addEventListener("change", onChange);
    textureChanged();
}

// A size of nothing waits for the texture's; a width or height that was asked for meanwhile holds.
void GpuImage::textureChanged() {
    if (size().x == 0 && size().y == 0) {
        readjustSize();
        if (size().x > 0 && wantedWidth_) GpuQuad::setWidth(*wantedWidth_);
        if (size().y > 0 && wantedHeight_) GpuQuad::setHeight(*wantedHeight_);
    }
    changed();
}

void GpuImage::setWidth(double width) {
    if (size().x == 0) wantedWidth_ = width;
    GpuQuad::setWidth(width);
}

void GpuImage::setHeight(double height) {
    if (size().y == 0) wantedHeight_ = height;
    GpuQuad::setHeight(height);
}

void GpuImage::readjustSize() {
    if (texture_) setSize(texture_->width(), texture_->height());
}

void GpuImage::setTexCoords(const Corners& corners) {
    corners_ = corners;
    changed();
}

void GpuImage::setSmoothing(bool fSmooth) {
    fSmooth_ = fSmooth;
    changed();
}

void GpuImage::draw(Recorder& recorder) const {
    if (!texture_) return;
    recorder.colored(tinted(color(), 1), [&] { drawTexture(recorder, *texture_, corners_, size(), {}, fSmooth_); });
}

// --- batch ---

void QuadBatch::addImage(const GpuImage& i) {
    quads_.push_back({i.texture(), i.texCoords(), i.size(), i.matrix(), i.color(), i.alpha(), i.smoothing()});
    changed();
}

void QuadBatch::addQuad(const GpuQuad& q) {
    quads_.push_back({nullptr, {}, q.size(), q.matrix(), q.color(), q.alpha(), false});
    changed();
}

void QuadBatch::reset() {
    quads_.clear();
    changed();
}

// Moves the edges of a quad to the nearest pixels, unless it is turned.
static Matrix onWholePixels(const Matrix& toScreen, const Matrix& quad, Point size) {
    const Matrix m = toScreen * quad;
    if (std::abs(m.b) > 1e-6 || std::abs(m.c) > 1e-6 || m.a == 0 || m.d == 0 || size.x == 0 || size.y == 0) return quad;
    const double left = std::round(m.tx), top = std::round(m.ty);
    const double right = std::round(m.tx + m.a * size.x), bottom = std::round(m.ty + m.d * size.y);
    return toScreen.inverse() * Matrix{(right - left) / size.x, 0, 0, (bottom - top) / size.y, left, top};
}

void QuadBatch::draw(Recorder& recorder) const {
    for (const Quad& q : quads_) {
        const Matrix matrix = fWholePixels_ ? onWholePixels(recorder.matrix(), q.matrix, q.size) : q.matrix;
        recorder.colored(tinted(q.color, q.alpha), [&] {
            if (q.texture) {
                drawTexture(recorder, *q.texture, q.corners, q.size, matrix, q.fSmooth);
            } else {
                recorder.shape(unitSquare(), matrix * Matrix::scaling(q.size.x, q.size.y));
            }
        });
    }
}

Rect QuadBatch::ownBounds(const Matrix& to) const {
    Rect all;
    for (const Quad& q : quads_) all = all.united(to * q.matrix * Rect{0, 0, q.size.x, q.size.y});
    return all;
}

bool QuadBatch::ownHit(Point local) const { return ownBounds(Matrix()).contains(local); }

}  // namespace runtime
