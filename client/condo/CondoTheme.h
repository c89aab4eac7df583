#pragma once
#include <vector>

#include "client/assets/SADLoader.h"
#include "client/condo/IFurnitureObject.h"
#include "runtime/Xml.h"

namespace zantalia {

class PlaneObject3D;

// One picture of a theme.
class ThemePart : public SADLoader {
public:
    ThemePart(std::string url, int layer, int x, int y);
    const std::string url_;
    const int layer_, x_, y_;
};

// A room dressed up for an occasion: garlands on the back wall, things among the furniture, perhaps sounds. Each size
// of room has its own section of the description.
class CondoTheme : public runtime::Shared, public IFurnitureObject {
public:
    static bool canPlace(const runtime::Xml& description, int condoType);
    CondoTheme(std::string url, const runtime::Xml& description, int condoType, const Ref<WorldClientInterface>& world);

    void add(WorldClientInterface& world, PlaneObject3D* backWall);
    bool remove(WorldClientInterface& world);  // false: nothing of it was there

    void destroy() override;
    const std::string& getURL() const override { return url_; }

private:
    void addToPlane(PlaneObject3D& plane, const Ref<ThemePart>& part);

    std::string url_;
    std::vector<Ref<ThemePart>> parts_;
    Ref<IFurnitureBehavior> behavior_;
};

}  // namespace zantalia
