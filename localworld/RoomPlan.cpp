#include <algorithm>
#include <limits>

#include "localworld/Plan.h"
#include "localworld/Room.h"
#include "runtime/Chance.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Xml;

Spot spotOf(const Xml& element) { return {element.number("x", 0), element.number("y", 0), element.number("z", 0)}; }
RoomPlan::Area areaOf(const Xml& element) {
    return {spotOf(element), element.number("width", 0), element.number("height", 0)};
}

std::vector<Spot> corners(const Xml& element) {
    std::vector<Spot> spots;
    for (const Xml& vertex : element.children("Vertex")) spots.push_back(spotOf(vertex));
    return spots;
}

bool isInside(const std::vector<Spot>& outline, const Spot& p) {
    bool fInside = false;
    for (std::size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) {
        const Spot &a = outline[i], &b = outline[j];
        if ((a.y > p.y) != (b.y > p.y) && p.x < (b.x - a.x) * (p.y - a.y) / (b.y - a.y) + a.x) fInside = !fInside;
    }
    return fInside;
}

}  // namespace

std::shared_ptr<const RoomPlan> RoomPlan::read(const std::string& content, const std::string& path) {
    const auto fPlain = [](char c) { return std::isalnum(std::uint8_t(c)) || c == '_' || c == '-' || c == '/'; };
    if (path.empty() || !std::all_of(path.begin(), path.end(), fPlain)) return nullptr;
    const Xml room = readXmlPlanIfAny(content + "/i/world/" + path + "/room.xml");
    if (!room) return nullptr;

    auto plan = std::make_shared<RoomPlan>();
    plan->path = path;
    for (const Xml& entry : room.children("Person")) plan->entries.push_back({entry["from"], areaOf(entry)});
    for (const Xml& slot : room.child("Slots").children("Slot")) {
        // Where people work, x and y are what one taps.
        const Spot work{slot.number("wx", 0), slot.number("wy", 0), slot.number("wz", 0)};
        const Spot beside{slot.number("wax", 0), slot.number("way", 0), slot.number("z", 0)};
        plan->slots.push_back({slot["type"], slot.has("wx") ? work : spotOf(slot), beside});
    }
    for (const Xml& spot : room.child("Spots").children("Spot")) plan->spots.emplace(spot["name"], areaOf(spot));
    const Xml camera = room.child("Camera");
    plan->camera = spotOf(camera);
    plan->focalLength = camera.number("focalLength", plan->focalLength);
    plan->focalY = camera.number("focalY", 0);
    for (const Xml& piece : room.child("Signs").children("Hides")) plan->hides.push_back(areaOf(piece));
    plan->fKeyLies = bool(room.child("GoldenKey"));
    const Xml layout = room.child("Layout");
    plan->outline = corners(layout.child("Perimeter"));
    for (const Xml& hole : layout.children("Hole")) plan->holes.push_back(corners(hole));
    return plan;
}

Spot RoomPlan::entry(const std::string& from) const {
    const Entry* chosen = nullptr;
    for (const Entry& e : entries) {
        if (e.from == from) chosen = &e;
        if (!chosen && e.from.empty()) chosen = &e;
    }
    return chosen ? chosen->area.somewhere() : Spot();
}

Spot RoomPlan::Area::somewhere() const {
    return {corner.x + Chance::part() * width, corner.y + Chance::part() * depth, corner.z};
}

bool RoomPlan::Area::holds(const Spot& spot) const {
    return spot.z == corner.z && spot.x >= corner.x && spot.x <= corner.x + width && spot.y >= corner.y &&
           spot.y <= corner.y + depth;
}

double RoomPlan::Area::spaceTo(const Spot& spot) const {
    const double x = std::max({corner.x - spot.x, spot.x - corner.x - width, 0.0});
    const double y = std::max({corner.y - spot.y, spot.y - corner.y - depth, 0.0});
    return std::min(1.0, std::max(x / kAcross, y / kDeep));
}

bool RoomPlan::fClear(const Spot& from, const Spot& to) const {
    const int steps = int(from.distance(to) / 40) + 1;
    for (int i = 1; i <= steps; ++i) {
        const double t = double(i) / steps;
        const Spot at{from.x + (to.x - from.x) * t, from.y + (to.y - from.y) * t, 0};
        if (!isInside(outline, at)) return false;
        for (const auto& hole : holes) {
            if (isInside(hole, at)) return false;
        }
    }
    return true;
}

bool RoomPlan::fBehindFurniture(const Spot& spot) const {
    constexpr double kNear = 300, kStep = 50;
    for (double nearer = kStep; nearer <= kNear; nearer += kStep) {
        const auto holds = [&](const auto& hole) { return isInside(hole, {spot.x, spot.y - nearer}); };
        if (std::ranges::any_of(holes, holds)) return true;
    }
    return false;
}

Spot RoomPlan::wayTo(const Spot& to, const Spot& from) const {
    constexpr int kTries = 40;
    if (fClear(from, to)) return to;
    Spot turn = to;
    double shortest = std::numeric_limits<double>::max();
    for (int tries = 0; tries < kTries; ++tries) {
        const Spot there = somewhereFrom(from);
        const double way = from.distance(there) + there.distance(to);
        if (way < shortest && fClear(there, to)) turn = there, shortest = way;
    }
    return turn;
}

bool RoomPlan::fCovers(const Spot& person, double pictureX, double pictureY) const {
    constexpr double kHalf = 90, kHigh = 560;
    const double scale = focalLength / (person.y - camera.y);
    const double feet = (camera.z - person.z) * scale + focalY;
    return std::abs(pictureX - (person.x - camera.x) * scale) < kHalf * scale && pictureY < feet &&
           pictureY > feet - kHigh * scale;
}

bool RoomPlan::fInPicture(const Spot& from, const Spot& other) const {
    constexpr double kHalf = 1650;
    if (outline.empty()) return true;
    const auto [left, right] = std::ranges::minmax(outline, {}, &Spot::x);
    const double middle =
        right.x - left.x <= 2 * kHalf ? (left.x + right.x) / 2 : std::clamp(from.x, left.x + kHalf, right.x - kHalf);
    return std::abs(other.x - middle) <= kHalf;
}

Spot RoomPlan::somewhereFrom(const Spot& from) const {
    if (outline.empty()) return from;
    const auto across = std::minmax_element(outline.begin(), outline.end(), [](auto& a, auto& b) { return a.x < b.x; });
    const auto deep = std::minmax_element(outline.begin(), outline.end(), [](auto& a, auto& b) { return a.y < b.y; });
    for (int tries = 0; tries < 40; ++tries) {
        const Spot to{across.first->x + Chance::part() * (across.second->x - across.first->x),
                      deep.first->y + Chance::part() * (deep.second->y - deep.first->y), 0};
        if (from.distance(to) > 300 && fClear(from, to)) return to;
    }
    return from;
}

}  // namespace localworld
