/*
 * Stacks modal objects over a veil in one sprite that joins the root with the first object and
 * leaves it with the last. The constructor hooks show, hide and fTouching into Kmodal's callbacks,
 * so adding and removing reach this class from there. The order of the children carries the state:
 * the veil sits directly below the top object, and no children means that nothing is shown.
 */
#include "client/gpu/ui/ModalLayer.h"

#include "client/core/PlayerReset.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/gpu/assets/SpriteGpu.h"
#include "client/ui/Layr.h"
#include "runtime/GpuStage.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

ModalLayer::ModalLayer(SpriteGpu& root, FunctionShowing onShowing)
    : Kmodal(nullptr, nullptr, nullptr),
      root_(&root),
      sprite_(make<GpuSprite>()),
      quadVeil_(make<GpuQuad>(SpriteGpu::dxWidth, SpriteGpu::dyHeight, 0x000000)),
      onShowing_(std::move(onShowing)) {
    onAdd_ = {this, &ModalLayer::show};
    onRemove_ = {this, &ModalLayer::hide};
    isTouchingModal_ = {this, &ModalLayer::fTouching};
    sprite_->setName("modal");
    quadVeil_->setAlpha(0.6);
}

ModalLayer::~ModalLayer() = default;

void ModalLayer::install(SpriteGpu& root, const FunctionShowing& onShowing) {
    const auto layer = make<ModalLayer>(root, onShowing);
    setRoom(layer);
    setRoomFullscreen(layer);
    setShell(layer);
}

void ModalLayer::closeScreens() {
    const auto layer = as<ModalLayer>(Shell());
    if (!layer) return;
    // Goes from the top down. The veil counts as a child, so the loop runs while there is an
    // object besides it; hide takes the veil out with the last object.
    const GpuSprite& modal = *layer->sprite_;
    while (modal.numChildren() > 1) layer->remove(*modal.childAt(modal.numChildren() - 1), true);
    if (layer->root_) layer->root_->removeChildren(0, layer->root_->numChildren(), true);
}
static const PlayerReset::Entry kCloseScreens(&ModalLayer::closeScreens);

// The veil lies below the newest object, so that an older one waits behind it.
void ModalLayer::show(DisplayObject& dob) {
    if (!root_) return;
    const bool fFirst = !sprite_->numChildren();
    // The picture has to be taken before onShowing_(true), and it joins the root before sprite_ so
    // that it lies below the veil.
    if (fFirst && onShowing_) addBackdrop();
    sprite_->addChild(quadVeil_);
    Layr::centerXY(quadVeil_, &dob, sprite_.get());
    root_->addChild(sprite_);
    if (fFirst) onShowing_(true);
}

void ModalLayer::hide(DisplayObject& dob) {
    if (dob.parent() != sprite_.get()) return;
    sprite_->removeChild(&dob);
    // Puts the veil back under the new top object: with A, veil, B, removing B leaves A, veil, and
    // index 0 makes that veil, A.
    if (sprite_->numChildren() > 1) return sprite_->setChildIndex(quadVeil_.get(), sprite_->numChildren() - 2);
    sprite_->removeChildren();
    sprite_->removeFromParent();
    if (imageBackdrop_) std::exchange(imageBackdrop_, nullptr)->removeFromParent();
    onShowing_(false);
}

void ModalLayer::addBackdrop() {
    const Stage& stage = *stageGlobal();
    const Rect view = stage.gpuStage()->viewPort();
    auto pixels = std::make_shared<Pixels>(std::max(1, int(view.width)), std::max(1, int(view.height)));
    // Moves the view's corner to pixel 0,0: a view at 100,50 is drawn shifted by -100,-50.
    PixelTools::draw(*pixels, stage, Matrix::translation(-view.x, -view.y));
    imageBackdrop_ = root_->addChild(make<GpuImage>(make<Texture>(pixels)));
    imageBackdrop_->setSize(SpriteGpu::dxWidth, SpriteGpu::dyHeight);
}

bool ModalLayer::fTouching(const GpuTouch& touch) const {
    return touch.target && touch.target != quadVeil_ && sprite_->contains(touch.target.get());
}

}  // namespace zantalia
