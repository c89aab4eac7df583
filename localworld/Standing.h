#pragma once
#include <vector>

#include "localworld/Room.h"

namespace localworld {

// Where an inhabitant may stand in his room now: where he hides nobody and nothing, and not before whoever comes in. In
// a full house nowhere is free, but some places are better than others.
class Standing {
public:
    // `furniture`: of a home, where people sit down or tap.
    Standing(const Room& room, const Person& who, std::vector<Spot> furniture);

    bool isFree(const Spot& spot) const { return spaceAt(spot) >= 1; }
    Spot roomiest(int turns = 0) const;               // on the way there
    Spot roomiestBeside(const Person& player) const;  // where that one sees him

private:
    bool isInTheWay(const Spot& spot) const;
    double spaceAt(const Spot& spot) const;

    const Room& room_;
    const Person& who_;
    const std::vector<Spot> furniture_;
};

}  // namespace localworld
