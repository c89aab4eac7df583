#pragma once
#include "client/condo/FurnitureObject.h"
#include "client/garden/NestBehavior.h"

namespace zantalia {

struct LoadedFile;

// A nest as it stands in the garden.
class NestFurnitureObject : public FurnitureObject {
public:
    using FurnitureObject::FurnitureObject;

    void readFromXML(const runtime::Xml& description, const Ref<WorldClientInterface>& world) override;
    void adjustScale(double) override {}
    void setScale(double scale) override;

    NestBehavior& nest() const { return *static_cast<NestBehavior*>(getBehavior()); }
    int getLevel() const { return nest().getLevel(); }
    bool isUnprepared() const { return nest().isUnprepared(); }
    const Ref<Hatchling>& getHatchling() const { return nest().getHatchling(); }
    // Shows it, or lets it go on as its record says. None when it has been taken out.
    Ref<Hatchling> addHatchling(const Ref<FurnitureItem>& item, bool fCanHatch);
    void removeHatchling();
    void upgrade(const std::string& url);  // becomes the nest of that folder
    void onPlaced2();                      // the owner has put it down
    void updateCursor();
    void updateHitArea();  // whoever sits in the nest is tapped with it
    std::string getFunctionCursor() const override;
    FString lostWhenPutAway() const override;

protected:
    void onPictures() override;

private:
    void onUpgrade(const LoadedFile& file);

    Ref<runtime::Sprite> hit_;
    std::string urlNow_;  // of the folder, once it has become another one
    Ref<FurnitureItem> hatchlingItem_;
};

}  // namespace zantalia
