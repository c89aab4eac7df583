#include "localworld/Shop.h"

#include <filesystem>

#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Homes.h"
#include "localworld/Market.h"
#include "localworld/games/Wagers.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

constexpr int kHoodie = 3004, kSkirt = 3202, kFurHat = 3561;  // 280 coins; for women; sold in January

struct ShopsTest : TownTest {
    ShopsTest() { welcome({&*mia, &*tom}); }

    Account& account(const std::optional<Visitor>& who) { return *world->accounts().find(who->id); }
    const Item& item(int id) { return *world->catalogue().item(id); }
    int give(const std::optional<Visitor>& who, int id) { return world->accounts().give(who->id, item(id)).rank; }
    bool owns(const std::optional<Visitor>& who, int rank) {
        return std::ranges::count(world->accounts().owned(who->id), rank, &Owned::rank) == 1;
    }
    // Whoever is silent for so long has to come back.
    void pass(std::int64_t milliseconds) {
        runtime::Loop::get().step(double(milliseconds));
        mia->enter();
        tom->enter();
    }
    // The answer, whatever else came after it.
    Ref<Message> ask(std::optional<Visitor>& who, const Message& question) {
        who->say(who->info, question);
        return who->last(question.getTag());
    }
    int status(std::optional<Visitor>& who, const Message& question) {
        return ask(who, question)->getInteger(Tag::kTagStatus);
    }
    std::vector<int> shown(const Message& question) {
        std::vector<int> ids;
        for (const MessageBody* child : ask(mia, question)->children())
            ids.push_back(child->getInteger(Tag::kDBItemID));
        return ids;
    }
    int offerForSale(std::optional<Visitor>& who, int id, int rank, int price) {
        auto offer = Message::makeMessage(MsgTag::kTagMessageSellMarketItem);
        offer->addInteger(Tag::kTagItem, id);
        offer->addInteger(Tag::kTagRank, rank);
        offer->addInteger(Tag::kTagPrice, price);
        offer->addInteger(Tag::kDBSaleType, price ? 1 : 2);
        return status(who, *offer);
    }
    Ref<Message> purchase(std::optional<Visitor>& from, int id, int rank, int price) {
        auto buy = Message::makeMessage(MsgTag::kTagMessageBuyMarketItem);
        buy->addInteger(Tag::kTagUser, from->id);
        buy->addInteger(Tag::kTagItem, id);
        buy->addInteger(Tag::kTagRank, rank);
        buy->addInteger(Tag::kTagPrice, price);
        return buy;
    }

    std::optional<Visitor> mia{std::in_place, world, "one"}, tom{std::in_place, world, "another"};
};

TEST_F(ShopsTest, OneWishesForWhatOneHasSoldButNoLongerShowsItOff) {
    constexpr int kWishlist = 2, kBragBag = 3;
    const int rank = give(mia, kHoodie);
    const auto about = [](MsgTag what, int cart) {
        auto message = Message::makeMessage(what);
        message->addInteger(Tag::kTagType, cart);
        return message;
    };
    const auto list = [&](int cart) {
        auto question = about(MsgTag::kTagMessageGetShoppingCart, cart);
        question->addInteger(Tag::kTagUser, mia->id);
        return shown(*question);
    };
    for (int cart : {kWishlist, kBragBag}) {
        auto kept = about(MsgTag::kTagMessageAddShoppingCart, cart);
        kept->createChild(Tag::kTagItem).addInteger(Tag::kTagID, kHoodie);
        EXPECT_EQ(status(mia, *kept), 0);
        EXPECT_EQ(list(cart), std::vector<int>{kHoodie});
    }
    world->accounts().take(mia->id, rank);
    EXPECT_EQ(list(kBragBag), std::vector<int>());
    EXPECT_EQ(list(kWishlist), std::vector<int>{kHoodie});
}

TEST_F(ShopsTest, LemonadeForEverybodyIsForEverybodyThere) {
    const Item& lemonade = *world->catalogue().itemAt("i/qv/totems/lemonade");
    auto present = Message::makeMessage(MsgTag::kTagMessageBuyItems);
    present->addInteger(Tag::kTagGift, tom->id);
    present->createChild(Tag::kDBItems)
        .addInteger(Tag::kDBItemID, world->catalogue().itemAt("i/qv/partygifts/lemonade")->id);
    EXPECT_EQ(status(mia, *present), 0);
    for (const auto* who : {&mia, &tom}) {
        EXPECT_EQ(std::ranges::count(world->accounts().owned((*who)->id), &lemonade, &Owned::item), 1);
    }
}

