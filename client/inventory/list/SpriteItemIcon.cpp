/*
 * Fits a picture into a square and lays the marks for worn and owned over it. Both setters go
 * through mark(), which makes a mark the first time it has to show and afterwards just switches
 * its visibility. The constructor sets the worn state itself, while the owned state waits for a
 * call of setFOwned().
 */
#include "client/inventory/list/SpriteItemIcon.h"

#include "client/assets/ArtLibrary.h"
#include "client/assets/SADLoader.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/Clip.h"

namespace zantalia {

using namespace runtime;

SpriteItemIcon::SpriteItemIcon(const Ref<DisplayObject>& picture, int dxdySize, bool fWearing, bool fShowOwnedIndicator)
    : size_(dxdySize), fShowOwned_(fShowOwnedIndicator), picture_(picture) {
    DrawUtils::fillRect(graphics(), 0, 0, size_, size_, 0, 0);
    // Of an animated item the second frame is its picture.
    auto* loader = dynamic_cast<SADLoader*>(picture.get());
    // The picture may be a loader around the real content, so the clip is sought inside it; what
    // is no Clip is left as it is.
    if (auto* clip = dynamic_cast<Clip*>(loader ? loader->content() : picture.get())) clip->gotoAndStop(2);
    addChild(picture);
    SpriteHelper::scaleToFit(*picture, size_ - 4, size_ - 4, true);
    SpriteHelper::centerUsingImageBounds(*picture, size_ / 2, size_ / 2);
    setMouseChildren(false);
    setFWearing(fWearing);
}

void SpriteItemIcon::mark(Ref<DisplayObject>& mark, const char* art, bool fShow) {
    if (!mark && fShow) mark = addChild(ArtLibrary::create(art));
    if (mark) mark->setVisible(fShow);
}

void SpriteItemIcon::setFWearing(bool fWearing) {
    mark(ring_, "Item_Worn", fWearing);
    if (!ring_) return;
    // The ring stands out by 2 on each side: for a size of 40 it is 44 wide and begins at -2.
    ring_->setWidth(size_ + 4);
    ring_->setHeight(size_ + 4);
    ring_->setPosition(-2, -2);
}

void SpriteItemIcon::setFOwned(bool fOwned) {
    mark(tick_, "Icon_ItemOwned", fOwned && fShowOwned_);
    if (tick_) SpriteHelper::centerUsingImageBounds(*tick_, size_ - 8, size_ - 8);
}

}  // namespace zantalia
