/*
 * Draws the frame of a button in its current state and size. The setters store what has changed
 * and call show(), which the two subclasses carry out with a coloured rectangle or with textures.
 * size_ is kept without the scale, so scaling a frame, as a zoom does, leaves it untouched.
 */
#include "client/gpu/ui/Buttonstate.h"

#include "client/gpu/ui/SpriteSlice.h"

namespace zantalia::gpu {

using namespace runtime;

void Buttonstate::setKbuttonstate(Kbuttonstate kbuttonstate) {
    if (kbuttonstate == state_) return;
    state_ = kbuttonstate;
    show();
}

void Buttonstate::setWidth(double width) {
    // size_ is the width before scaling: 120 at scale 1.2 stores 100. A scale of 0 would mean
    // dividing by zero, so the call is ignored.
    if (width == this->width() || scaleX() == 0) return;
    size_.x = width / std::abs(scaleX());
    show();
}

void Buttonstate::setHeight(double height) {
    if (height == this->height() || scaleY() == 0) return;
    size_.y = height / std::abs(scaleY());
    show();
}

// --- colours ---

ButtonstateQuad::ButtonstateQuad(const PerState<Color>& colors)
    : Buttonstate({0, 0}), colors_(colors), quad_(addChild(make<GpuQuad>(0, 0))) {
    // Called here because the base constructor cannot reach a subclass's show().
    show();
}

void ButtonstateQuad::show() {
    const Color& color = colors_[std::size_t(kbuttonstate())];
    quad_->setSize(size_.x, size_.y);
    quad_->setColor(color.rgb);
    quad_->setAlpha(color.alpha);
}

// --- textures ---

ButtonstateTx::ButtonstateTx(Autocleaner* autocleaner, const Look& look)
    : Buttonstate({0, 0}), look_(look), txman_(make<Txman>(autocleaner)) {
    for (std::size_t state = 0; state < textures_.size(); ++state) {
        // Looks for the same name among the earlier states. With a, b, a, a the states 2 and 3
        // share the texture of state 0, and two are created.
        const auto same = std::find(look.txnames.begin(), look.txnames.begin() + state, look.txnames[state]);
        const std::size_t first = same - look.txnames.begin();
        textures_[state] = first < state ? textures_[first] : Ref<Texture>(txman_->create(look.txnames[state]));
    }
    // The frame starts in the size of its Up texture.
    size_ = {textures_[0]->width(), textures_[0]->height()};
    show();
}

Ref<DisplayObject> ButtonstateTx::mkPicture(std::size_t state) const {
    const Color& color = look_.colors[state];
    Ref<DisplayObject> picture;
    if (look_.slice) {
        const auto slices = look_.slice->buildTextures(textures_[state]);
        const auto sprite = slices->buildSprite(size_.x, size_.y, look_.fFlipHorizontal, look_.fFlipVertical);
        sprite->setColor(color.rgb);
        picture = sprite;
    } else {
        const auto image = make<ImageX>(textures_[state]);
        image->setColor(color.rgb);
        picture = image;
    }
    picture->setAlpha(color.alpha);
    return picture;
}

// A negative scale mirrors around the origin, so a picture 80 wide would lie between -80 and 0.
// Moving it to x 80 brings it back to 0 to 80. The size is set first, as the sign is put on the
// scale that results from it.
void ButtonstateTx::fit(DisplayObject& picture) const {
    picture.setWidth(size_.x);
    picture.setHeight(size_.y);
    if (look_.slice) return;  // turns itself
    if (look_.fFlipHorizontal) picture.setScaleX(-std::abs(picture.scaleX()));
    if (look_.fFlipVertical) picture.setScaleY(-std::abs(picture.scaleY()));
    picture.setPosition(look_.fFlipHorizontal ? size_.x : 0, look_.fFlipVertical ? size_.y : 0);
}

void ButtonstateTx::show() {
    Ref<DisplayObject>& picture = pictures_[std::size_t(kbuttonstate())];
    if (!picture) picture = mkPicture(std::size_t(kbuttonstate()));
    // Needed for a picture already on show as well, since show() also runs after a change of size.
    fit(*picture);
    if (picture->parent()) return;
    removeChildren();
    addChild(picture);
}

void ButtonstateTx::dispose() {
    Buttonstate::dispose();
    // The pictures are let go before the Txman behind their textures is disposed.
    pictures_ = {};
    txman_->dispose();
}

}  // namespace zantalia::gpu
