#include "client/condo/DoorBehavior.h"

#include <numbers>

#include "client/condo/CondoInfo.h"
#include "client/condo/DoorUI.h"
#include "client/condo/FurnitureObject.h"
#include "client/core/helpers/HelperString.h"
#include "client/core/helpers/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/ui/SpriteStage2d.h"
#include "client/ui/ToolTip.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

using runtime::make;

static constexpr double kWalkTime = 1000;
static constexpr char kLink[] = "link:";
static constexpr double kBesideDoor = 200, kBeforeDoor = 10;

DoorBehavior::DoorBehavior(const runtime::Xml& xml) {
    const runtime::Xml door = xml.child("door");
    m_animates = door["animate"] == "true";
    setDestination(door["destination"]);
}

DoorBehavior::~DoorBehavior() = default;

void DoorBehavior::setDestination(const std::string& destination) {
    if (destination.empty() && !CondoInfo::canEdit()) return;
    static constexpr std::string_view kOwner = "{owner}";
    m_destination = destination;
    const std::size_t owner = m_destination.find(kOwner);
    if (owner != std::string::npos) {
        m_destination.replace(owner, kOwner.size(), std::to_string(CondoInfo::ownerID()));
    }
}

void DoorBehavior::init(FurnitureObject* furniture, const Ref<WorldClientInterface>& world) {
    m_object = furniture;
    m_wci = world;
    furniture->setPlacement(FurnitureObject::kDoor);
}

// --- coming and going ---

void DoorBehavior::onPlaced(bool fEdit) {
    if (fEdit && m_state != 0) {
        m_state = 0;  // moved, it leads nowhere yet
        m_object->dispatchEvent(FurnitureEvent(m_object.get(), 0));
    }
    m_object->listen("click", this, &DoorBehavior::onClick);
    if (m_destination.empty()) m_object->listen("rollOver", this, &DoorBehavior::onRollOver);
    if (m_state > 0) Pcache::ensurePlayer({m_state});
    if (!m_animates) return;
    m_object->setStopFrame(1);
    m_object->stopAnimation(1);
}

void DoorBehavior::onRemoved() {
    if (m_walk) m_walk->cancel();  // who has left by another way is not pulled back
    m_walk = nullptr;
    if (const Ref<DoorUI> dialog = std::exchange(m_ui, nullptr)) dialog->close();  // that is no choice
    if (!m_object) return;
    m_object->removeEventListener("click", {this, &DoorBehavior::onClick});
    m_object->removeEventListener("rollOver", {this, &DoorBehavior::onRollOver});
}

void DoorBehavior::onClick(runtime::MouseEvent& event) {
    if (event.shiftKey() || event.ctrlKey() || m_walk) return;
    if (m_tip) m_tip->hide();
    event.stopImmediatePropagation();
    if (m_destination.starts_with(kLink)) {
        SystemLink::navigateTo(m_destination.substr(std::size(kLink) - 1));
    } else if (!m_destination.empty()) {
        goThrough("place/" + m_destination);
    } else if (m_state != 0) {
        const std::string link = DoorDestination::fromState(m_state).getLink();
        if (!link.empty()) goThrough(link);
    } else if (CondoInfo::canEdit()) {
        openUI();
    }
}

void DoorBehavior::goThrough(const std::string& link) {
    const Position& door = m_object->getPosition();
    const std::int32_t me = m_wci->getMyUserID();
    Position target(door.m_a, door.m_b);
    const int view = m_object->getView();
    const bool fSide = view == FurnitureObject::kViewRight || view == FurnitureObject::kViewLeft;
    if (const auto here = m_wci->getCharacterLocation(me); here && fSide) {
        const double side = here->m_a < door.m_a ? -1 : 1;
        const double before = m_object->getAngle() < std::numbers::pi / 2 ? 1 : -1;
        target = Position(door.m_a + side * kBesideDoor, door.m_b - side * before * kBeforeDoor);
    }
    m_wci->walkTo(me, target);
    m_object->playAnimation();
    m_walk = Delayer::call(kWalkTime, {this, [this, link] {
                                           m_walk = nullptr;  // it listens again: the link may lead nowhere
                                           SystemLink::navigateTo(link);
                                       }});
}

// --- where to ---

void DoorBehavior::openUI() {
    if (m_ui) return;
    m_ui = make<DoorUI>();
    m_ui->listen("removedFromStage", this, &DoorBehavior::onChosen);
    m_ui->show(stage2d(), 495, 300);
}

void DoorBehavior::onChosen() {
    const Ref<DoorUI> dialog = std::exchange(m_ui, nullptr);
    if (!dialog || !m_object || std::exchange(m_state, dialog->getState()) == dialog->getState()) return;
    m_object->dispatchEvent(FurnitureEvent(m_object.get(), m_state));
}

void DoorBehavior::onRollOver() {
    const auto name = m_state != 0 ? DoorDestination::fromState(m_state).getDisplayName() : std::nullopt;
    if (!name) return;
    if (!m_tip) m_tip = make<ToolTip>(stage2d());
    m_tip->show(m_object.get(), stage2d()->mouseX(), stage2d()->mouseY(), *name, ToolTip::kAlignMouse);
}

}  // namespace zantalia
