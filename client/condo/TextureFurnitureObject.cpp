#include "client/condo/TextureFurnitureObject.h"

#include <stdexcept>

#include "client/core/helpers/URLHelper.h"

namespace zantalia {

TextureFurnitureObject::TextureFurnitureObject(std::string url, const runtime::Xml& xml, double scale)
    : m_url(std::move(url)), m_scaleX(scale ? scale : kDefaultScale), m_scaleY(m_scaleX) {
    m_placement = xml.integer("placement");
    const runtime::Xml part = xml.child("part");
    m_layer = part.integer("layer");
    m_scaleX = m_scaleY = part.number("scale", m_scaleX);
    if (xml.descendants("view").size() > 1) throw std::runtime_error("multiple views for textures are not supported");
    m_imageURL = URLHelper::urlWithVersion(m_url + "/" + part.child("view")["source"]);
}

void TextureFurnitureObject::applyTexture(PlaneObject3D& plane) {
    if (std::ranges::find(m_planes, &plane, &runtime::Weak<PlaneObject3D>::get) == m_planes.end()) {
        m_planes.emplace_back(&plane);
    }
    plane.addTexture(m_imageURL, m_scaleX, m_scaleY, 0, 0, m_layer, m_placement);
}

void TextureFurnitureObject::removeTexture(PlaneObject3D& plane) {
    std::erase_if(m_planes, [&](const auto& known) { return known.get() == &plane; });
    plane.removeTexture(m_imageURL);
}

void TextureFurnitureObject::setScale(double x, double y) {
    m_scaleX = std::clamp(x, kMinScale, kMaxScale);
    m_scaleY = std::clamp(y, kMinScale, kMaxScale);
    for (const auto& plane : m_planes) {
        if (plane) plane->scaleTexture(m_imageURL, m_scaleX, m_scaleY);
    }
}

}  // namespace zantalia
