#pragma once
#include "client/model/Kcart.h"
#include "client/ui/SpriteModal.h"

namespace zantalia {

class Player;

// The dialogs with a player's wishlist and brag bag, each entered once, beside the dialog:
//
//     static const CartDialogs::Entry kWishlist(Kcart::Wishlist, [](Player& whose) -> Ref<SpriteModal> {
//         return make<DialogWishlist>(whose);
//     });
class CartDialogs {
public:
    using Maker = Ref<SpriteModal> (*)(Player& whose);
    struct Entry {
        Entry(const Kcart& kcart, Maker maker) { add(kcart, maker); }
    };

    static void add(const Kcart& kcart, Maker maker);
    // Shows the signed-in player's; calls back when it has closed.
    static void open(const Kcart& kcart, const runtime::Callback<void()>& onClosed = nullptr);
};

}  // namespace zantalia
