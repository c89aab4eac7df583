#include "client/rooms/Plane3D.h"

#include "client/rooms/RoomGrid.h"
#include "runtime/PixelTools.h"
#include "runtime/Recorder.h"

namespace zantalia {

using runtime::Matrix;
using runtime::Pixels;
using runtime::Rect;

// Screens have more pixels than the drawings have.
static constexpr double kSharpness = 2;

// --- where it lies ---

PVMatrix3D PVMatrix3D::rotationY(double angle) {
    const double c = std::cos(angle), s = std::sin(angle);
    return {.n11 = c, .n13 = s, .n31 = -s, .n33 = c};
}

void PVMatrix3D::calculateMultiply(const PVMatrix3D& a, const PVMatrix3D& b) {
    const Position origin = a * Position(b.n14, b.n24, b.n34);
    PVMatrix3D turn = a;
    turn.setPosition({});
    const Position u = turn * Position(b.n11, b.n21, b.n31), v = turn * Position(b.n12, b.n22, b.n32),
                   w = turn * Position(b.n13, b.n23, b.n33);
    *this = {u.a, v.a, w.a, origin.a, u.b, v.b, w.b, origin.b, u.c, v.c, w.c, origin.c};
}

void PVMatrix3D::setPosition(const Position& position) {
    n14 = position.a;
    n24 = position.b;
    n34 = position.c;
}

// --- what it shows ---

Material3D::Material3D(std::uint32_t color) : pixels_(std::make_shared<Pixels>(1, 1, 0xFF000000 | color)) {}

BitmapMaterial3D::BitmapMaterial3D(runtime::PixelsPtr picture) { pixels_ = std::move(picture); }

void BitmapMaterial3D::drawBitmap(const runtime::DisplayObject& drawing) {
    const Rect box = drawing.localBounds();
    if (box.isEmpty()) return;
    auto picture =
        std::make_shared<Pixels>(int(std::ceil(box.width * kSharpness)), int(std::ceil(box.height * kSharpness)));
    runtime::PixelTools::draw(
        *picture, drawing, Matrix::scaling(kSharpness, kSharpness) * Matrix::translation(-box.x, -box.y));
    pixels_ = picture;
}

const runtime::PixelsPtr& MovieMaterial::pixels() {
    if (std::exchange(frame_, movie_->currentFrame()) != movie_->currentFrame()) drawBitmap(*movie_);
    return pixels_;
}

// --- how it is seen ---

Plane3D::Plane3D(Ref<Material3D> material, double width, double height)
    : material_(std::move(material)), width_(width), height_(height) {}

void Plane3D::resize(double width, double height) {
    width_ = width;
    height_ = height;
}

void Plane3D::project(const Camera3D& camera) {
    const double x = width_ / 2, y = height_ / 2;
    const Position corners[] = {{-x, 0, y}, {x, 0, y}, {x, 0, -y}, {-x, 0, -y}};
    for (std::size_t i = 0; i < 4; ++i) {
        const Position p = transform_ * corners[i];
        corners_[i] = {camera.getScreenCoords(p), camera.getDistanceRatio(p.b)};
    }
}

void Plane3D::render(runtime::Recorder& recorder) const {
    const runtime::PixelsPtr& picture = material_->pixels();
    if (!picture || std::ranges::any_of(corners_, [](const Corner& c) { return c.ratio <= 0; })) return;
    const double w = picture->width(), h = picture->height();
    const Point texture[] = {{0, 0}, {w, 0}, {w, h}, {0, h}};
    std::vector<runtime::Vertex> vertices;
    for (std::size_t i : {0, 1, 2, 0, 2, 3}) vertices.push_back({corners_[i].at, texture[i], corners_[i].ratio});
    recorder.triangles(*picture, vertices);
}

bool Plane3D::contains(Point screen) const {
    std::vector<Point> outline;
    for (const Corner& corner : corners_) outline.push_back(corner.at);
    return RoomGrid::isPointInPoly(screen.x, screen.y, outline);
}

Rect Plane3D::bounds(const Matrix& to) const {
    std::vector<Point> outline;
    for (const Corner& corner : corners_) outline.push_back(corner.at);
    return boundsOf(outline, to);
}

Rect boundsOf(std::span<const Point> points, const Matrix& to) {
    if (points.empty()) return {};
    const Point first = to * points[0];
    Rect box{first.x, first.y, 0, 0};
    for (Point point : points) {
        const Point p = to * point;
        box = Rect::fromEdges(
            std::min(box.x, p.x), std::min(box.y, p.y), std::max(box.right(), p.x), std::max(box.bottom(), p.y));
    }
    return box;
}

}  // namespace zantalia
