#pragma once

namespace zantalia {

// Where something is bought: goes to the server with every purchase.
enum class KshoppingMethod {
    PopupStore = 2,
    DirectItemBuy = 3,
    Collections = 8,
    OmniStore = 9,
    BuyCritters = 17,
    MysteryBoxDialog = 19,
};

}  // namespace zantalia
