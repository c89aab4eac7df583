#pragma once
#include <random>

namespace localworld {

// Chance, one for each purpose. On the test clock it is the same in every new world, whatever ran before.
class Dice {
public:
    double between(double least, double most);
    static void newWorld() { ++worlds_; }

private:
    static inline int worlds_ = 0;
    int world_ = -1;
    std::minstd_rand source_;
};

}  // namespace localworld