TEST_F(ShopsTest, AStoreShowsItsShelfAndSellsWhatItShows) {
    auto question = Message::makeMessage(MsgTag::kTagMessageStoreItems);
    question->addInteger(Tag::kDBBodyType, 2);
    question->createChild(Tag::kDBSubType).addString(Tag::kTagValue, "skir");
    question->createChild(Tag::kDBShopGroup).addInteger(Tag::kTagValue, 1);
    const std::vector<int> skirts = shown(*question);
    EXPECT_GE(skirts.size(), 4u);
    for (int id : skirts) EXPECT_EQ(item(id).subtype, "skir");

    const auto buy = [&](int id) {
        auto wish = Message::makeMessage(MsgTag::kTagMessageBuyItems);
        wish->createChild(Tag::kDBItems).addInteger(Tag::kDBItemID, id);
        return status(mia, *wish);
    };
    changePurse(*world, account(mia), 4500, 0, "test");
    EXPECT_EQ(buy(3090), Kserror::InsufficientPrivilege.code()) << "from level 6";
    EXPECT_EQ(buy(3852), Kserror::Missing.code()) << "what has grown is not sold";

    // On the first day some things cost less, and the program hears of it.
    for (const auto& [id, one] : world->catalogue().items()) {
        if (world->shop().discount(one) == 0 || one.gems || one.level > 1 || one.coins < 8 || !one.fClothes()) continue;
        if (one.wear && !(one.wear & 1)) continue;
        const std::int64_t before = account(mia).coins;
        EXPECT_EQ(buy(id), 0);
        EXPECT_EQ(before - account(mia).coins, one.coins - int(one.coins * 0.25));
        break;
    }
    pass(kDays);
    EXPECT_EQ(world->shop().discount(item(kHoodie)) + world->shop().discount(item(kHoodie + 1)), 0);
    EXPECT_EQ(world->shop().minutesToSale(), 6 * 24 * 60);
}

TEST_F(ShopsTest, MonthlyThingsAreSoldInTheirMonth) {
    const std::int64_t today = runtime::Clock::date();  // in December
    EXPECT_FALSE(Shop::isSold(item(kFurHat)));
    for (const auto& [days, fSold] : {std::pair(20, true), {38, true}, {45, false}, {300, false}, {390, true}}) {
        runtime::Clock::useTestTime(today + days * kDays);
        EXPECT_EQ(Shop::isSold(item(kFurHat)), fSold) << days;
    }
}

TEST_F(ShopsTest, AThingOnTheMarketIsSoldOnce) {
    const int rank = give(tom, kHoodie);
    pass(kDays);
    EXPECT_EQ(offerForSale(tom, kHoodie, rank, 200), 0);
    EXPECT_EQ(world->market().listings().front().rank, rank) << "new there, however long he had it";
    EXPECT_FALSE(owns(tom, rank)) << "nobody can wear it or sell it again";
    EXPECT_EQ(status(tom, *purchase(tom, kHoodie, rank, 200)), Kserror::BuyingItemYouListed.code());
    EXPECT_NE(status(mia, *purchase(tom, kHoodie, rank, 2)), 0) << "the price is the seller's";

    const std::int64_t his = account(tom).coins, hers = account(mia).coins;
    EXPECT_EQ(status(mia, *purchase(tom, kHoodie, rank, 200)), 0);
    EXPECT_TRUE(owns(mia, rank));
    EXPECT_EQ(account(tom).coins, his + 200);
    EXPECT_EQ(account(mia).coins, hers - 200);
    EXPECT_EQ(tom->last(MsgTag::kTagMessageSoldMarketItem)->getInteger(Tag::kTagPrice), 200);
    EXPECT_EQ(status(mia, *purchase(tom, kHoodie, rank, 200)), Kserror::ItemAlreadySold.code());
    EXPECT_EQ(world->market().averagePrice(item(kHoodie)), 200);
}

