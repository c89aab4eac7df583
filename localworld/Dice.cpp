#include "localworld/Dice.h"

#include "runtime/Clock.h"

namespace localworld {

double Dice::between(double least, double most) {
    if (std::exchange(world_, worlds_) != worlds_)
        source_.seed(runtime::Clock::isTestTime() ? 1 : std::random_device()());
    return std::uniform_real_distribution<double>(least, most)(source_);
}

}  // namespace localworld
