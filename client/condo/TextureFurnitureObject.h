#pragma once
#include <vector>

#include "client/condo/IFurnitureObject.h"
#include "client/rooms/PlaneObject3D.h"

namespace zantalia {

// A wallpaper or a floor: it covers planes of the room. Each layer of a plane holds one.
class TextureFurnitureObject : public runtime::Shared, public IFurnitureObject {
public:
    static constexpr double kMinScale = 0.4, kMaxScale = 5;
    static constexpr double kDefaultScale = 3;

    TextureFurnitureObject(std::string url, const runtime::Xml& description, double scale = 0);

    const std::string& getTexture() const { return m_imageURL; }
    void applyTexture(PlaneObject3D& plane);
    void removeTexture(PlaneObject3D& plane);
    bool hasTexture(const PlaneObject3D& plane) const { return plane.hasTexture(m_imageURL); }
    void setScale(double x, double y);
    void adjustScale(double by) { setScale(m_scaleX + by, m_scaleY + by); }
    double getScale() const { return m_scaleX; }
    int getLayer() const { return m_layer; }

    void destroy() override {}
    const std::string& getURL() const override { return m_url; }
    bool isTexture() const override { return true; }

private:
    std::string m_url, m_imageURL;
    double m_scaleX, m_scaleY;
    int m_layer = 0, m_placement = 0;
    std::vector<runtime::Weak<PlaneObject3D>> m_planes;
};

}  // namespace zantalia
