#include "client/condo/SittableFurnitureObject.h"

#include <limits>
#include <stdexcept>

#include "client/condo/FurnitureItem.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/diag/Output.h"
#include "client/diag/SpriteOutput.h"
#include "client/ui/DrawUtils.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

using runtime::make;
using runtime::Xml;

static constexpr int kSlotBits = FurnitureItem::kSlotBits, kSlotMask = (1 << kSlotBits) - 1;

SittableFurnitureObject::~SittableFurnitureObject() { freeSlots(); }

void SittableFurnitureObject::readFromXML(const Xml& xml, const Ref<WorldClientInterface>& world) {
    FurnitureObject::readFromXML(xml, world);
    boundingBoxNotScaled_ = make<BoundingBox>();
    boundingBoxNotScaled_->readFromXML(xml);
    seats_.clear();
    std::vector<std::string> types;
    for (const Xml& seat : xml.children("seat")) {
        seats_.push_back(FurnitureSeat::readFromXML(*this, seat));
        if (seat.has("type")) types.push_back(seat["type"]);
    }
    isCustom_ = types == std::vector<std::string>{"custom"};
    if (seats_.empty()) seats_.push_back(FurnitureSeat::readFromXML(*this, Xml()));
}

// --- seats and slots ---

FurnitureSeat* SittableFurnitureObject::seatOf(int slot) const {
    auto found = std::ranges::find(seats_, slot, &FurnitureSeat::getSlot);
    return slot < 0 || found == seats_.end() ? nullptr : found->get();
}

std::vector<int> SittableFurnitureObject::getAssignedSlots() const {
    std::vector<int> slots;
    for (const Ref<FurnitureSeat>& seat : seats_) slots.push_back(seat->getSlot());
    return slots;
}

void SittableFurnitureObject::freeSlots() {
    for (const Ref<FurnitureSeat>& seat : seats_) seat->freeSlot();
    allSlotsTaken_ = false;
}

int SittableFurnitureObject::assignSlots() {
    freeSlots();
    for (const Ref<FurnitureSeat>& seat : seats_) {
        seat->assignNextAvailableSlot();
        if (seat->getSlot() <= maxSlotIndex_) continue;
        Output::info("Freeing slot because exceeds max");
        seat->freeSlot();
    }
    std::erase_if(seats_, [](const Ref<FurnitureSeat>& seat) { return seat->getSlot() < 0; });
    allSlotsTaken_ = seats_.empty();
    return getNumSeats();
}

int SittableFurnitureObject::assignSlots(std::span<const int> slots) {
    if (slots.size() < seats_.size()) throw std::logic_error("length mismatch in slot assignment");
    freeSlots();
    for (std::size_t i = 0; i < seats_.size(); ++i) {
        if (!FurnitureSeat::getSeatForSlot(slots[i])) {
            seats_[i]->assignToSlot(slots[i]);
        } else {
            Output::info("slot already assigned " + std::to_string(slots[i]));
            seats_[i]->assignNextAvailableSlot();
        }
    }
    return getNumSeats();
}

void SittableFurnitureObject::setState(int state) {
    std::vector<int> slots;
    for (int i = 0; i < getNumSeats(); ++i) slots.push_back(int(std::uint32_t(state) >> (i * kSlotBits)) & kSlotMask);
    assignSlots(slots);
}

int SittableFurnitureObject::getState() const {
    std::uint32_t state = 0;
    for (int i = 0; i < getNumSeats(); ++i) {
        const int slot = seats_[std::size_t(i)]->getSlot();
        if (slot >= 0) state |= std::uint32_t(slot & kSlotMask) << (i * kSlotBits);
    }
    return std::int32_t(state);
}

bool SittableFurnitureObject::canSit() const {
    return !allSlotsTaken_ && std::ranges::any_of(seats_, [this](const auto& seat) { return seat->canSit(*this); });
}

