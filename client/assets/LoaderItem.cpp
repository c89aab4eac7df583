#include "client/assets/LoaderItem.h"

#include "client/model/Item.h"
#include "runtime/Clip.h"

namespace zantalia {

LoaderItem::LoaderItem(Item& itemShown, Function functionLoaded, Function functionError, bool fPreview)
    : item(&itemShown), loaded_(std::move(functionLoaded)), error_(std::move(functionError)) {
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
