#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/inventory/list/LazyimgItem.h"
#include "client/inventory/list/ListboxItems.h"
#include "client/inventory/list/SpriteExpander.h"
#include "client/model/Player.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/tests/UiTest.h"
#include "runtime/Inspector.h"
#include "runtime/TextField.h"

namespace zantalia {
namespace {

using namespace runtime;

struct ItemListTest : UiTest {
    static Ref<Item> item(int id, int coins, int gems = 0) {
        auto made = make<Item>(id);
        made->setNameBase("Coat");
        made->setCategory("c");
        made->buyPriceCoins_ = coins;
        made->buyPriceGems_ = gems;
        made->setStatus(Item::kStatusCarried);
        return made;
    }
    Ref<ListboxItems> show(StyListboxItems sty) {
        auto list = make<ListboxItems>(std::move(sty), make<Player>(1), 400, 300);
        stage2d()->addChild(list);
        for (const char* type : {EventTryOnTakeOff::EVENT, EventAddToCart::EVENT, EventItemSell::EVENT,
                                 ListboxItems::EVENT_SELECTION_CHANGED}) {
            list->listen(type, list, [this](Event& event) { heard += event.type().text() + " "; });
        }
        return list;
    }
    std::string said() { return std::exchange(heard, {}); }
    // The cell of the entry that shows it.
    static SpriteItem* cellOf(DisplayObject& in, const Item& shown) {
        SpriteItem* found = nullptr;
        SpriteHelper::visitAllChildren(&in, [&](DisplayObject* one) {
            auto* cell = dynamic_cast<SpriteItem*>(one);
            if (cell && cell->itemSelected().get() == &shown) found = cell;
        });
        return found;
    }

