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

    const std::string& getTexture() const { return imageURL_; }
    void applyTexture(PlaneObject3D& plane);
    void removeTexture(PlaneObject3D& plane);
    bool hasTexture(const PlaneObject3D& plane) const { return plane.hasTexture(imageURL_); }
    void setScale(double x, double y);
    void adjustScale(double by) { setScale(scaleX_ + by, scaleY_ + by); }
    double getScale() const { return scaleX_; }
    int getLayer() const { return layer_; }

    void destroy() override {}
    const std::string& getURL() const override { return url_; }
    bool isTexture() const override { return true; }

private:
    std::string url_, imageURL_;
    double scaleX_, scaleY_;
    int layer_ = 0, placement_ = 0;
    std::vector<runtime::Weak<PlaneObject3D>> planes_;
};

}  // namespace zantalia
