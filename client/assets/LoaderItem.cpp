/*
 * Loads the store preview or the inventory image of an item and hands itself to the matching
 * function when that succeeds or fails. Listeners are set before load(), so that no event raised
 * during it is missed.
 */
#include "client/assets/LoaderItem.h"

#include "client/model/Item.h"
#include "runtime/Clip.h"

namespace zantalia {

LoaderItem::LoaderItem(Item& itemShown, Function onLoaded, Function onError, bool fPreview)
    : item(&itemShown), loaded_(std::move(onLoaded)), error_(std::move(onError)) {
    listen("complete", this, &LoaderItem::onLoaded);
    listen("ioError", this, [this] { error_(*this); });
    load(fPreview ? item->getStorePreviewImageURL() : item->getInventoryImageURL());
}

LoaderItem::~LoaderItem() = default;

// Of an animated item the second frame is its picture.
void LoaderItem::onLoaded() {
    if (auto clip = dynamic_cast<runtime::Clip*>(content())) clip->gotoAndStop(2);
    loaded_(*this);
}

}  // namespace zantalia
