#include <numbers>

#include "runtime/DisplayObjectExtras.h"
#include "runtime/Painter.h"
#include "runtime/Recorder.h"
#include "runtime/Stage.h"

namespace runtime {

namespace {

struct Eye {
    Point center;
    double distance;
};

Eye eyeOf(const Container::Projection& p) {
    const double half = std::clamp(p.fieldOfView, 1.0, 179.0) * std::numbers::pi / 360;
    return {p.center, p.width / 2 / std::tan(half)};
}

// The projection that an object is seen in, in its parent's space.
Eye eyeFor(const DisplayObject& object) {
    if (auto* own = dynamic_cast<const Container*>(&object); own && own->projection()) return eyeOf(*own->projection());
    const Container* parent = object.parent();
    for (const Container* c = parent; c; c = c->parent()) {
        if (!c->projection()) continue;
        const Matrix toParent = parent->matrixTo(c).inverse();
        const Eye eye = eyeOf(*c->projection());
        return {toParent * eye.center, eye.distance * toParent.scale()};
    }
    Container::Projection usual;
    if (const Stage* stage = object.stage(); stage && parent) {
        usual.center = parent->globalToLocal({stage->stageWidth() / 2, stage->stageHeight() / 2});
    }
    return eyeOf(usual);
}

}  // namespace

bool DisplayObject::isContentChanged() const {
    auto* container = dynamic_cast<const Container*>(this);
    if (!container) return true;
    const auto& children = container->children();
    return children.empty() ||
           std::any_of(children.begin(), children.end(), [](const Ref<DisplayObject>& c) { return c->isChanged(); });
}

// Drawn flat into a picture of its own, which is then laid on the turned rectangle.
void DisplayObject::recordTurned(Recorder& recorder, const Matrix& matrix) const {
    Extras& e = *extras_;
    const Rect box = boundsIn(Matrix());
    const double scale = std::max(0.01, (recorder.matrix_ * matrix).scale());
    const int width = std::clamp(int(std::ceil(box.width * scale)) + 2, 1, 4096);
    const int height = std::clamp(int(std::ceil(box.height * scale)) + 2, 1, 4096);
    if (box.isEmpty()) return;
    ColorTransform color = e.color;
    color.alpha *= alpha_;
    if (!e.flat || isContentChanged() || !(color == e.flatColor) || std::abs(scale / e.flatScale - 1) > 0.01) {
        DrawList list;
        Recorder flat(list);
        flat.setUnit(recorder.unit());
        recordFlat(flat, Matrix{scale, 0, 0, scale, 1 - box.x * scale, 1 - box.y * scale});
        e.flat = std::make_unique<Pixels>(drawn(list, width, height));
        e.flatScale = scale;
        e.flatColor = color;
    }

    const Eye eye = eyeFor(*this);
    const double rx = e.rotationX * std::numbers::pi / 180, ry = e.rotationY * std::numbers::pi / 180;
    const Matrix turn = Matrix::rotation(rotation_ * std::numbers::pi / 180);
    const Point at = position();
    const auto corner = [&](double x, double y) {
        const Point p = {(box.x + (x - 1) / e.flatScale - e.pivot.x) * scaleX_,
                         (box.y + (y - 1) / e.flatScale - e.pivot.y) * scaleY_};
        const double y1 = p.y * std::cos(rx), z1 = p.y * std::sin(rx);
        const Point inPlane = turn * Point{p.x * std::cos(ry) + z1 * std::sin(ry), y1} + at;
        const double depth = 1 + (e.z + z1 * std::cos(ry) - p.x * std::sin(ry)) / eye.distance;
        return Vertex{eye.center + (inPlane - eye.center) * (1 / depth), {x, y}, 1 / depth};
    };
    const double right = e.flat->width(), bottom = e.flat->height();
    const Vertex corners[] = {corner(0, 0), corner(right, 0), corner(0, bottom), corner(right, bottom)};
    for (const Vertex& v : corners) {
        if (v.q <= 0 || v.q > 100) return;  // behind the eye, or as good as in it
    }
    recorder.triangles(*e.flat, {corners[0], corners[1], corners[2], corners[1], corners[3], corners[2]});
}

}  // namespace runtime
