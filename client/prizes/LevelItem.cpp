#include "client/prizes/LevelItem.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/LString.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {

static const LevelItem kItems[] = {
#define LEVEL_ITEM(feature, type, name, art) {LockedFeatures::feature, type, name, art},
#include "client/prizes/LevelItems.def"
#undef LEVEL_ITEM
};

std::vector<const LevelItem*> LevelItem::getItemsForLevel(int level) {
    std::vector<const LevelItem*> items;
    for (const LevelItem& item : kItems) {
        if (item.feature_.getLevelRequired() == level) items.push_back(&item);
    }
    return items;
}

std::string LevelItem::getName() const { return LS(name_).toString(); }

std::string LevelItem::getDescriptionKey() const {
    return std::string(isPlace() ? "levelitem.place" : name_) + ".about";
}

Ref<runtime::DisplayObject> LevelItem::getImage(int width, int height) const {
    auto image = ArtLibrary::create(art_);
    SpriteHelper::scaleToFit(*image, width, height);
    return image;
}

}  // namespace zantalia
