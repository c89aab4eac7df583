#include <gtest/gtest.h>

#include "client/boot/Interface.h"
#include "client/model/Ksaletype.h"
#include "client/protocol/Message.h"
#include "client/shopping/store/StoreItems.h"

namespace zantalia {
namespace {

// No field says that it is for sale, and of what goes soon none says when.
TEST(StoreItems, WhatIsListedCanBeBought) {
    Interface::init({{"image", "http://content/"}});
    const ItemRecord hat{.itemID_ = 5, .minimumLevel_ = 2, .buyPriceCoins_ = 80, .storeRotation_ = 1};
    ItemRecord offered{.itemID_ = 6, .minimumLevel_ = 2, .wearLevel_ = 7, .saleDate_ = 9e12, .askingPrice_ = 30};
    offered.saleType_ = Ksaletype::Marketplace.dbvalue();
    const StoreSettings store(Kstore::Clothing);
    const auto catg = runtime::make<Catg>(CategoryDefs::xmlClothing(), nullptr, Kcatvis::Store, false);
    const auto reply = messageWith(MsgTag::kTagMessageStoreItems, Goods{{hat, offered}});
    const SretvalStoreItems listed(*runtime::make<SreqStoreItems>(*catg, 1, store), reply->getBody());
    const Item &inStore = *listed.rgitem[0], &onMarket = *listed.rgitem[1];
    EXPECT_TRUE(inStore.isForSale());
    EXPECT_TRUE(inStore.isLimited());
    EXPECT_EQ(onMarket.getBuyPriceCoins(), 30);
    EXPECT_EQ(onMarket.getMinimumLevel(), 7);  // of whoever wears it
}

}  // namespace
}  // namespace zantalia
