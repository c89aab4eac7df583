#pragma once
#include <string>

#include "client/avatar/Skeleton.h"
#include "runtime/Geometry.h"

namespace zantalia {

// How a figure stands at a moment, ready to be drawn.
struct FigureFrame {
    const Skeleton* skeleton;
    Joints joints;
    const FigureScales* scales;
    const FigureFace* face;
    int view = 3;
    double lift = 0;  // room units above the ground point

    const Joint* joint(int marker) const { return marker < 0 ? nullptr : &joints[std::size_t(marker)]; }
    // Of art that hangs from the joint, in room units. Round things keep their height; heads are as wide as they are.
    runtime::Matrix placeOf(int marker, bool fRound, bool fHead, runtime::Point pivot) const;
};

// What is sorted by depth within a figure: a group of parts, or a part of its own.
class IPersonPart {
public:
    virtual ~IPersonPart() = default;

    // Whether it was drawn anew.
    virtual bool render(const FigureFrame& frame, bool fForce) = 0;
    virtual const std::string& getMarker() const = 0;
    virtual bool setDepth(double depth) = 0;  // whether it changed
    virtual double getDepth() const = 0;
};

}  // namespace zantalia
