#include "client/boot/Interface.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/CrewRanks.h"
#include "client/model/Friend.h"
#include "client/model/Item.h"
#include "client/model/ItemEvents.h"
#include "client/model/Kcurrency.h"
#include "client/model/Mys.h"
#include "client/model/NativeProperties.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/protocol/MessageBody.h"
#include "runtime/Clock.h"
#include "runtime/Xml.h"

namespace zantalia {
namespace {

using runtime::make;

struct RecordsTest : testing::Test {
    RecordsTest() { runtime::Clock::useTestTime(); }
    ~RecordsTest() override { runtime::Clock::useRealTime(); }
    static Ref<MessageBody> body() { return MessageBody::makeBody(Tag::kDBUsers); }
};

TEST_F(RecordsTest, PlayerWithAndWithoutTheOwnAccount) {
    auto own = body();
    own->addBoolean(Tag::kDBYoung, false);
    own->addInteger(Tag::kDBGemsBuyPrice, 30);
    own->addInteger(Tag::kDBModerator, 20);
    own->addInteger(Tag::kTagSecretQuestion, 2);
    own->addLong(Tag::kDBFlags, Long(5, 1));
    own->addString(Tag::kDBTitleName, "Player.title.0");
    for (int value : {1, 2}) {
        MessageBody& boost = own->createChild(Tag::kDBUserBoosts);
        boost.addInteger(Tag::kDBPropertyID, 7);
        boost.addInteger(Tag::kDBValue, value);
    }
    auto player = make<Player>(5);
    EXPECT_EQ(player->whoCanSendMeWhisperChat(), 5);
    EXPECT_FALSE(player->canUseCamera());
    player->readFromMessage(*own);
    EXPECT_FALSE(player->isYoung());
    EXPECT_EQ(player->getGems(), 30u);
    EXPECT_TRUE(player->canTryForJackpot());
    EXPECT_TRUE(player->canUseCamera());
    EXPECT_TRUE(player->isStealthMode());
    EXPECT_FALSE(player->hasTitle());
    EXPECT_EQ(player->getBoost(7), 2);
    EXPECT_EQ(player->whoCanSendMeWhisperChat(), 0);
    EXPECT_TRUE(player->fAutoEquipFood());

    player->setFShowAdvancedCharmUI(true);
    const Ref<Player> before = player->clone();
    auto others = body();
    others->addLong(Tag::kDBMoney, Long::from64(9000000000));
    others->addBoolean(Tag::kDBGamble, true);
    auto fresh = make<Player>(5);
    fresh->readFromMessage(*others);
    player->copyFrom(*fresh);
    EXPECT_EQ(player->money, Long::from64(9000000000));
    EXPECT_EQ(player->getGems(), 0u);
    EXPECT_FALSE(player->canTryForJackpot());
    EXPECT_EQ(player->whoCanChangePermissions(), -1);
    EXPECT_TRUE(player->fDemandSecretQuestion());  // kept
    EXPECT_FALSE(player->canGamble());             // kept
    EXPECT_FALSE(player->fShowAdvancedCharmUI());
    EXPECT_TRUE(before->fShowAdvancedCharmUI());
}

TEST_F(RecordsTest, ExperienceGainedCountsForLife) {
    auto player = make<Player>(5);
    player->setExpToNextLevel(100);
    player->setExpToNextLevel(40);
    EXPECT_EQ(player->getLifetimeExp(), 60u);
}

TEST_F(RecordsTest, NamesLoseTheirMarkers) {
    const std::pair<const char*, const char*> names[] = {
        {"!tag!Anna", "Anna"}, {"Anna!x!", "Anna"}, {"nb2!Anna", "Anna"}, {"nina", "nina"}, {"Ann!a b", "Ann!a b"}};
    for (const auto& [stored, shown] : names) EXPECT_EQ(Player::formatName(1, stored, false), shown);
    EXPECT_TRUE(Player::formatName(1, "Guest4821937", true).ends_with("937"));
    EXPECT_TRUE(make<Player>(1, "guestAbc")->isGuest);
    EXPECT_FALSE(make<Player>(1, "myguest")->isGuest);
}

TEST_F(RecordsTest, RightsLieInTheirBits) {
    CanDo rights{Long(), Long(), Long()};
    rights.setMultiValue(3, 9);
    rights.setMultiValue(31, 1);
    rights.setBooleanValue(63, true);
    EXPECT_EQ(rights, CanDo(Long(0, 0x9000), Long(0x10000000, 0), Long(INT32_MIN, 0)));
    EXPECT_EQ(CanDo().getMultiValue(31), 5);
    EXPECT_THROW(rights.getMultiValue(32), std::out_of_range);
    EXPECT_THROW(rights.getMultiValue(-1), std::out_of_range);
    EXPECT_THROW(rights.getBooleanValue(64), std::out_of_range);
}

TEST_F(RecordsTest, ItemsAreCalledAsInTheLanguageOfNow) {
    ResourceBundle& texts = *GlobalStringResources::bundleGlobal();
    texts.update("coat", "Coat");
    ItemRecord record;
    record.nameBase_ = record.description_ = "coat";
    const auto item = make<Item>(record);
    EXPECT_EQ(item->getName(), "Coat");
    texts.update("coat", "Mantel");
    EXPECT_EQ(item->getName() + item->getDescription(), "MantelMantel");
}

TEST_F(RecordsTest, ItemPricesSalesAndPictures) {
    auto fields = body();
    fields->addInteger(Tag::kDBItemID, 4);
    fields->addString(Tag::kDBItemURL, "i/x");
    fields->addString(Tag::kDBCategory, "c");
    fields->addString(Tag::kDBLocation, "top");
    fields->addInteger(Tag::kDBCanWear, 1);
    fields->addInteger(Tag::kDBCoinsBuyPrice, 99);
    fields->addInteger(Tag::kDBOnSale, 2503);
    fields->addString(Tag::kDBAction, "SET(123, 456)");
    fields->addBoolean(Tag::kDBCanBuy, true);
    fields->addLong(Tag::kDBSaleDate, Long::fromInt(1000));
    fields->addInteger(Tag::kDBSaleType, 1);
    fields->addInteger(Tag::kDBPrice, 50);
    auto item = make<Item>(readRecord<ItemRecord>(*fields), "http://c/");
    EXPECT_EQ(item->getStatus(), "?");
    EXPECT_EQ(item->getInventoryImageURL(), "http://c/i/x/item.svg");
    EXPECT_TRUE(item->isTop() && item->canWear(1) && !item->canWear(2));
    EXPECT_EQ(item->getClothingSetBoxItemids(), (std::vector<int>{123, 456}));
    EXPECT_EQ(item->getKcurrencyToBuy(), Kcurrency::Coin);

    // A quarter off, on day 3, while the server's sale is on.
    EXPECT_EQ(item->getBuyPriceCoins(true), 99);
    CacheSystemInfo::receivedSystemInfo({.storeRotation = 1, .saleDay = 3, .next = MinutesToDays{-10}});
    EXPECT_EQ(item->getBuyPriceCoins(true), 75);
    const Ref<Item> offered = item->clone();
    offered->detachShopFields();
    MysPlatinum(4, Long(), 1, 8, 0, 0, 0).applyItemFieldOverrides(*offered);
    EXPECT_EQ(offered->getBuyPriceGems(true), 8) << "the club's price is one already";
    CacheSystemInfo::reset();

    const Ref<Item> copy = item->clone();
    copy->configurePricesForMarket();
    EXPECT_EQ(copy->getPrice(Kprice::Buy), 50);
    EXPECT_EQ(item->getPrice(Kprice::Buy), 99);
    copy->wearItem();
    EXPECT_TRUE(copy->isWorn() && copy->hasStatusChanged());
    EXPECT_THROW(copy->getPrice(Kprice::None), std::logic_error);
}

TEST_F(RecordsTest, SalesMayBeTaxed) {
    NativeProperties::init(runtime::Xml::parse(
        "<all><market finalcoinsfee='0.05'><tax rate='0.05'/><tax rate='0.1' threshold='10000'/></market></all>"));
    EXPECT_EQ(NativeProperties::taxbracketFlat.rate, 0.05);
    ASSERT_EQ(NativeProperties::rgtaxbracketProgressive.size(), 2u);
    EXPECT_EQ(NativeProperties::rgtaxbracketProgressive[1].threshold, 10000);
    NativeProperties::reset();
}

TEST_F(RecordsTest, CrewRanksThatMayBeGiven) {
    auto table = make<CrewRanks>();
    table->numRanks = 5;
    EXPECT_EQ(table->getPromotableRanks(2, 4), std::vector{4});
    table->setBooleanProperty(2, CrewRanks::DEMOTE, true);
    EXPECT_EQ(table->getPromotableRanks(2, 4), (std::vector{4, 5}));
    table->setBooleanProperty(2, CrewRanks::PROMOTE, true);
    EXPECT_EQ(table->getPromotableRanks(2, 4), (std::vector{2, 3, 4, 5}));
    EXPECT_TRUE(table->getPromotableRanks(3, 2).empty());
    EXPECT_TRUE(table->getPromotableRanks(1, 1).empty());
}

TEST_F(RecordsTest, CrewMembersBringGems) {
    EXPECT_EQ((FriendRecord{.fMember = true, .gemsThisMonth = 40}.gemsForCrew()), 190);
    EXPECT_EQ(EventReceivedItemNotification::expandArray({7, 8, 9}, {2, 0, 1}), (std::vector<int>{7, 7, 9}));
}

}  // namespace
}  // namespace zantalia
