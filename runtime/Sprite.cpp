#include "runtime/Sprite.h"

#include "runtime/Recorder.h"

namespace runtime {

Graphics& Sprite::graphics() {
    changed();
    sliced_ = nullptr;
    return graphics_;
}

void Sprite::setScale9Grid(std::optional<Rect> grid) {
    grid_ = grid;
    sliced_ = nullptr;
    changed();
}

const Drawing* Sprite::drawing() const {
    return graphics_.isEmpty() ? nullptr : graphics_.drawing().get();
}

void Sprite::draw(Recorder& recorder) const {
    if (const Drawing* own = drawing()) recorder.shape(*own);
    Container::draw(recorder);
}

Rect Sprite::ownBounds(const Matrix& to) const {
    const Drawing* own = drawing();
    return own ? to * own->bounds() : Rect();
}

bool Sprite::ownHit(Point local) const {
    const Drawing* own = drawing();
    return own && own->contains(local);
}

void Sprite::startDrag(bool, std::optional<Rect>) {}
void Sprite::stopDrag() {}

}  // namespace runtime
