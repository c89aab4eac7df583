#include "client/avatar/Skeleton.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <memory>
#include <numbers>

#include "client/assets/LoadHelper.h"
#include "client/avatar/FigureColors.h"
#include "client/avatar/IPersonPart.h"
#include "client/boot/Interface.h"
#include "client/diag/Output.h"

namespace zantalia {

using runtime::Json;

static Vector3 vectorOf(const Json& list) { return {list[0].number(), list[1].number(), list[2].number()}; }

const FigureFace* FigureFace::keep(const FigureFace& face) {
    static auto& faces = *new std::deque<FigureFace>(1);
    auto found = std::find(faces.begin(), faces.end(), face);
    return found == faces.end() ? &faces.emplace_back(face) : &*found;
}

Pose Pose::between(const Pose& from, const Pose& to, double f) {
    Pose pose;
    pose.move = Vector3::between(from.move, to.move, f);
    for (int i = 0; i < kMaxMarkers; ++i) pose.turns[i] = Vector3::between(from.turns[i], to.turns[i], f);
    pose.face = f < 0.5 ? from.face : to.face;
    return pose;
}

double Pose::distance(const Pose& one, const Pose& other) {
    const auto largest = [](const Vector3& v) { return std::max({std::abs(v.a), std::abs(v.b), std::abs(v.c)}); };
    double distance = largest(one.move - other.move);
    for (int i = 0; i < kMaxMarkers; ++i) distance = std::max(distance, largest(one.turns[i] - other.turns[i]));
    return distance;
}

Skeleton::Skeleton(const Json& description) : animations_(description["animations"]) {
    for (const Json::Member& member : description["markers"].members()) {
        if (markers_.size() == Pose::kMaxMarkers) break;
        const std::string parent = member.value["parent"].text();
        byName_.emplace(member.name, int(markers_.size()));
        markers_.push_back({member.name,
                            parent.empty() ? -1 : find(parent),
                            {vectorOf(member.value["female"]), vectorOf(member.value["male"])}});
    }
    pelvis_ = find("pelvis_marker");
    legUpper_ = find("leg_upper_left_marker");
    legLower_ = find("leg_lower_left_marker");
    foot_ = find("shoe_lower_left_marker");
}

int Skeleton::find(std::string_view marker) const {
    auto found = byName_.find(std::string(marker));
    return found == byName_.end() ? -1 : found->second;
}

// --- the shared one ---

static std::unique_ptr<Skeleton>& sharedSkeleton() {
    static auto& skeleton = *new std::unique_ptr<Skeleton>;
    return skeleton;
}

const Skeleton* Skeleton::get() { return sharedSkeleton().get(); }

void Skeleton::set(std::string_view description) {
    sharedSkeleton() = std::make_unique<Skeleton>(Json::parse(description));
}

void Skeleton::reset() { sharedSkeleton() = nullptr; }

void Skeleton::load(const runtime::Callback<void()>& done) {
    if (get()) return done();
    static auto& waiting = *new std::vector<runtime::Callback<void()>>;
    static auto& loader = *new runtime::Ref<LoadHelper>;
    waiting.push_back(done);
    if (waiting.size() > 1) return;
    static auto& keeper = *new runtime::Ref<runtime::Shared>(runtime::make<runtime::EventDispatcher>());
    loader = runtime::make<LoadHelper>(
        std::vector{Interface::imagePathOffset() + "i/avatars/colours.json",
                    Interface::imagePathOffset() + "i/avatars/skeleton.json"},
        LoadHelper::Complete(keeper, [](LoadHelper& files) {
            if (files.isLoaded(0)) FigureColors::set(files.getText(0));
            if (files.isLoaded(1)) {
                set(files.getText(1));
            } else {
                Output::warn("There is no skeleton for figures");  // the next figure asks again
            }
            for (const auto& callback : std::exchange(waiting, {})) callback();
        }));
}

// --- where the markers are ---

namespace {

struct Frame {  // where across, depth and up go
    Vector3 across{1, 0, 0}, depth{0, 1, 0}, up{0, 0, 1};

