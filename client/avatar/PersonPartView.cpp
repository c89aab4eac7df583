#include "client/avatar/PersonPartView.h"

#include <cmath>

namespace zantalia {

double PersonPartView::normalizeAngle(double angle) {
    if (!std::isfinite(angle)) return 0;
    angle -= TWOPI * std::trunc(angle / TWOPI);
    return angle < 0 ? angle + TWOPI : angle;
}

int PersonPartView::getViewForAngle(double angle) {
    angle = normalizeAngle(angle);
    if (angle > kFrontThresh) return kViewFront;
    if (angle > kFrontLeftThresh) return kViewFrontLeft;
    if (angle > kLeftThresh) return kViewLeft;
    if (angle > kBackThresh) return kViewBack;
    if (angle > kRightThresh) return kViewRight;
    return angle > kFrontRightThresh ? kViewFrontRight : kViewFront;
}

int PersonPartView::getClosestSideViewForAngle(double angle) {
    const int view = getViewForAngle(angle);
    return view == kViewLeft || view == kViewFrontLeft || view == kViewBack ? kViewLeft : kViewRight;
}

}  // namespace zantalia
