/*
 * Ties a garden flower's data, picture and behaviour together. The shared state is look: the
 * manager writes the growth into it, FlowerBehavior passes the furniture's state on as its code,
 * and drawFlower() paints from it. setManager() has to come before drawFlower(), as the pieces are
 * in the manager's factory.
 */
#pragma once
#include "client/condo/FurnitureObject.h"
#include "client/garden/FlowerDrawing.h"
#include "runtime/InputEvents.h"

namespace zantalia {

class FlowerManager;
class ToolTip;

// A flower as it stands in the garden. Its state is its looks.
class FlowerFurnitureObject : public FurnitureObject {
public:
    explicit FlowerFurnitureObject(std::string url);

    void readFromXML(const runtime::Xml& description, const Ref<WorldClientInterface>& world) override;
    void adjustScale(double) override {}
    void setScale(double scale) override;
    void deleteExtraViews(double delay = 0) override;

    void setManager(FlowerManager* manager);
    FlowerManager* getManager() const;
    void drawFlower();  // when it looks different from before
    bool hasNewPieces() const;
    // elapsed is in milliseconds, the other two in seconds.
    void setToolTipText(double elapsed, double duration, double untilBloom);
    const std::string& getToolTipText() const { return toolTipText_; }
    void pickFlower();
    FString lostWhenPutAway() const override;

    FlowerLook look;

private:
    int countPieces() const;
    void updateHitArea();
    static bool isAlike(const FlowerLook& one, const FlowerLook& other);

    // Empty before setManager() and once the manager is gone, so test it before use.
    runtime::Weak<FlowerManager> manager_;
    Ref<runtime::Sprite> holder_, hit_;
    // None before the first painting, which makes drawFlower() go ahead.
    std::optional<FlowerLook> painted_;
    // -1 equals no count, so hasNewPieces() is true until the first painting.
    int paintedPieces_ = -1;
    // The first is the line on the time left, which pickFlower() uses by itself.
    std::string stateText_, toolTipText_;
};

// A tap of the owner picks it; the pointer tells how it is.
class FlowerBehavior : public runtime::Shared, public IFurnitureBehavior {
public:
    ~FlowerBehavior() override;
    void init(FurnitureObject* object, const Ref<WorldClientInterface>& world) override;
    void onPlaced(bool fEdit) override;
    void onRemoved() override {}
    void setState(int state) override { flower_->look.code = state; }
    int getState() const override { return flower_->look.code; }

private:
    void onClick(runtime::MouseEvent& event);
    void onRollOver();

    runtime::Weak<FlowerFurnitureObject> flower_;
    Ref<ToolTip> tip_;
};

}  // namespace zantalia
