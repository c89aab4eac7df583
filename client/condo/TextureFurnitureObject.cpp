#include "client/condo/TextureFurnitureObject.h"

#include <stdexcept>

#include "client/core/web/URLHelper.h"

namespace zantalia {

TextureFurnitureObject::TextureFurnitureObject(std::string url, const runtime::Xml& xml, double scale)
    : url_(std::move(url)), scaleX_(scale ? scale : kDefaultScale), scaleY_(scaleX_) {
    placement_ = xml.integer("placement");
    const runtime::Xml part = xml.child("part");
    layer_ = part.integer("layer");
    scaleX_ = scaleY_ = part.number("scale", scaleX_);
    if (xml.descendants("view").size() > 1) throw std::runtime_error("multiple views for textures are not supported");
    imageURL_ = URLHelper::urlWithVersion(url_ + "/" + part.child("view")["source"]);
}

void TextureFurnitureObject::applyTexture(PlaneObject3D& plane) {
    if (std::ranges::find(planes_, &plane, &runtime::Weak<PlaneObject3D>::get) == planes_.end()) {
        planes_.emplace_back(&plane);
    }
    plane.addTexture(imageURL_, scaleX_, scaleY_, 0, 0, layer_, placement_);
}

void TextureFurnitureObject::removeTexture(PlaneObject3D& plane) {
    std::erase_if(planes_, [&](const auto& known) { return known.get() == &plane; });
    plane.removeTexture(imageURL_);
}

void TextureFurnitureObject::setScale(double x, double y) {
    scaleX_ = std::clamp(x, kMinScale, kMaxScale);
    scaleY_ = std::clamp(y, kMinScale, kMaxScale);
    for (const auto& plane : planes_) {
        if (plane) plane->scaleTexture(imageURL_, scaleX_, scaleY_);
    }
}

}  // namespace zantalia
