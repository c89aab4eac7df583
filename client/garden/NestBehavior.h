#pragma once
#include "client/condo/FurnitureItem.h"
#include "client/condo/IFurnitureObject.h"
#include "client/garden/Hatchling.h"
#include "runtime/InputEvents.h"
#include "runtime/Xml.h"

namespace zantalia {

class Item;
class NestFurnitureObject;
class SADLoader;
class ToolTip;
class ValueTween;

// What a nest does: leaves cover it until its owner clears them away; then it takes an egg, and a tap goes to whoever
// is in it. Its state is one of the words below, or the rank of the egg or critter that it holds.
class NestBehavior : public runtime::Shared, public IFurnitureBehavior {
public:
    static constexpr int kAnimatedLevel = 4;  // and those above it move by themselves now and then
    static constexpr int kStateUnprepared = 0, kStatePrepared = 1, kStatePurchasingEgg = 2;

    NestBehavior();
    ~NestBehavior() override;
    void init(FurnitureObject* object, const Ref<WorldClientInterface>& world) override;
    void onPlaced(bool fEdit) override;
    void onRemoved() override;
    void setState(int state) override;
    int getState() const override { return state_; }

    void readFromXML(const runtime::Xml& description);
    void prepare();
    void tidy();                // after somebody who is gone, too
    bool isUnprepared() const;  // also when its egg has escaped
    void addEgg(const Ref<FurnitureItem>& egg);
    void onBuyEgg(const Ref<Item>& item);        // from the shop
    void onBuyEgg1Click(const Ref<Item>& item);  // by a tap on the nest
    void cancelPurchase();
    void addHatchling(const Ref<Hatchling>& hatchling);
    const Ref<FurnitureItem>& getEgg() const { return egg_; }
    const Ref<Hatchling>& getHatchling() const { return hatchling_; }
    int getLevel() const { return level_; }
    void playSound(const std::string& what);  // "upgrade", "place" or "hatch"

private:
    void onClick(runtime::MouseEvent& event);
    void onClickHatchling(runtime::MouseEvent& event);
    bool buyWithOneTap();
    std::optional<FString> tipText();
    void showTip();
    void renewTip();
    void onHatch();
    void onEscape();
    void listenToEgg(Hatchling& hatchling, bool fOn);
    void dropHatchling();
    void showCover();
    void placeCover();
    void uncovered();
    runtime::Clip* coverClip() const;
    void showTemporaryEgg(const Ref<Item>& egg = nullptr);
    void dropTemporaryEgg();
    void changeState(int state);
    void raise(const char* what);
    void hideTip();

    runtime::Weak<NestFurnitureObject> nest_;
    Ref<WorldClientInterface> world_;
    int state_ = -1, level_ = 0;
    runtime::Point coverAt_, eggAt_;
    std::string overlay_, soundPlace_, soundUpgrade_;
    Ref<SADLoader> cover_, temporaryEgg_;
    Ref<ValueTween> fade_;
    bool uncovering_ = false;
    Ref<FurnitureItem> egg_;
    Ref<Hatchling> hatchling_;
    Ref<ToolTip> tip_;
};

}  // namespace zantalia
