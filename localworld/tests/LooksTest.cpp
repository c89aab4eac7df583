#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"
#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

struct LooksTest : TownTest {
    LooksTest() { welcome({&mia}); }
    std::vector<std::string> worn(const std::string& location) const {
        std::vector<std::string> urls;
        for (const Owned& thing : world->accounts().owned(mia.id)) {
            if (thing.fWorn() && thing.item->location == location) urls.push_back(thing.item->url);
        }
        return urls;
    }
    Ref<Message> offered() {
        mia.say(mia.info, *Message::makeMessage(MsgTag::kTagMessageAllFeatures));
        return mia.last(MsgTag::kTagMessageAllFeatures);
    }
    void choose(int item) {
        auto update = Message::makeMessage(MsgTag::kTagMessageUpdateFeatures);
        MessageBody& feature = update->createChild(Tag::kDBItems);
        feature.addInteger(Tag::kDBItemID, item);
        feature.addString(Tag::kDBStatus, "a");
        update->addInteger(Tag::kDBScaleWidth, 9000);
        mia.say(mia.info, *update);
    }

    Visitor mia{world};
};

TEST_F(LooksTest, ANewFeatureReplacesTheOneBefore) {
    int chosen = 0;
    for (const MessageBody* item : offered()->children()) {
        if (item->getString(Tag::kDBLocation) == "hair") chosen = item->getInteger(Tag::kDBItemID);
    }
    choose(chosen);
    EXPECT_EQ(worn("hair"), std::vector{world->catalogue().item(chosen)->url});
    const Message& news = *mia.last(MsgTag::kTagMessageChangedClothes);
    EXPECT_EQ(news.getChildByTag(Tag::kDBCharacters)->getInteger(Tag::kDBScaleWidth), 1500) << "no wider than this";
}

TEST_F(LooksTest, NobodyTakesClothesOrTheOthersFaces) {
    const auto before = world->accounts().owned(mia.id).size();
    for (const auto& [id, item] : world->catalogue().items()) {
        if (item.category != "s" || !(item.wear & world->person(mia.id)->account.bodyType())) choose(id);
        if (id > 1200) break;
    }
    EXPECT_EQ(world->accounts().owned(mia.id).size(), before);
}

TEST_F(LooksTest, TheRoomSeesThatWhatSomebodyWoreIsSold) {
    constexpr int kHoodie = 3004;
    for (MsgTag way : {MsgTag::kTagMessageSellItems, MsgTag::kTagMessageSellMarketItem}) {
        const Item& hoodie = *world->catalogue().item(kHoodie);
        const int rank = world->accounts().give(mia.id, hoodie, 1, "w").rank;
        auto offer = Message::makeMessage(way);
        for (MessageBody* body : {&offer->getBody(), &offer->createChild(Tag::kDBItems)}) {
            body->addInteger(Tag::kDBRank, rank);
            body->addInteger(Tag::kDBItemID, kHoodie);
        }
        offer->addInteger(Tag::kTagRank, rank);
        offer->addInteger(Tag::kTagItem, kHoodie);
        offer->addInteger(Tag::kTagPrice, 50);
        mia.heard.clear();
        mia.say(mia.info, *offer);
        const Ref<Message> news = mia.last(MsgTag::kTagMessageChangedClothes);
        ASSERT_TRUE(news) << way.getValue();
        for (const MessageBody* thing : news->children()) EXPECT_NE(thing->getInteger(Tag::kDBRank), rank);
    }
}

TEST_F(LooksTest, OnlyNewcomersTakeAnotherBody) {
    const auto change = [&] {
        mia.say(mia.info, *Message::makeMessage(MsgTag::kTagMessageChangeGender));
        return mia.last(MsgTag::kTagMessageChangeGender)->getInteger(Tag::kTagStatus);
    };
    EXPECT_EQ(change(), 0);
    ASSERT_EQ(worn("body").size(), 1u);
    EXPECT_TRUE(worn("body").front().starts_with("i/avatars/male"));
    world->accounts().change(world->person(mia.id)->account, [](Account& account) { account.level = 6; });
    EXPECT_NE(change(), 0);
    EXPECT_TRUE(worn("body").front().starts_with("i/avatars/male"));
}

}  // namespace
}  // namespace localworld
