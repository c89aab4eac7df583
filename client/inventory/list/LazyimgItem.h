#pragma once
#include "client/inventory/list/ItemLooks.h"
#include "client/ui/Lazyimg.h"

namespace zantalia {

class QloaderAsset;
class SpriteItem;

// An entry of an item list. Its cell exists only near the part in view.
class LazyimgItem : public LazyimgDob, public ItemLooks {
public:
    using CreateCell = std::function<Ref<SpriteItem>(LazyimgItem&)>;
    using DestroyCell = std::function<void(LazyimgItem&, SpriteItem&)>;

    LazyimgItem(ItemLooks looks, int width, int height, CreateCell create, DestroyCell destroy);

    SpriteItem* cell() const;  // none while it isn't built
    Ref<Item> itemSelectedTwin() const { return itemTwin(*itemSelected); }
    void updateWearingIndicator();
    void updateOwnedIndicator();
    void onMainIconLoaded(QloaderAsset& picture);

    Ref<Item> itemSelected;  // the look that it shows
    bool fLeaves = false;    // it fades away
    const int dyHeightNonSelected;
    Ref<QloaderAsset> qloaderMainIcon;
};

}  // namespace zantalia
