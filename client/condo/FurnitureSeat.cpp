#include "client/condo/FurnitureSeat.h"

#include <map>
#include <numbers>

#include "client/condo/SittableFurnitureObject.h"

namespace zantalia {

using runtime::Xml;

static constexpr double kDegree = std::numbers::pi / 180;
// In front of a piece that says nothing of its seat.
static constexpr double kBeforePiece = 8, kUsualHeight = 57;
// Seat heights are measured from here: at usual size people then sit on the cushion.
static constexpr double kHeightOfSitting = 180;

static std::map<int, runtime::Weak<FurnitureSeat>>& slots() {
    static std::map<int, runtime::Weak<FurnitureSeat>> table;
    return table;
}

static Position turned(double angle, double a, double b, double c) {
    return {a * std::cos(angle) - b * std::sin(angle), a * std::sin(angle) + b * std::cos(angle), c};
}

// --- where it is ---

Ref<FurnitureSeat> FurnitureSeat::readFromXML(const SittableFurnitureObject& piece, const Xml& element) {
    auto seat = runtime::make<FurnitureSeat>();
    const Position base =
        element.has("x") ? Position(element.number("x", 0), element.number("y", 0), element.number("z", 0))
                         : Position(0, piece.getUnscaledBoundingBox()->getMin().b - kBeforePiece, kUsualHeight);
    const std::string type = element["type"];
    if (element.child("view")) {
        seat->readListed(element);
    } else if (type == "ottoman" || type == "stool") {
        seat->placeOttoman(piece, base);
    } else if (type.starts_with("bed")) {
        seat->placeBed(piece, base, type == "bed2");
    } else {
        seat->placePlain(piece, base);
    }
    return seat;
}

void FurnitureSeat::readListed(const Xml& element) {
    const auto views = element.children("view");
    for (std::size_t i = 0; i < std::min(views.size(), std::size_t(kViews)); ++i) {
        positions_[i] = Position(views[i].number("x", 0), views[i].number("y", 0), views[i].number("z", 0));
        seatAngles_[i] = views[i].number("angle", 0) * kDegree;
    }
}

// Beside whichever side looks at the viewer.
void FurnitureSeat::placeOttoman(const SittableFurnitureObject& piece, const Position& base) {
    const Position max = piece.getUnscaledBoundingBox()->getMax();
    const Position sides[] = {base, base, {-max.a, 0}, {0, max.b}};
    constexpr double kAngles[] = {0, 35, 0, -35};
    for (int view = 0; view < kViews; ++view) {
        const auto side = std::size_t(view % 4);
        const double angle = side == 0 ? 0 : piece.getAngleForView(int(side));
        positions_[std::size_t(view)] = turned(angle, sides[side].a, sides[side].b, base.c);
        seatAngles_[std::size_t(view)] = kAngles[side] * kDegree;
    }
}

void FurnitureSeat::placeBed(const SittableFurnitureObject& piece, const Position& base, bool fSidesOnly) {
    constexpr double kLegRoom = 70;
    const Position min = piece.getUnscaledBoundingBox()->getMin(), max = piece.getUnscaledBoundingBox()->getMax();
    constexpr double kAngles[] = {0, -35, 0, 35};
    for (int view = 0; view < kViews; ++view) {
        const double side = view < 4 ? -max.a : -min.a;
        positions_[std::size_t(view)] = turned(piece.getAngleForView(view), side, 0, base.c);
        seatAngles_[std::size_t(view)] = kAngles[view % 4] * kDegree;
    }
    positions_[0] = fSidesOnly ? std::nullopt : std::optional(base);
    positions_[4] = fSidesOnly ? std::nullopt : std::optional(Position(base.a, -base.b - kLegRoom, base.c));
    seatAngles_[4] = std::numbers::pi;
}

void FurnitureSeat::placePlain(const SittableFurnitureObject& piece, const Position& base) {
    positions_[0] = base;
    for (int view = 1; view < kViews; ++view) {
        const double angle = piece.getAngleForView(view), degrees = angle / kDegree;
        Position p = turned(angle, base.a, base.b, base.c);
        // Seen from behind, people would vanish.
        const double aside = degrees > 112.5 && degrees < 157.5 ? 20 : degrees > 202.5 && degrees < 247.5 ? -20 : 0;
        if (aside != 0) p = {p.a + aside, p.b - 30, p.c};
        positions_[std::size_t(view)] = p;
        seatAngles_[std::size_t(view)] = angle;
    }
}

// What lies inside the box grows with the piece, the step beside it does not.
std::optional<Position> FurnitureSeat::getSeatPosition(const SittableFurnitureObject& piece) const {
    const int view = piece.getView();
    if (view < 0 || view >= kViews || !positions_[std::size_t(view)]) return {};
    const Position& stored = *positions_[std::size_t(view)];
    const double angle = piece.getAngle(), scale = piece.getScale(), usual = piece.kDefaultScale();
    const Position own = turned(-angle, stored.a, stored.b, 0), min = piece.getUnscaledBoundingBox()->getMin();
    const double overA = std::max(0.0, min.a - own.a), overB = std::max(0.0, min.b - own.b);
    return turned(angle, (own.a + overA) * scale - overA * usual, (own.b + overB) * scale - overB * usual,
                  stored.c * scale - kHeightOfSitting);
}

// Avatars are drawn from six sides.
double FurnitureSeat::getSeatAngle(int view) const {
    double angle = view >= 0 && view < kViews ? seatAngles_[std::size_t(view)] : 0;
    if (angle < 0) angle += 2 * std::numbers::pi;
    const int degrees = int(angle / kDegree + 1e-9);
    constexpr std::pair<int, int> kFacing[] = {{340, 0}, {305, 325}, {220, 270}, {135, 180}, {60, 90}, {20, 35}};
    for (const auto& [above, facing] : kFacing) {
        if (degrees > above) return facing * kDegree;
    }
    return 0;
}

bool FurnitureSeat::canSit(const SittableFurnitureObject& piece) const {
    const int view = piece.getView();
    return slot_ >= 0 && view >= 0 && view < kViews && positions_[std::size_t(view)] &&
           positions_[std::size_t(view)]->c * piece.getScale() >= kMinimumSeatHeight;
}

// --- slots ---

void FurnitureSeat::reset() {
    for (const auto& [slot, seat] : std::exchange(slots(), {})) {
        if (seat) seat->slot_ = -1;
    }
}

FurnitureSeat* FurnitureSeat::getSeatForSlot(int slot) {
    auto found = slots().find(slot);
    return found == slots().end() ? nullptr : found->second.get();
}

void FurnitureSeat::assignToSlot(int slot) {
    slots()[slot] = this;
    slot_ = slot;
}

void FurnitureSeat::assignNextAvailableSlot() {
    int slot = 0;
    while (getSeatForSlot(slot) && getSeatForSlot(slot) != this) ++slot;
    assignToSlot(slot);
}

void FurnitureSeat::freeSlot() {
    if (slot_ >= 0) slots().erase(slot_);
    slot_ = -1;
}

}  // namespace zantalia