TEST_F(ShopsTest, InhabitantsBuyWhatIsCheapAndBringTheirOwn) {
    const int cheap = give(tom, kHoodie), dear = give(tom, kHoodie);
    const std::int64_t before = account(tom).coins;
    offerForSale(tom, kHoodie, cheap, 168);
    offerForSale(tom, kHoodie, dear, 169);
    pass(61 * kMinutes);
    EXPECT_EQ(account(tom).coins, before + 168);
    EXPECT_EQ(world->market().listings(tom->id).size(), 1u);
    pass(5 * kDays);
    EXPECT_TRUE(owns(tom, dear)) << "nobody wanted it";

    auto question = Message::makeMessage(MsgTag::kTagMessageGetMarketItems);
    question->addBoolean(Tag::kTagNew, true);
    EXPECT_GT(shown(*question).size(), 20u);
}

TEST_F(ShopsTest, ATradeHappensWholeOrNotAtAll) {
    const int hoodie = give(tom, kHoodie), skirt = give(mia, kSkirt);
    auto offer = Message::makeMessage(MsgTag::kTagMessageOfferTrade);
    offer->addInteger(Tag::kDBOtherID, tom->id);
    offer->addInteger(Tag::kDBCoins, 100);
    const auto add = [&](Tag side, int id, int rank) {
        MessageBody& thing = offer->createChild(side);
        thing.addInteger(Tag::kDBItemID, id);
        thing.addInteger(Tag::kDBRank, rank);
    };
    add(Tag::kDBSell, kHoodie, hoodie);
    add(Tag::kDBBuy, kSkirt, skirt);
    EXPECT_EQ(status(mia, *offer), 0);

    const auto accept = [&] {
        const Ref<Message> offers = ask(tom, *Message::makeMessage(MsgTag::kTagMessageGetTradeOffers));
        auto answer = Message::makeMessage(MsgTag::kTagMessageTradeItems);
        if (const MessageBody* first = offers->getBody().getChildByTag(Tag::kDBOffer)) {
            answer->addLong(Tag::kTagID, first->getLong(Tag::kDBOfferID));
        }
        answer->addBoolean(Tag::kTagAction, true);
        return status(tom, *answer);
    };
    changePurse(*world, account(mia), -450, 0, "test");
    EXPECT_EQ(accept(), Kserror::InsufficientMoney.code());
    EXPECT_TRUE(owns(mia, skirt) && owns(tom, hoodie));
    changePurse(*world, account(mia), 450, 0, "test");
    const std::int64_t his = account(tom).coins;
    EXPECT_EQ(accept(), 0);
    EXPECT_TRUE(owns(mia, hoodie) && owns(tom, skirt));
    EXPECT_EQ(account(tom).coins, his + 100);
    EXPECT_EQ(accept(), Kserror::TradeItemNotFound.code());
}

TEST_F(ShopsTest, InhabitantsTradeToo) {
    const int hoodie = give(tom, kHoodie);
    offerForSale(tom, kHoodie, hoodie, 0);
    pass(61 * kMinutes);
    const Ref<Message> offers = ask(tom, *Message::makeMessage(MsgTag::kTagMessageGetTradeOffers));
    const MessageBody* offer = offers->getBody().getChildByTag(Tag::kDBOffer);
    ASSERT_TRUE(offer);
    const std::size_t things = world->accounts().owned(tom->id).size();
    EXPECT_EQ(status(tom, *messageWith(MsgTag::kTagMessageTradeItems,
                                       TradeItems{.id = offer->getLong(Tag::kDBOfferID), .fAction = true})),
              0);
    EXPECT_EQ(world->accounts().owned(tom->id).size(), things + 1) << "theirs for his, which lay on the market";
}

