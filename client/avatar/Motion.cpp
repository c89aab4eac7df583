#include "client/avatar/Motion.h"

#include <algorithm>
#include <cmath>

#include "client/model/RoomMessages.h"
#include "runtime/Clock.h"

namespace zantalia {

static int cut(double v) { return std::isfinite(v) ? int(std::clamp(v, -2147483648.0, 2147483647.0)) : 0; }

static std::int64_t nowMilliseconds() { return std::int64_t(runtime::Clock::now()); }

Motion::Place Motion::whole(const Position& p) { return {cut(p.a), cut(p.b), cut(p.c)}; }

double Motion::Place::distanceTo(const Place& other) const {
    return std::hypot(double(other.x) - x, double(other.y) - y, double(other.z) - z);
}

Motion::Motion(const Position* start, const Position* destination, int speed) : speed_(speed) {
    if (start) start_ = whole(*start);
    if (destination) destination_ = whole(*destination);
    duration_ = durationAt(speed);
    startTime_ = nowMilliseconds();
}

int Motion::durationAt(int speed) const {
    if (speed == TELEPORT || speed <= 0) return 0;
    return cut(10000 * start_.distanceTo(destination_) / speed);
}

void Motion::readFromMessage(const MoveNews& move, double time) {
    start_ = {move.x, move.y, move.z};
    destination_ = {move.to.x, move.to.y, move.to.z};
    speed_ = move.to.speed;
    const double left = (double(move.duration) - move.time) * 100;
    duration_ = speed_ == TELEPORT ? 0 : std::max(cut(left), 0);
    startTime_ = std::int64_t(time);
    fDone_ = false;
}

void Motion::adjustDestinationFromMessage(const MoveNews& move) { changeDestination(move.x, move.y, move.z); }

void Motion::changeDestination(double x, double y, double z) {
    const Place to = whole({x, y, z});
    const double before = start_.distanceTo(destination_);
    if (before > 0) duration_ = cut(duration_ * start_.distanceTo(to) / before);
    destination_ = to;
}

void Motion::changeSpeed(std::uint32_t speed) {
    const std::int64_t now = nowMilliseconds();
    const Position here = getPosition(double(now));
    if (fDone_ || speed == 0) return;
    speed_ = std::int32_t(std::min<std::uint32_t>(speed, 0x7FFFFFFF));
    if (speed_ == TELEPORT) {
        duration_ = cut(double(now - startTime_));
        return;
    }
    start_ = whole(here);
    duration_ = durationAt(speed_);
    startTime_ = now;
}

Position Motion::getPosition(double time) {
    const double elapsed = time - double(startTime_);
    if (elapsed >= duration_ || start_ == destination_) {
        fDone_ = true;
        return getDestination();
    }
    const double f = elapsed / duration_;
    const auto between = [f](int from, int to) { return from + (double(to) - from) * f; };
    return {between(start_.x, destination_.x), between(start_.y, destination_.y), between(start_.z, destination_.z)};
}

void Motion::setStartX(double x) { start_.x = cut(x); }
void Motion::setStartY(double y) { start_.y = cut(y); }
void Motion::setStartZ(double z) { start_.z = cut(z); }

void Motion::updateStartTime(double delay) { startTime_ = std::int64_t(runtime::Clock::now() + delay); }

void Motion::updateEndTime(std::uint32_t time) {
    duration_ = cut(std::max<double>(double(time) - double(startTime_), 0));
}

std::string Motion::toString() const {
    const auto place = [](const Place& p) {
        return std::to_string(p.x) + "," + std::to_string(p.y) + "," + std::to_string(p.z);
    };
    return "From (" + place(start_) + ") To (" + place(destination_) + ") Speed " + std::to_string(speed_) +
           " Start Time " + std::to_string(startTime_) + " Duration " + std::to_string(duration_);
}

}  // namespace zantalia
