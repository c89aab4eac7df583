#pragma once
#include "client/core/helpers/Kenum.h"

namespace zantalia {

// The side of a bubble on which its tail sits.
class Kbubbletail : public Kenum {
public:
    using Kenum::Kenum;
    static const Kbubbletail Bottom, Left, Right, Top, None;
    static const Kbubbletail& fromValue(int value);
    int value() const { return int(number()); }
};

}  // namespace zantalia
