#pragma once
#include "client/roomgames/jobs/JobRoom.h"
#include "client/roomgames/jobs/bakery/CakeShape.h"

namespace zantalia {

// The card on the counter, opened: each cake in the colour in which it comes today.
class CakeMenu : public runtime::Sprite {
public:
    static constexpr double kRow = 30;
    CakeMenu(JobRoom& room, const std::vector<CakeShape>& shapes, const runtime::Callback<void(int shape)>& onChosen);
};

}  // namespace zantalia
