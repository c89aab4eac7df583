#pragma once
#include <span>

#include "runtime/DrawList.h"
#include "runtime/painter/Box.h"

namespace runtime {

// How far the filters' pictures reach beyond what they filter, to each side.
Box filterReach(std::span<const Filter> filters);

// One after the other. The picture must have room for their reach.
void applyFilters(Pixels& pixels, std::span<const Filter> filters);

}  // namespace runtime
