#pragma once
#include "client/assets/ArtLibrary.h"

namespace zantalia {

struct PaymentIcons {
    // The sign of a way to pay; a plain card for one that has none.
    static Ref<runtime::DisplayObject> createIcon(int kpayid) {
        const std::string art = "payment_" + std::to_string(kpayid);
        return ArtLibrary::create(ArtLibrary::has(art) ? art : "payment_other");
    }
};

}  // namespace zantalia
