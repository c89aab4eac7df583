#pragma once
#include "client/avatar/PersonPartView.h"
#include "client/rooms/Position.h"
#include "runtime/Ref.h"

namespace zantalia {

// Which way a figure faces, and how it turns.
class PersonView : public runtime::Shared {
public:
    double angle() const { return angle_; }
    void setAngle(double angle);  // at once
    int view() const { return PersonPartView::getViewForAngle(angle_); }
    // Radians a second.
    void rotateTo(double angle, double rate, bool fShortestPath);
    bool isRotating() const { return left_ != 0; }
    bool update(double time);  // whether it turned

private:
    double angle_ = 0;
    double target_ = 0;
    double left_ = 0;  // to turn, with its direction
    double rate_ = 0;
    double time_ = 0;
    bool fSet_ = false;
};

// How far above its place a figure hangs: on high shoes, in a car, on a stool.
class PersonOffset : public runtime::Shared {
public:
    // Reached over so many milliseconds.
    void setOffset(double height, double duration);
    double getOffset() const { return to_; }  // where it goes
    void setShoeOffset(double height) { shoes_ = height; }
    bool update(const Position& base, Position& adjusted);  // whether it changed

private:
    double current() const;

    double from_ = 0, to_ = 0;
    double start_ = 0, duration_ = 0;
    double shoes_ = 0;
};

}  // namespace zantalia
