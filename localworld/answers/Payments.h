#pragma once
#include <cstdint>

namespace localworld {

// When packs of gems stop holding more; 0 while they don't.
std::int64_t gemCampaignEnds();

}  // namespace localworld
