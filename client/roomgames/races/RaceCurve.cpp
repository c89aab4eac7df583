#include "client/roomgames/races/RaceCurve.h"

#include <algorithm>

#include "runtime/Chance.h"

namespace zantalia {

void RaceCurve::draw(double finish, double noFreeze, double longest) {
    constexpr double kLastPart = 0.25, kSlowest = 0.5;
    constexpr int kTries = 1000;
    if (noFreeze <= 0 || noFreeze >= finish) noFreeze = 0.75 * finish;
    scale_ = 1 / std::max({longest, finish, 1.0});
    const double first = noFreeze * scale_;
    const double t0 = 0.33 * first, t1 = 0.67 * first, t2 = std::max(finish * scale_ - first, 1e-6);

    // A last part that is too long for any sprint is run at one speed.
    double atLine = kLastPart / t2, v2 = atLine;
    for (int i = 0; i < kTries; ++i) {
        const double tried = 1 + 35 * runtime::Chance::part(), before = 2 * kLastPart / t2 - tried;
        if (before < kSlowest) continue;
        atLine = tried;
        v2 = before;
        break;
    }
    const double a0 = (2 - 2 * kLastPart - v2 * t1) / (t0 * t1 + t0 * t0), v1 = a0 * t0, d0 = a0 * t0 * t0 / 2;
    phases_ = {
        Phase{t0, d0, a0}, Phase{t1, 1 - d0 - kLastPart, (v2 - v1) / t1}, Phase{t2, kLastPart, (atLine - v2) / t2}};
}

double RaceCurve::at(double time) const {
    double left = time * scale_, way = 0, speed = 0;
    std::size_t phase = 0;
    for (; phase < 2 && left >= phases_[phase].length; ++phase) {
        way += phases_[phase].distance;
        speed += phases_[phase].acceleration * phases_[phase].length;
        left -= phases_[phase].length;
    }
    way += speed * left + phases_[phase].acceleration * left * left / 2;
    return std::clamp(way, 0.0, 1.0);
}

}  // namespace zantalia
