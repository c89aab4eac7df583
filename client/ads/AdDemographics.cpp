#include "client/ads/AdDemographics.h"

namespace zantalia {

void AdDemographics::refill(const Player*) {}

}  // namespace zantalia
