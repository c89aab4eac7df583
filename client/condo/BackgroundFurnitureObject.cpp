#include "client/condo/BackgroundFurnitureObject.h"

#include <stdexcept>

#include "client/world/RoomObject.h"

namespace zantalia {

using runtime::Rect;

static constexpr double kTileWidth = 768, kTileHeight = 384;
static constexpr double kOverlap = 0.5;  // else a line shows between two

BackgroundFurnitureObject::BackgroundFurnitureObject(std::string url, const runtime::Xml& xml) : url_(std::move(url)) {
    const auto views = xml.descendants("view");
    if (views.size() > 1) throw std::runtime_error("multiple views for background are not supported");
    if (!views.empty()) imageURL_ = url_ + "/" + views[0]["source"];
}

void BackgroundFurnitureObject::add(RoomObject& backdrop) {
    const Rect area = backdrop.localBounds();
    const int count = int(std::ceil(area.width / kTileWidth));
    const double scale = std::max((area.width + 2) / (count * kTileWidth), area.height / kTileHeight);
    double x = area.center().x - count * kTileWidth * scale / 2;
    for (int i = 0; i < count; ++i) {
        const auto& tile = images_.emplace_back(runtime::make<SADLoader>());
        tile->setTouchable(false);
        tile->load(imageURL_);
        tile->setPosition(x, area.center().y - kTileHeight * scale / 2);
        tile->setScale(scale);
        backdrop.addChild(tile);
        x += kTileWidth * scale - kOverlap;
    }
}

void BackgroundFurnitureObject::remove() {
    for (const Ref<SADLoader>& image : images_) image->removeFromParent();
    images_.clear();
}

bool BackgroundFurnitureObject::removeImage(const runtime::DisplayObject* image) {
    auto found = std::ranges::find(images_, image, &Ref<SADLoader>::get);
    if (found == images_.end()) return false;
    (*found)->removeFromParent();
    images_.erase(found);
    return true;
}

}  // namespace zantalia
