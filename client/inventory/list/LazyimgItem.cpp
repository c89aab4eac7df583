#include "client/inventory/list/LazyimgItem.h"

#include "client/assets/Qloadmgr.h"
#include "client/inventory/list/SpriteItem.h"

namespace zantalia {

using namespace runtime;

LazyimgItem::LazyimgItem(ItemLooks looks, int width, int height, CreateCell create, DestroyCell destroy)
    : LazyimgDob(
          {}, width, height,
          [create = std::move(create)](LazyimgDob& entry) -> Ref<DisplayObject> {
              return create(static_cast<LazyimgItem&>(entry));
          },
          [destroy = std::move(destroy)](LazyimgDob& entry, DisplayObject& cell) {
              destroy(static_cast<LazyimgItem&>(entry), static_cast<SpriteItem&>(cell));
          }),
      ItemLooks(std::move(looks)),
      dyHeightNonSelected(height) {
    itemSelected = itemWorn();
    if (!itemSelected) itemSelected = rgitem.front();
}

SpriteItem* LazyimgItem::cell() const { return static_cast<SpriteItem*>(dob().get()); }

void LazyimgItem::updateWearingIndicator() {
    if (cell()) cell()->updateWearingIndicator();
}

void LazyimgItem::updateOwnedIndicator() {
    if (cell()) cell()->updateOwnedIndicator();
}

void LazyimgItem::onMainIconLoaded(QloaderAsset& picture) {
    if (cell()) cell()->setLoadedMainImage(picture.loader());
}

}  // namespace zantalia