int SittableFurnitureObject::getClosestSeat(Point stage) {
    if (SpriteOutput::enabled()) showSeatPositions(true);
    if (seats_.size() == 1) return seats_[0]->getSlot();
    int best = -1;
    double nearest = std::numeric_limits<double>::infinity();
    for (const Ref<FurnitureSeat>& seat : seats_) {
        if (seat->isOccupied() || !seat->canSit(*this)) continue;
        const Position here = getPosition(), offset = *seat->getSeatPosition(*this);
        const Point seen =
            WorldCamera::getCam()->getStageCoords(here.a + offset.a, here.b + offset.b, here.c + offset.c);
        if ((seen - stage).length() >= nearest) continue;
        nearest = (seen - stage).length();
        best = seat->getSlot();
    }
    return best;
}

// For who makes furniture: red where people sit, green at the piece's own point.
void SittableFurnitureObject::showSeatPositions(bool fShow) {
    if (seatLocations_) std::exchange(seatLocations_, nullptr)->removeFromParent();
    if (!fShow) return;
    seatLocations_ = addChild(make<runtime::Sprite>());
    seatLocations_->setTouchable(false);
    const auto mark = [this](Point at, double size, std::uint32_t color) {
        DrawUtils::fillRect(seatLocations_->graphics(), at.x - size / 2, at.y - size / 2, size, size, color);
    };
    for (const Ref<FurnitureSeat>& seat : seats_) {
        const auto offset = seat->getSeatPosition(*this);
        if (!offset) continue;
        const Point seen = seenFromPiece(*offset);
        mark({seen.x / scaleX(), seen.y / scaleY()}, 10, 0xFF0000);
    }
    mark({}, 4, 0x00FF00);
}

void SittableFurnitureObject::showBoundingBox(bool fShow) {
    FurnitureObject::showBoundingBox(fShow);
    showSeatPositions(fShow);
}

// --- sitting ---

// As the drawings have it: the seat keeps its distance from the piece's own point on the screen, whatever the
// perspective.
Point SittableFurnitureObject::seenFromPiece(const Position& offset) const {
    const WorldCamera& camera = *WorldCamera::getCam();
    const Position& here = getPosition();
    const double depth = here.b + offset.b;
    const double y = camera.getScreenCoords(here.a, depth, here.c + offset.c).y;
    return {double(int(offset.a * camera.getDistanceRatio(depth))), y - camera.getScreenCoords(here).y};
}

std::optional<Position> SittableFurnitureObject::getPositionForSeat(int slot) const {
    const FurnitureSeat* seat = seatOf(slot);
    const auto offset = seat ? seat->getSeatPosition(*this) : std::nullopt;
    if (!offset) return {};
    const WorldCamera& camera = *WorldCamera::getCam();
    const Position& here = getPosition();
    const Point seen = camera.getScreenCoords(here) + seenFromPiece(*offset) - camera.getFocalPoint();
    Position position = camera.get3DPositionForC(seen.x, seen.y, here.c + offset->c);
    const bool fSide = getView() == kViewRight || getView() == kViewLeft;
    if (fSide && position.b >= int(here.b)) position.b = int(here.b) - 1;
    return position;
}

double SittableFurnitureObject::getAngleForSeat(int slot) const {
    const FurnitureSeat* seat = seatOf(slot);
    return seat ? seat->getSeatAngle(getView()) : 0;
}

void SittableFurnitureObject::sit(int userid, int slot, WorldClientInterface& world) {
    FurnitureSeat* seat = isCustom_ ? nullptr : seatOf(slot);
    const auto position = seat && !seat->isOccupied() ? getPositionForSeat(slot) : std::nullopt;
    if (!position) return;
    world.setIdleAnimation(userid, "sit", getAngleForSeat(slot), 0, false, position->c - getPosition().c);
    world.enableUserAnimation(userid, false);
    seat->setOccupied(true);
}

void SittableFurnitureObject::unsit(int userid, int slot, WorldClientInterface& world) {
    FurnitureSeat* seat = seatOf(slot);
    if (!seat || !seat->isOccupied()) return;
    seat->setOccupied(false);
    world.enableUserAnimation(userid, true);
    world.setIdleAnimation(userid, "", 0, 0, false, 0);
}

}  // namespace zantalia