    Vector3 operator*(const Vector3& v) const { return across * v.a + depth * v.b + up * v.c; }
    Frame operator*(const Frame& f) const { return {*this * f.across, *this * f.depth, *this * f.up}; }
};

// Pitch first, then roll, then yaw.
Frame frameOf(const Vector3& turn) {
    if (turn == Vector3()) return {};
    constexpr double radian = std::numbers::pi / 180;
    const double sp = std::sin(turn.a * radian), cp = std::cos(turn.a * radian);
    const double sr = std::sin(turn.b * radian), cr = std::cos(turn.b * radian);
    const double sy = std::sin(turn.c * radian), cy = std::cos(turn.c * radian);
    const auto turned = [&](double a, double b, double c) {
        const double b1 = b * cp + c * sp, c1 = c * cp - b * sp;
        const double a2 = a * cr - c1 * sr, c2 = a * sr + c1 * cr;
        return Vector3{a2 * cy - b1 * sy, a2 * sy + b1 * cy, c2};
    };
    return {turned(1, 0, 0), turned(0, 1, 0), turned(0, 0, 1)};
}

}  // namespace

Joints Skeleton::joints(const Pose& pose, bool fMale, double facing, const FigureScales& scales) const {
    std::array<Vector3, Pose::kMaxMarkers> places;
    std::array<Frame, Pose::kMaxMarkers> frames;
    Joints joints;
    const double sf = std::sin(facing), cf = std::cos(facing);
    const double high = kUnit * scales.overall, wide = high * scales.width;
    const auto rest = [&](int i) -> const Vector3& { return markers_[std::size_t(i)].rest[fMale]; };
    // Longer legs lift the rest of the body: the feet stay on the floor.
    double legs = 1, lift = 0;
    if (pelvis_ >= 0 && legUpper_ >= 0 && legLower_ >= 0 && foot_ >= 0) {
        const double upper = rest(legUpper_).c - rest(legLower_).c, lower = rest(legLower_).c - rest(foot_).c;
        lift = upper * (scales.parts[legUpper_] - 1) + lower * (scales.parts[legLower_] - 1);
        legs = 1 + lift / (upper + lower);
    }
    for (int i = 0; i < int(markers_.size()); ++i) {
        const int parent = markers_[std::size_t(i)].parent;
        const Frame own = frameOf(pose.turns[i]);
        if (parent < 0) {
            places[i] = rest(i) + pose.move * legs;
            frames[i] = own;
        } else {
            Vector3 bone = (rest(i) - rest(parent)) * scales.parts[parent];
            if (i == pelvis_) bone.c += lift;
            places[i] = places[parent] + frames[parent] * bone;
            frames[i] = frames[parent] * own;
        }
        const Vector3& at = places[i];
        const Vector3 down = frames[i].up * -1;  // the way a hanging limb points
        const double x = down.a * cf - down.b * sf, y = -down.c;
        const double length = std::sqrt(x * x + y * y);
        const bool fPoints = length < 1e-6;  // straight at the viewer
        joints[i] = {
            (at.a * cf - at.b * sf) * wide, -at.c * high, (at.a * sf + at.b * cf) * wide, fPoints ? 0 : -x / length,
            fPoints ? 1 : y / length,       length};
    }
    return joints;
}

runtime::Matrix FigureFrame::placeOf(int marker, bool fRound, bool fHead, runtime::Point pivot) const {
    // No limb that points at the viewer becomes shorter than this share of its length.
    constexpr double kShortest = 0.34;
    const std::size_t i = std::size_t(marker);
    const Joint& j = joints[i];
    const double high = Skeleton::kUnit * scales->overall, across = fHead ? high : high * scales->width;
    const double along = fRound ? high : high * scales->parts[i] * std::max(j.length, kShortest);
    return {j.cos * across, j.sin * across, -j.sin * along, j.cos * along, j.x - pivot.x, j.y - pivot.y - lift};
}

}  // namespace zantalia
