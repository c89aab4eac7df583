#include "client/condo/DoorBehavior.h"

#include <numbers>

#include "client/condo/CondoInfo.h"
#include "client/condo/DoorUI.h"
#include "client/condo/FurnitureObject.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/HelperString.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/ui/ToolTip.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

using runtime::make;

static constexpr double kWalkTime = 1000;
static constexpr char kLink[] = "link:";
static constexpr double kBesideDoor = 200, kBeforeDoor = 10;

DoorBehavior::DoorBehavior(const runtime::Xml& xml) {
    const runtime::Xml door = xml.child("door");
    animates_ = door["animate"] == "true";
    setDestination(door["destination"]);
}

DoorBehavior::~DoorBehavior() = default;

void DoorBehavior::setDestination(const std::string& destination) {
    if (destination.empty() && !CondoInfo::canEdit()) return;
    static constexpr std::string_view kOwner = "{owner}";
    destination_ = destination;
    const std::size_t owner = destination_.find(kOwner);
    if (owner != std::string::npos) {
        destination_.replace(owner, kOwner.size(), std::to_string(CondoInfo::ownerID()));
    }
}

void DoorBehavior::init(FurnitureObject* furniture, const Ref<WorldClientInterface>& world) {
    object_ = furniture;
    wci_ = world;
    furniture->setPlacement(FurnitureObject::kDoor);
}

// --- coming and going ---

void DoorBehavior::onPlaced(bool fEdit) {
    if (fEdit && state_ != 0) {
        state_ = 0;  // moved, it leads nowhere yet
        object_->dispatchEvent(FurnitureEvent(object_.get(), 0));
    }
    object_->listen("click", this, &DoorBehavior::onClick);
    if (destination_.empty()) object_->listen("rollOver", this, &DoorBehavior::onRollOver);
    if (state_ > 0) Pcache::ensurePlayer({state_});
    if (!animates_) return;
    object_->setStopFrame(1);
    object_->stopAnimation(1);
}

void DoorBehavior::onRemoved() {
    if (walk_) walk_->cancel();  // who has left by another way is not pulled back
    walk_ = nullptr;
    if (const Ref<DoorUI> dialog = std::exchange(ui_, nullptr)) dialog->close();  // that is no choice
    if (!object_) return;
    object_->removeEventListener("click", {this, &DoorBehavior::onClick});
    object_->removeEventListener("rollOver", {this, &DoorBehavior::onRollOver});
}

// Whoever furnishes, or asks what things are, stays.
void DoorBehavior::onClick(runtime::MouseEvent& event) {
    const bool fAtRest = object_->getCursor() == object_->getFunctionCursor();
    if (event.shiftKey() || event.ctrlKey() || walk_ || !fAtRest) return;
    if (tip_) tip_->hide();
    event.stopImmediatePropagation();
    if (destination_.starts_with(kLink)) {
        SystemLink::navigateTo(destination_.substr(std::size(kLink) - 1));
    } else if (!destination_.empty()) {
        goThrough("place/" + destination_);
    } else if (state_ != 0) {
        const std::string link = DoorDestination::fromState(state_).getLink();
        if (!link.empty()) goThrough(link);
    } else if (CondoInfo::canEdit()) {
        openUI();
    }
}

void DoorBehavior::goThrough(const std::string& link) {
    const Position& door = object_->getPosition();
    const int me = wci_->getMyUserID();
    Position target(door.a, door.b);
    const int view = object_->getView();
    const bool fSide = view == FurnitureObject::kViewRight || view == FurnitureObject::kViewLeft;
    if (const auto here = wci_->getCharacterLocation(me); here && fSide) {
        const double side = here->a < door.a ? -1 : 1;
        const double before = object_->getAngle() < std::numbers::pi / 2 ? 1 : -1;
        target = Position(door.a + side * kBesideDoor, door.b - side * before * kBeforeDoor);
    }
    wci_->walkTo(me, target);
    object_->playAnimation();
    walk_ = Delayer::call(kWalkTime, {this, [this, link] {
                                          walk_ = nullptr;  // it listens again: the link may lead nowhere
                                          SystemLink::navigateTo(link);
                                      }});
}

// --- where to ---

void DoorBehavior::openUI() {
    if (ui_) return;
    ui_ = make<DoorUI>();
    ui_->listen("removedFromStage", this, &DoorBehavior::onChosen);
    ui_->showModal();  // another door would ask the same
}

void DoorBehavior::onChosen() {
    const Ref<DoorUI> dialog = std::exchange(ui_, nullptr);
    if (!dialog || !object_ || std::exchange(state_, dialog->getState()) == dialog->getState()) return;
    object_->dispatchEvent(FurnitureEvent(object_.get(), state_));
}

void DoorBehavior::onRollOver() {
    const auto name = state_ != 0 ? DoorDestination::fromState(state_).getDisplayName() : std::nullopt;
    if (!name) return;
    if (!tip_) tip_ = make<ToolTip>(stage2d());
    tip_->show(object_.get(), stage2d()->mouseX(), stage2d()->mouseY(), *name, ToolTip::kAlignMouse);
}

}  // namespace zantalia
