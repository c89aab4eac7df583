#pragma once

namespace zantalia {

// Where something is bought: goes to the server with every purchase.
enum class KshoppingMethod {
    Traditional = 1,
    PopupStore = 2,
    DirectItemBuy = 3,
    Gift = 4,
    MysteryMart = 7,
    Collections = 8,
    OmniStore = 9,
    Wishlist = 11,
    WishlistGift = 12,
    DodidMart = 13,
    BragBag = 15,
    BuyCritters = 17,
    MysteryBoxDialog = 19,
    PlatinumStore = 24
};

}  // namespace zantalia
