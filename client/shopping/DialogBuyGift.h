#pragma once
#include "client/shopping/DialogBuyItemsBase.h"
#include "client/shopping/Kgift.h"

namespace zantalia {

using GiftSent = runtime::Callback<void(const Ref<Item>& gift)>;

// Presents for somebody, his home or his garden, and ways to more of them.
Ref<runtime::DisplayObject> showGifts(const Kgift& kgift, Player& playerTo, const GiftSent& sent = nullptr);

}  // namespace zantalia
