#pragma once
#include "runtime/Xml.h"

namespace zantalia {

// Moves a room that is wider than the window: where its middle stands, from side to side.
class RoomScroller {
public:
    void readFromXML(const runtime::Xml& scroll);
    void setRoomWidth(double width) { width_ = width; }
    void setScale(double scale);

    double getX() const { return x_; }
    double getY() const { return y_; }
    void setX(double x);
    void setY(double y) { y_ = y; }
    bool canScrollToX(double x) const;
    bool canScroll() const;  // at its own size
    void enable(bool fEnabled) { fEnabled_ = fEnabled; }

    // Brings what is at `roomX` to the middle once it comes nearer than the threshold to a side of the window.
    void scrollTo(double roomX, int threshold = -1, int speed = 0);
    void jumpTo(double roomX);
    bool isScrolling() const { return fScrolling_; }
    void update(double milliseconds);

private:
    double held(double x) const;

    bool fEnabled_ = true;
    double usualSpeed_ = 600;
    int threshold_ = 330;
    double width_ = 0, scale_ = 1;
    double x_ = 495, y_ = 0;
    double target_ = 495;
    double speed_ = 0;  // pixels a second; 0: the room's own
    double velocity_ = 0;
    bool fScrolling_ = false;
};

}  // namespace zantalia
