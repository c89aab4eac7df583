#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "runtime/Callback.h"
#include "runtime/Json.h"

namespace zantalia {

// Across, in depth (away from the viewer) and up; or turns about those axes in degrees: pitch, roll, yaw.
struct Vector3 {
    double a = 0, b = 0, c = 0;

    Vector3 operator+(const Vector3& v) const { return {a + v.a, b + v.b, c + v.c}; }
    Vector3 operator-(const Vector3& v) const { return {a - v.a, b - v.b, c - v.c}; }
    Vector3 operator*(double f) const { return {a * f, b * f, c * f}; }
    static Vector3 between(const Vector3& from, const Vector3& to, double f) { return from + (to - from) * f; }
    bool operator==(const Vector3&) const = default;
};

// Which look a part of the figure shows that has several: "shut" eyes, an "open" hand. Empty: the usual one.
struct FigureFace {
    std::string eyes, brows, mouth, handLeft, handRight;
    bool operator==(const FigureFace&) const = default;

    // Kept for good: there are few.
    static const FigureFace* keep(const FigureFace& face);
};

// How a figure holds itself at a moment.
struct Pose {
    static constexpr int kMaxMarkers = 24;

    Vector3 move;  // of the whole figure
    std::array<Vector3, kMaxMarkers> turns;
    const FigureFace* face = FigureFace::keep({});

    // The face is the one it comes from, or goes to from the middle on.
    static Pose between(const Pose& from, const Pose& to, double f);
    static double distance(const Pose& one, const Pose& other);  // of what moves farthest: degrees, or the art's units
};

struct FigureScales {
    double overall = 1;
    double width = 1;  // of what is across and in depth, against the height
    std::array<double, Pose::kMaxMarkers> parts;

    FigureScales() { parts.fill(1); }
    bool operator==(const FigureScales&) const = default;
};

// A marker as the viewer sees it, in room units from the point where the figure stands.
struct Joint {
    double x = 0, y = 0;
    double depth = 0;         // away from the viewer
    double sin = 0, cos = 1;  // of the turn of the art that hangs there
    double length = 1;        // how much of its height is seen
};
using Joints = std::array<Joint, Pose::kMaxMarkers>;

// The markers that parts of a figure hang from, and the movements that ship with them. Shared by all figures.
class Skeleton {
public:
    // The art draws a grown person 170 high, rooms measure 560.
    static constexpr double kUnit = 3.3;

    struct Marker {
        std::string name;
        int parent;       // -1: none. Parents come before their children
        Vector3 rest[2];  // female, male; in the art's units
    };

    explicit Skeleton(const runtime::Json& description);
    // None until the file has come. The callback comes at once, or later.
    static const Skeleton* get();
    static void load(const runtime::Callback<void()>& done);
    static void set(std::string_view description);  // for tests, too
    static void reset();

    const std::vector<Marker>& markers() const { return markers_; }
    int find(std::string_view marker) const;  // -1: there is none
    const runtime::Json& animation(std::string_view name) const { return animations_[name]; }

    // `facing`: 0 looks at the viewer.
    Joints joints(const Pose& pose, bool fMale, double facing, const FigureScales& scales) const;

private:
    std::vector<Marker> markers_;
    std::unordered_map<std::string, int> byName_;
    runtime::Json animations_;
    int pelvis_ = -1, legUpper_ = -1, legLower_ = -1, foot_ = -1;  // the left one stands for both
};

}  // namespace zantalia