TEST_F(ShopsTest, AnAuctionGoesToWhoBidsMostAndCanPay) {
    const auto first = [&] {
        const Ref<Message> all = ask(mia, *Message::makeMessage(MsgTag::kTagMessageGetAuctions));
        return all->getBody().getChild(0)->getChild(0)->share();
    };
    const Ref<MessageBody> auction = first();
    const bool fGems = auction->getInteger(Tag::kDBCurrency) == 2;
    const auto bid = [&](std::optional<Visitor>& who, int most) {
        auto message = Message::makeMessage(MsgTag::kTagMessageAuctionBid);
        message->addInteger(Tag::kDBCurrentBid, most);
        message->addLong(Tag::kDBAuctionID, auction->getLong(Tag::kDBAuctionID));
        return status(who, *message);
    };
    EXPECT_EQ(bid(mia, 1000), Kserror::VIPOnly.code());
    for (auto* who : {&mia, &tom}) {
        world->accounts().change(account(*who), [&](Account& changed) {
            changed.facts.set("clubUntil", runtime::Clock::date() + kWeeks);
            changed.level = 30;
        });
        changePurse(*world, account(*who), 10000 - account(*who).coins, 10000 - account(*who).gems, "test");
    }
    EXPECT_EQ(bid(mia, 0), Kserror::InvalidPrice.code());
    EXPECT_EQ(bid(mia, 4000), 0);
    EXPECT_EQ(first()->getInteger(Tag::kDBCurrentBid), auction->getInteger(Tag::kDBMinimum)) << "nobody else wants it";
    EXPECT_EQ(bid(tom, 2000), Kserror::ListingPriceTooLow.code()) << "she would pay more";
    EXPECT_EQ(first()->getInteger(Tag::kDBCurrentBid), 2100);
    EXPECT_EQ(first()->getInteger(Tag::kDBUserId), mia->id);
    EXPECT_TRUE(tom->last(MsgTag::kTagMessageGetAuctions)) << "everybody sees the bids";

    changePurse(*world, account(mia), -9000, -9000, "test");
    pass(10 * kMinutes + 6000);
    constexpr int kPaidForRiches = 150;  // two achievements
    EXPECT_EQ(account(mia).coins + account(mia).gems, 2000 + kPaidForRiches) << "she has spent it";
    const std::int64_t left = fGems ? int(account(tom).gems) : std::int64_t(account(tom).coins);
    EXPECT_LT(left, 10000);
    EXPECT_EQ(world->accounts().owned(tom->id).back().item->id, auction->getInteger(Tag::kDBItemID));
}

TEST_F(ShopsTest, TheClubsOffersRunOut) {
    const Ref<Message> offers = ask(mia, *Message::makeMessage(MsgTag::kTagMessagePlatinumStoreList));
    const MessageBody& offer = *offers->getBody().getChild(0)->getChild(0);
    auto buy = Message::makeMessage(MsgTag::kTagMessagePlatinumStoreBuy);
    buy->addLong(Tag::kDBRowID, offer.getLong(Tag::kDBRowID));
    EXPECT_EQ(status(mia, *buy), Kserror::VIPOnly.code());
    world->accounts().change(account(mia), [&](Account& changed) {
        changed.facts.set("clubUntil", runtime::Clock::date() + kWeeks);
        changed.level = 30;
    });
    changePurse(*world, account(mia), 0, 1000, "test");
    for (int i = 0; i < offer.getInteger(Tag::kDBCount); ++i) EXPECT_EQ(status(mia, *buy), 0);
    EXPECT_EQ(status(mia, *buy), Kserror::ItemAlreadySold.code());
}

TEST_F(ShopsTest, InhabitantsTakeTheMarketsPriceAndNoLess) {
    constexpr int kMarlo = 97001;
    const Item& hoodie = *world->catalogue().item(kHoodie);
    for (const int less : {1, 0}) {
        world->market().stock(kMarlo, hoodie, 0, "Anything", runtime::Clock::date() + kWeeks);
        const int rank = world->market().listings(kMarlo).front().rank;
        auto offer = Message::makeMessage(MsgTag::kTagMessageOfferTrade);
        offer->addInteger(Tag::kDBOtherID, kMarlo);
        offer->addInteger(Tag::kDBCoins, world->market().averagePrice(hoodie) - less);
        MessageBody& wanted = offer->createChild(Tag::kDBSell);
        wanted.addInteger(Tag::kDBItemID, kHoodie);
        wanted.addInteger(Tag::kDBRank, rank);
        EXPECT_EQ(status(mia, *offer), 0);
        pass(2 * kMinutes);
        EXPECT_EQ(owns(mia, rank), less == 0);
    }
}

