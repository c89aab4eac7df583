#pragma once
#include <vector>

#include "client/assets/SADLoader.h"
#include "client/condo/IFurnitureObject.h"
#include "runtime/Xml.h"

namespace zantalia {

class RoomObject;

// What is seen through the windows: a row of pictures on the room's backdrop.
class BackgroundFurnitureObject : public runtime::Shared, public IFurnitureObject {
public:
    BackgroundFurnitureObject(std::string url, const runtime::Xml& description);

    void add(RoomObject& backdrop);
    void remove();
    bool removeImage(const runtime::DisplayObject* image);  // false: it is none of these
    const std::vector<Ref<SADLoader>>& getImages() const { return images_; }

    void destroy() override {}
    const std::string& getURL() const override { return url_; }
    bool isBackground() const override { return true; }

private:
    std::string url_, imageURL_;
    std::vector<Ref<SADLoader>> images_;
};

}  // namespace zantalia
