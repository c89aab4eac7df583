#pragma once
#include <map>
#include <string>

#include "client/rooms/Position.h"

namespace zantalia {

// The saved look of a figure: what it is when nothing changes it for a while.
struct PersonAttributes {
    explicit PersonAttributes(unsigned bodyType = 0) : bodyType(bodyType) {}

    // Whether anything changed. Both limbs of a pair take the value.
    bool setScale(double upperLeg, double lowerLeg, double upperArm, double lowerArm, double height, double width);
    double partScale(const std::string& marker) const;

    unsigned bodyType;
    int skinColor = -1, hairColor = -1, eyeColor = -1, eyebrowColor = -1;  // -1: not set
    double scaleOverall = 1;
    double scaleWidth = 1;
    std::map<std::string, double> scaleParts;  // by marker
    double eyeScale = 1;
    double eyeOffsetX = 0, eyeOffsetY = 0;
    Position pelvisOffset;
};

}  // namespace zantalia
