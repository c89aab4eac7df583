#pragma once
#include "client/condo/IFurnitureObject.h"
#include "client/core/object_cleanup/Cancellable.h"
#include "runtime/InputEvents.h"
#include "runtime/Xml.h"

namespace zantalia {

class DoorUI;
class ToolTip;

// What makes a piece of furniture a door: a tap leads through it. Where it leads is fixed, or its owner chooses.
class DoorBehavior : public runtime::Shared, public IFurnitureBehavior {
public:
    explicit DoorBehavior(const runtime::Xml& description);
    ~DoorBehavior() override;

    void init(FurnitureObject* furniture, const Ref<WorldClientInterface>& world) override;
    void onPlaced(bool fEdit) override;
    void onRemoved() override;
    // 0: nowhere; above: the home of that player or crew; below: minus the id of a place.
    void setState(int state) override { state_ = state; }
    int getState() const override { return state_; }
    // A place, or "link:" and a link. While the home can be furnished, an empty one takes it away.
    void setDestination(const std::string& destination);

private:
    void onClick(runtime::MouseEvent& event);
    void onRollOver();
    void goThrough(const std::string& link);
    void openUI();
    void onChosen();

    runtime::Weak<FurnitureObject> object_;
    int state_ = 0;
    Ref<DoorUI> ui_;
    Ref<ToolTip> tip_;
    std::string destination_;
    Ref<WorldClientInterface> wci_;
    bool animates_;
    Ref<Cancellable> walk_;
};

}  // namespace zantalia