TEST_F(ShopsTest, PresentsReachPlayersInhabitantsAndCrews) {
    const auto send = [&](int to, int gift = 13579) {
        auto wish = Message::makeMessage(MsgTag::kTagMessageBuyItems);
        wish->addInteger(Tag::kTagGift, to);
        wish->createChild(Tag::kDBItems).addInteger(Tag::kDBItemID, gift);
        wish->createChild(Tag::kDBItems).addInteger(Tag::kDBItemID, 2026496);  // its paper
        return status(mia, *wish);
    };
    EXPECT_EQ(send(tom->id), 0);
    EXPECT_EQ(world->accounts().owned(tom->id).back().item->id, 13579);
    EXPECT_EQ(send(97001), 0);
    EXPECT_EQ(mia->last(MsgTag::kTagMessageWhisperChat)->getInteger(Tag::kTagUser), 97001);
    constexpr int kTulips = 15763;
    EXPECT_EQ(send(97001, kTulips), 0);
    const Piece inHisHome = world->homes().piecesOf(97001).back();
    EXPECT_EQ(inHisHome.item->id, kTulips);
    EXPECT_EQ(inHisHome.giver, mia->id);
    constexpr int kLamplighters = 4999999;
    changePurse(*world, account(mia), 0, 100, "test");
    EXPECT_EQ(send(kLamplighters), 0);
    EXPECT_EQ(send(kLamplighters, kTulips), 0);
    const std::vector<Piece> clubhouse = world->homes().piecesOf(kLamplighters);
    EXPECT_TRUE(std::ranges::any_of(clubhouse, [&](const Piece& piece) { return piece.giver == mia->id; }));
}

TEST(WagersTest, StakesComeBackWhenTheWorldEnds) {
    runtime::Clock::useTestTime();
    char folder[] = "/tmp/wagers-test-XXXXXX";
    ASSERT_TRUE(mkdtemp(folder));
    const std::string memory = std::string(folder) + "/world.db";
    const std::string content = runtime::Files::shippedFolder() + "/../content";
    int player = 0;
    {
        auto world = runtime::make<World>(content, memory);
        Account& account = world->accounts().newcomer(false, "device");
        player = account.id;
        EXPECT_FALSE(world->wagers().take(player, "races", 501));
        EXPECT_TRUE(world->wagers().take(player, "races", 20));
        EXPECT_TRUE(world->wagers().take(player, "cards", 300));
        EXPECT_TRUE(world->wagers().take(player, "cards", 100));
        world->wagers().pay(player, "races", 50);
        EXPECT_EQ(account.coins, 130);
        world->wagers().note("cards", {{player, 250}});  // he has lost a hand
        EXPECT_EQ(world->wagers().lying(player, "cards"), 250);
    }
    for (int start = 0; start < 2; ++start) {
        auto world = runtime::make<World>(content, memory);
        EXPECT_EQ(world->accounts().find(player)->coins, 380);
    }
    std::filesystem::remove_all(folder);
    runtime::Loop::get().reset();
    runtime::Clock::useRealTime();
}

TEST_F(ShopsTest, AShovelIsShownToAllAndFindsSomethingFiveTimesADay) {
    constexpr int kShovel = 3841;
    const auto dig = [&] {
        auto asked = Message::makeMessage(MsgTag::kTagMessageDig);
        asked->addInteger(Tag::kDBItemID, kShovel);
        mia->heard.clear();
        mia->say(mia->town, *asked);
        const Ref<Message> answer = mia->last(MsgTag::kTagMessageDig);
        const MessageBody* prize = answer ? answer->getChildByTag(Tag::kTagPrize) : nullptr;
        return prize ? prize->getString(Tag::kDBItemURL) : "nothing";
    };
    EXPECT_EQ(dig(), "nothing");  // with bare hands

    auto wish = Message::makeMessage(MsgTag::kTagMessageBuyItems);
    wish->createChild(Tag::kDBItems).addInteger(Tag::kDBItemID, kShovel);
    mia->say(mia->info, *wish);
    const Ref<Message> seen = tom->last(MsgTag::kTagMessageEvent);
    ASSERT_TRUE(seen);
    EXPECT_EQ(seen->getInteger(Tag::kTagUser), mia->id);

    world->accounts().give(mia->id, item(kShovel), 1, "w");
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(dig().starts_with("i/"));
    EXPECT_EQ(dig(), "");  // sand
    runtime::Clock::advance(double(kDays));
    EXPECT_TRUE(dig().starts_with("i/"));
}

}  // namespace
}  // namespace localworld