    std::string heard;
};

TEST_F(ItemListTest, AnEntryShowsTheWornLookAndOpensWhenItIsChosen) {
    const Item::List coats = {item(1, 80), item(2, 90), item(3, 0, 4)};
    coats[1]->setStatus(Item::kStatusWorn);
    const Ref<Item> hat = item(4, 0, 1);
    hat->setNameBase("Hat");
    auto list =
        show({.fCombineItems = true, .fLineSelection = true, .fShowEquipRemove = true, .kpriceToShow = Kprice::Buy});
    list->showItems(Itg::rgitgBuild({coats[0], coats[1], coats[2], hat}));
    ASSERT_EQ(list->itemCount(), 2);
    EXPECT_EQ(list->getSelectedItems(), (Item::List{coats[1], hat}));
    const double closed = cellOf(*list, *hat)->y();

    list->selectItem(coats[2].get());
    EXPECT_EQ(list->getSelectedItem(), coats[1]) << "its twin stands for the whole entry";
    EXPECT_EQ(said(), "ListboxItems_selectionChanged ") << "what is worn needs no trying on";
    EXPECT_GT(cellOf(*list, *hat)->y(), closed + 60) << "the next one has made room";

    list->selectItem(hat.get());
    EXPECT_EQ(said(), "ListboxItems_selectionChanged try_on_take_off ");
    EXPECT_EQ(cellOf(*list, *hat)->y(), closed);
    EXPECT_THROW(list->addItem(hat), std::logic_error);
}

// Each minute a shop asks anew: two offers are over, and each is another object.
TEST_F(ItemListTest, WhatComesAnewStaysOpenUnderTheFinger) {
    auto list = show({.fIncludeAddToCart = true, .fLineSelection = true, .kpriceToShow = Kprice::Buy});
    const auto offer = [&](int first) {
        Item::List items;
        for (int id = first; id <= 20; ++id) items.push_back(item(id, 10 * id));
        list->showItems(Itg::rgitgBuild(items, false, false));
        return items;
    };
    const Item::List before = offer(1);
    list->selectItem(before[9].get());
    said();
    const double place = cellOf(*list, *before[9])->bounds(nullptr).y;
    const Item::List after = offer(3);
    EXPECT_EQ(list->getSelectedItem(), after[7]);
    EXPECT_EQ(cellOf(*list, *after[7])->bounds(nullptr).y, place);
    EXPECT_EQ(said(), "") << "nobody tries it on once more";
    offer(11);
    EXPECT_EQ(list->getSelectedItem(), nullptr);

    // Two sell the same, and somebody else takes the cheaper one.
    Item::List coats = {item(1, 100), item(1, 120)};
    for (const Ref<Item>& coat : coats)
        coat->marketpost.emplace(std::nullopt, Ksaletype::Marketplace, coat->buyPriceCoins_);
    coats[0]->setRank(7);
    auto market =
        show({.fCombineItems = true, .fIncludeAddToCart = true, .fMarketplace = true, .kpriceToShow = Kprice::Buy});
    market->showItems(Itg::rgitgBuild(coats, true));
    market->selectItem(coats[0].get());
    market->showItems(Itg::rgitgBuild({coats[1]}, true));
    EXPECT_EQ(market->getSelectedItem(), coats[1]);
}

TEST_F(ItemListTest, AnOpenShelfFollowsTheLanguage) {
    show({.kpriceToShow = Kprice::Buy})->showItems(Itg::rgitgBuild({item(1, 80)}));
    ResourceBundle& texts = *GlobalStringResources::bundleGlobal();
    texts.update("Coat", "Mantel");
    texts.dispatchEvent(Event("complete"));
    step(100);
    EXPECT_NE(Inspector::tree(*stage).find("Mantel"), std::string::npos);
}

TEST_F(ItemListTest, WhatSomebodyWouldLikeForItStandsThereWhole) {
    const std::string wish = "A hat with a feather, or a lamp that is not too bright, or a rug for the garden";
    const Ref<Item> coat = item(1, 80);
    coat->marketpost.emplace(std::nullopt, Ksaletype::Trade, 0, wish);
    const auto offers = make<SpriteExpanderMarket>(300, Item::List{coat}, std::nullopt);
    const TextField* text = nullptr;
    SpriteHelper::visitAllChildren(offers.get(), [&](DisplayObject* one) {
        auto* field = dynamic_cast<TextField*>(one);
        if (field && field->text() == wish) text = field;
    });
    ASSERT_TRUE(text);
    EXPECT_LT(text->bounds(offers.get()).bottom(), offers->dyHeight());
}

// Whoever adds a thing to his offer makes no second one.
TEST_F(ItemListTest, TheKeyBesideAnOfferSaysWhatItsListIsFor) {
    const Ref<Item> coat = item(1, 80);
    coat->marketpost.emplace(std::nullopt, Ksaletype::Trade, 0, "A hat");
    stage2d()->addChild(make<SpriteExpanderMarket>(300, Item::List{coat}, FS("Add")));
    EXPECT_NE(Inspector::tree(*stage).find("Add"), std::string::npos);
}

TEST_F(ItemListTest, WhatIsDeletedFadesAway) {
    const Ref<Item> coat = item(1, 80), hat = item(2, 30);
    auto list = show({.fIncludeDeleteItem = true, .kpriceToShow = Kprice::Buy});
    list->addRange({coat, hat});
    cellOf(*list, *coat)->dispatchEvent(Event(SpriteItem::DELETE_CLICK));
    EXPECT_EQ(list->getSelectedItems(), Item::List{hat}) << "whoever closes it at once has that order saved";
    step(300);
    EXPECT_EQ(list->itemCount(), 2);
    step(200);
    EXPECT_EQ(list->getItems(), Item::List{hat});
    EXPECT_EQ(said(), "ListboxItems_selectionChanged ");
}

TEST_F(ItemListTest, SellingIsNotChoosing) {
    const Ref<Item> coat = item(1, 80), gift = item(2, 30);
    coat->isSellable_ = true;
    auto list = show({.fLineSelection = true, .fShowSellButton = true, .kpriceToShow = Kprice::Sellback});
    list->addRange({coat, gift});
    const auto sell = [&](const Item& item) {
        SpriteButtonText* button = nullptr;
        SpriteHelper::visitAllChildren(cellOf(*list, item), [&](DisplayObject* one) {
            if (auto* found = dynamic_cast<SpriteButtonText*>(one)) button = found;
        });
        return button;
    };
    EXPECT_FALSE(sell(*gift)) << "nobody pays anything for it";
    click(*sell(*coat));
    EXPECT_EQ(said(), "item_sell ");
    EXPECT_FALSE(list->getSelectedItem());
}

// Prices that aren't there leave their columns empty.
TEST_F(ItemListTest, PriceColumnsStandBelowEachOther) {
    const auto nameArea = [&](const Item::List& looks, bool fSingle) {
        ItemCellContent content{
            .sty = {.fCombineItems = true, .kpriceToShow = Kprice::Buy, .fSingleColumnPricing = fSingle},
            .looks = {looks}};
        auto line = make<SpriteItemLine>(content, looks.front());
        return line->childAt(line->numChildren() - 2)->width();
    };
    const double two = nameArea({item(1, 80)}, false), one = nameArea({item(1, 80)}, true);
    EXPECT_EQ(one - two, SpriteItem::dxSingleColumnWidth + 2);
    EXPECT_EQ(nameArea({item(1, 0, 5)}, false), two);
    EXPECT_EQ(two - nameArea({item(1, 1234567)}, false), 16) << "the second column stays where it is";
}

TEST_F(ItemListTest, OnePriceColumnIsEnoughUnlessTheListHasBothCurrencies) {
    auto list = show({.fCombineItems = true, .kpriceToShow = Kprice::Buy, .fSingleColumnPricing = true});
    const Ref<Item> coat = item(1, 80), hat = item(2, 0, 5);
    hat->setNameBase("Hat");
    const auto priceAt = [&] {
        double left = 0;
        SpriteHelper::visitAllChildren(cellOf(*list, *coat), [&](DisplayObject* one) {
            if (dynamic_cast<SpritePrice*>(one)) left = left ? left : one->x();
        });
        return left;
    };
    list->showItems(Itg::rgitgBuild({coat}));
    const double alone = priceAt();
    list->showItems(Itg::rgitgBuild({coat, hat}));
    EXPECT_EQ(alone - priceAt(), SpriteItem::dxSingleColumnWidth + 2) << "coins don't stand above gems";
}

}  // namespace
}  // namespace zantalia
