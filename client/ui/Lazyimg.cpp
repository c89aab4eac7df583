#include "client/ui/Lazyimg.h"

#include <stdexcept>

namespace zantalia {

using namespace runtime;

void Lazyimg::setSize(int width, int height) {
    if (width == dxWidth_ && height == dyHeight_) return;
    dxWidth_ = width;
    dyHeight_ = height;
    dispatchEvent(Event(SIZE_CHANGE));
}

void Lazyimg::setFSelected(bool fSelected) {
    if (fSelected == fSelected_) return;
    fSelected_ = fSelected;
    if (fVisible_) {
        refreshImage();
    } else if (fHasImage()) {
        clearImage();
    }
}

void Lazyimg::setFVisible(bool fVisible) {
    if (fVisible == fVisible_) return;
    fVisible_ = fVisible;
    onVisibleChanged();
}

void Lazyimg::refreshImage() {
    if (fHasImage()) dispatchEvent(Event(REFRESH_IMAGE));
}

bool Lazyimg::fHasImage() const { throw std::logic_error("Abstract method"); }
void Lazyimg::clearImage() { throw std::logic_error("Abstract method"); }
void Lazyimg::fireMouseClick() { dispatchEvent(Event(MOUSE_CLICK)); }

LazyimgDob::LazyimgDob(std::any key, int width, int height, CreateDob create, DestroyDob destroy)
    : Lazyimg(width, height), key(std::move(key)), create_(std::move(create)), destroy_(std::move(destroy)) {}

const Ref<DisplayObject>& LazyimgDob::ensureDob() {
    if (!dob_) {
        dob_ = create_(*this);
        dob_->listen("click", this, &LazyimgDob::onClick);
    }
    return dob_;
}

void LazyimgDob::onClick() { fireMouseClick(); }

void LazyimgDob::clearImage() {
    Ref<DisplayObject> dob = std::exchange(dob_, nullptr);
    if (!dob) return;
    dob->removeEventListener("click", {this, &LazyimgDob::onClick});
    if (destroy_) destroy_(*this, *dob);
}

}  // namespace zantalia
