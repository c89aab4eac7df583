#pragma once
#include <array>

namespace zantalia {

// How far along its lane a crab is, from a standing start: three quarters of the way until nobody may freeze it any
// more, all of it at its finish time. In between no two are alike.
class RaceCurve {
public:
    // Milliseconds after the start; `longest` is the slowest one's finish time.
    void draw(double finish, double noFreeze, double longest);
    double at(double time) const;  // 0 to 1

private:
    struct Phase {
        double length = 0, distance = 0, acceleration = 0;
    };
    std::array<Phase, 3> phases_;
    double scale_ = 0;  // one over the longest time
};

}  // namespace zantalia
