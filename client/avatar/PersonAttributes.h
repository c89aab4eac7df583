#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "client/core/helpers/Position.h"

namespace zantalia {

// The saved look of a figure: what it is when nothing changes it for a while.
struct PersonAttributes {
    explicit PersonAttributes(unsigned bodyType = 0) : m_bodyType(bodyType) {}

    // Whether anything changed. Both limbs of a pair take the value.
    bool setScale(double upperLeg, double lowerLeg, double upperArm, double lowerArm, double height, double width);
    double partScale(const std::string& marker) const;

    unsigned m_bodyType;
    std::int32_t m_skinColor = -1, m_hairColor = -1, m_eyeColor = -1, m_eyebrowColor = -1;  // -1: not set
    double m_scaleOverall = 1;
    double m_scaleWidth = 1;
    std::map<std::string, double> m_scaleParts;  // by marker
    double m_eyeScale = 1;
    double m_eyeOffsetX = 0, m_eyeOffsetY = 0;
    Position pelvisOffset;
};

}  // namespace zantalia
