#include "client/core/helpers/ListFile.h"
#include "client/gallery/GalleryContent.h"
#include "client/gallery/WidgetPages.h"
#include "client/inventory/list/ListboxItems.h"
#include "client/model/Mys.h"
#include "client/model/Player.h"
#include "runtime/Json.h"

namespace zantalia {

using namespace runtime;

namespace {

// The clothes of the project's own shops, as records.
Item::List readClothes() {
    Item::List items;
    for (const Json& entry : readListFile(galleryContentFile("/goods/clothes.json"))) {
        if (entry["category"].text() != "c") continue;
        auto item = make<Item>(int(entry["id"].integer()));
        item->setURL("http://gallery/" + entry["url"].text());
        item->setNameBase(entry["name"].text());
        item->setCategory("c");
        item->setLocation(entry["location"].text());
        item->buyPriceCoins_ = int(entry["coins"].integer());
        item->buyPriceGems_ = int(entry["gems"].integer());
        item->minimumLevel_ = int(entry["level"].integer());
        item->sellPriceCoins_ = item->buyPriceCoins_ / 4;
        item->isSellable_ = item->sellPriceCoins_ > 0;
        items.push_back(item);
    }
    return items;
}

// Copies of them, owned: 500 in all.
Item::List makeWardrobe(const Item::List& clothes) {
    Item::List owned;
    for (int rank = 1; rank <= 500; ++rank) {
        auto item = clothes[std::size_t(rank) % clothes.size()]->clone();
        item->rank_ = rank;
        item->setStatus(rank % 7 == 1 ? Item::kStatusWorn : Item::kStatusCarried);
        owned.push_back(item);
    }
    owned[1]->durationInSeconds_ = 3 * 86400;
    owned[2]->rarity_ = 20;
    owned[2]->powerID_ = Item::kPowerIdXPPercentBoost;
    owned[2]->powerLevel_ = 10;
    owned[2]->setDescription("It knows the way home, and takes it slowly.");
    owned[4]->marketpost = Marketpost(std::nullopt, Ksaletype::Marketplace, 480);
    return owned;
}

Itg::List makeShelf(const Item::List& clothes) {
    Item::List things = {clothes.begin() + 6, clothes.begin() + 20};
    things[1]->startSaleDate_ = Date(0);
    things[1]->endSaleDate_ = Date(1'900'000'000'000);
    things[2]->shopFields().mys = make<Mys>(Kmys::ForSale, things[2]->getItemID(), 9);
    things[3]->shopFields().mys = make<Mys>(Kmys::ComingSoon, things[3]->getItemID(), 150);
    things[5]->buyPriceCoins_ = 1234567;
    Itg::List groups;
    for (std::size_t i = 0; i < things.size(); i += i == 0 ? 3 : 1) {
        auto group = make<Itg>();
        group->addItem(things[i]);
        if (i == 0) {
            group->addItem(things[1]);
            group->addItem(things[2]);
            auto twin = things[0]->clone();
            twin->buyPriceGems_ = 4;
            group->addItem(twin);
        }
        groups.push_back(group);
    }
    return groups;
}

}  // namespace

Ref<DisplayObject> buildItemsPage() {
    auto page = make<Sprite>();
    const Item::List clothes = readClothes(), wardrobe = makeWardrobe(clothes);
    auto player = make<Player>(1, "Marlo");
    player->level = 2;

    auto owned = page->addChild(make<ListboxItems>(
        StyListboxItems{
            .fLineSelection = true,
            .fIncludeTryOnTakeOff = true,
            .fShowSellButton = true,
            .fShowExecute = true,
            .fAddBragButton = true,
            .fShowEquipRemove = true,
            .kpriceToShow = Kprice::Sellback},
        player, 430, 470));
    owned->setPosition(20, 20);
    owned->addRange(wardrobe);
    owned->selectItem(wardrobe[2].get());
    // Here nobody dresses: the list shows what would be worn.
    owned->listen(EventTryOnTakeOff::EVENT, owned, [list = owned.get()](EventTryOnTakeOff& event) {
        event.item->setStatus(event.fTryOn ? Item::kStatusWorn : Item::kStatusCarried);
        list->updateWearingIndicators();
    });

    auto shop = page->addChild(make<ListboxItems>(
        StyListboxItems{
            .fCombineItems = true,
            .fIncludeAddToCart = true,
            .fLineSelection = true,
            .fEntriesAreUnique = true,
            .fShowOwnedIndicator = true,
            .fMysteryMart = true,
            .fAddToWishlistButton = true,
            .kpriceToShow = Kprice::Buy},
        player, 430, 470, [](int itemid) { return itemid % 3 == 0; }));
    shop->setPosition(480, 20);
    const Itg::List shelf = makeShelf(clothes);
    shop->showItems(shelf);
    shop->selectItem(shelf.front()->itemHead().get());
    return page;
}

}  // namespace zantalia
