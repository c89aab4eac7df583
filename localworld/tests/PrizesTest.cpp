#include <gtest/gtest.h>

#include <set>

#include "client/prizes/scratch/ScratchCard.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

struct PrizesTest : testing::Test {
    PrizesTest() {
        runtime::Clock::useTestTime();
        begin(World::Town::Zantalia);
    }
    void begin(World::Town town) {
        mia.reset();
        world = runtime::make<World>(runtime::Files::shippedFolder() + "/../content", "", town);
        mia.emplace(world);
        mia->signIn();
        mia->enter();
    }
    ~PrizesTest() override {
        mia.reset();
        world.reset();
        runtime::Loop::get().reset();
        runtime::Clock::useRealTime();
    }
    Account& account() { return *world->accounts().find(mia->id); }
    std::int64_t tokens() { return account().facts["tokens"].integer(); }
    Ref<Message> ask(MsgTag kind, MsgTag answer) {
        mia->say(mia->info, *Message::makeMessage(kind));
        return mia->last(answer);
    }
    Ref<Message> spin() { return ask(MsgTag::kTagMessageRequestSpin, MsgTag::kTagMessageSpin); }
    int owned(int item) {
        int count = 0;
        for (const Owned& one : world->accounts().owned(mia->id)) count += one.item->id == item ? one.count : 0;
        return count;
    }

    Ref<World> world;
    std::optional<Visitor> mia;
};

TEST_F(PrizesTest, TheWheelGivesWhatItShowsAndKeepsWhatWasTurnedUp) {
    EXPECT_EQ(tokens(), 5);
    earnTokens(*world, account(), 35);
    const Ref<Message> wheel = ask(MsgTag::kTagMessageRequestWheel, MsgTag::kTagMessageWheel);
    ASSERT_EQ(wheel->getBody().getNumberChildren(), 30);
    std::map<int, int> shown;  // card and item
    for (int i = 1; i <= 40; ++i) {
        const std::int64_t coins = account().coins;
        const std::map<int, int> before = shown;
        const int level = account().level;
        const Ref<Message> answer = spin();
        ASSERT_FALSE(answer->getBoolean(Tag::kTagInvalid));
        EXPECT_EQ(answer->getInteger(Tag::kTagToken), 40 - i);
        for (const MessageBody* child : answer->children()) {
            const int card = child->getInteger(Tag::kTagCard), item = child->getChild(0)->getInteger(Tag::kDBItemID);
            if (child->getTag() == Tag::kTagReplace) {
                EXPECT_FALSE(before.contains(card)) << "it was turned up already";
                shown[card] = item;
                continue;
            }
            if (before.contains(card)) EXPECT_EQ(before.at(card), item) << "that is not what hung there";
            const int amount = child->getChild(0)->getInteger(Tag::kDBAmount);
            if (amount && account().level == level) EXPECT_EQ(account().coins, coins + amount);
            if (!amount) EXPECT_GT(owned(item), 0);
            shown.erase(card);
        }
    }
    EXPECT_TRUE(spin()->getBoolean(Tag::kTagInvalid)) << "no tokens";
    EXPECT_EQ(mia->last(MsgTag::kTagMessagePowerball)->getInteger(Tag::kTagToken), 0);

    const Ref<Message> again = ask(MsgTag::kTagMessageRequestWheel, MsgTag::kTagMessageWheel);
    std::map<int, int> kept;
    for (int i = 0; i < 30; ++i) {
        const MessageBody* card = again->getBody().getChild(i);
        if (card->getTag() != Tag::kTagCard) kept[i] = card->getInteger(Tag::kDBItemID);
    }
    EXPECT_EQ(kept, shown);
}

TEST_F(PrizesTest, ABubbleOpensOnceAndForItsPrice) {
    mia->say(mia->info, *Message::makeMessage(MsgTag::kTagMessagePopulatePrizeBubbler));
    const Ref<Message> bubbles = mia->last(MsgTag::kTagMessagePopulatePrizeBubbler);
    ASSERT_EQ(bubbles->getBody().getNumberChildren(), 15);
    const auto open = [&](int position, int price, int id) {
        mia->say(mia->info, *messageWith(MsgTag::kTagMessageOpenPrizeBubble,
                                         OpenPrizeBubble{.position = position, .vesk = price, .id = id}));
        return !mia->last(MsgTag::kTagMessageOpenPrizeBubble)->getBoolean(Tag::kTagInvalid);
    };
    const auto firstOf = [&](int position) {
        return bubbles->getBody().getChild(position)->getChild(0)->getInteger(Tag::kTagID);
    };
    EXPECT_FALSE(open(14, 1, firstOf(14))) << "it costs 20";
    EXPECT_FALSE(open(14, 20, firstOf(14))) << "too dear";
    EXPECT_FALSE(open(0, 1, 17));
    EXPECT_FALSE(open(-1, 1, 17));
    EXPECT_EQ(tokens(), 5);
    EXPECT_TRUE(open(0, 1, firstOf(0)));
    EXPECT_FALSE(open(0, 1, firstOf(0)));
    EXPECT_EQ(tokens(), 4);
}

// From the tray: the program knows no rank.
TEST_F(PrizesTest, AWonThingIsSoldWithoutItsRank) {
    const Item& hoodie = *world->catalogue().item(3004);
    const Item& snowball = *world->catalogue().item(2027000);
    world->accounts().give(mia->id, hoodie, 1, "w");
    const auto sell = [&](const Item& item) {
        auto message = Message::makeMessage(MsgTag::kTagMessageSellItems);
        message->addInteger(Tag::kTagAction, 2);
        message->createChild(Tag::kDBItems).addInteger(Tag::kDBItemID, item.id);
        const std::int64_t coins = account().coins;
        mia->say(mia->info, *message);
        return account().coins - coins;
    };
    EXPECT_EQ(sell(hoodie), 0) << "he wears it";
    world->accounts().give(mia->id, hoodie);
    EXPECT_EQ(sell(hoodie), hoodie.sell);
    EXPECT_EQ(owned(hoodie.id), 1);
    world->accounts().give(mia->id, snowball, 3);
    EXPECT_EQ(sell(snowball), snowball.sell);
    EXPECT_EQ(owned(snowball.id), 2);
}

TEST_F(PrizesTest, OneTryAnHour) {
    const auto play = [&] { return ask(MsgTag::kTagMessageJackpotTry, MsgTag::kTagMessageJackpotTry); };
    EXPECT_TRUE(play()->getBoolean(Tag::kTagStatus));
    EXPECT_EQ(mia->last(MsgTag::kTagMessageJackpotTry)->getLong(Tag::kDBJackpotTry).to64(), 3600);
    EXPECT_FALSE(play()->getBoolean(Tag::kTagStatus));
    EXPECT_EQ(tokens(), 4);
    runtime::Loop::get().step(3600 * 1000);
    mia->enter();
    EXPECT_TRUE(play()->getBoolean(Tag::kTagStatus));
    const Ref<Message> status = ask(MsgTag::kTagMessageJackpotStatus, MsgTag::kTagMessageJackpotStatus);
    EXPECT_GT(status->getChildByTag(Tag::kTagLast)->getInteger(Tag::kTagUser), 0) << "there is always a winner";
    EXPECT_EQ(status->getChildByTag(Tag::kTagTourist)->getInteger(Tag::kTagDisplayText), 1010);
}

// Its machine runs for four seconds.
TEST_F(PrizesTest, EverybodySeesWhatAWinLeavesTheWinnerALittleLater) {
    Visitor noah(world, "his device");
    noah.signIn();
    noah.enter();
    const auto sum = [](Visitor& who) {
        const Ref<Message> status = who.last(MsgTag::kTagMessageJackpotStatus);
        return status ? status->getChildByTag(Tag::kTagTourist)->getInteger(Tag::kTagDisplayText) : 0;
    };
    const auto wins = [&] {
        earnTokens(*world, account(), 1);
        const Ref<Message> played = ask(MsgTag::kTagMessageJackpotTry, MsgTag::kTagMessageJackpotTry);
        return played->getChildByTag(Tag::kTagPrize)->getBoolean(Tag::kTagPrize);
    };
    for (int hours = 0; !wins(); ++hours) {
        ASSERT_LT(hours, 1000);
        runtime::Clock::advance(double(kHours));
        for (Visitor* who : {&*mia, &noah}) who->enter();
        runtime::Loop::get().step(60000);
    }
    EXPECT_EQ(sum(noah), 1000);
    EXPECT_GT(sum(*mia), 1000);
    runtime::Loop::get().step(5100);
    EXPECT_EQ(sum(*mia), 1000);
}

TEST_F(PrizesTest, ALevelIsToldAgainToWhoeverOpensThePrizesLater) {
    const auto levels = [&] {
        return std::ranges::count_if(
            mia->heard, [](const Ref<Message>& message) { return message->getTag() == MsgTag::kTagMessageLevelUp; });
    };
    gainExperience(*world, account(), 100);
    const auto before = levels();
    ask(MsgTag::kTagMessageRequestWheel, MsgTag::kTagMessageWheel);
    EXPECT_EQ(levels(), before + 1);
    EXPECT_EQ(mia->last(MsgTag::kTagMessageLevelUp)->getInteger(Tag::kTagMoney), 40);
    ask(MsgTag::kTagMessageRequestWheel, MsgTag::kTagMessageWheel);
    EXPECT_EQ(levels(), before + 1);
}

// One a day and those from others; what one pays is what three of its fields show.
TEST_F(PrizesTest, ScratchCardsPayWhatTheyShowAndFriendsGetOneADay) {
    using zantalia::ScratchCard;
    begin(World::Town::Dazmora);
    Visitor noah(world, "his device");
    noah.signIn();
    noah.enter();
    const auto scratch = [](Visitor& who) {
        who.say(who.info, *Message::makeMessage(MsgTag::kTagMessageSpinPrizeWheel));
        return readRecord<ScratchCard>(who.last(MsgTag::kTagMessageSpinPrizeWheel)->getBody());
    };
    const auto send = [&] {
        auto message = Message::makeMessage(MsgTag::kTagMessageSendSocialGift);
        writeRecord(message->getBody(), zantalia::ScratchCardsSent{.to = {mia->id, noah.id, 5}});
        mia->say(mia->info, *message);
        return readRecord<zantalia::ScratchCardsSent>(mia->last(MsgTag::kTagMessageSendSocialGift)->getBody());
    };
    EXPECT_EQ(send().to, std::vector{noah.id}) << "not to herself, nor to nobody";
    EXPECT_EQ(send().kserror, Kserror::TooSoon);
    EXPECT_EQ(scratch(noah).left, 1);
    for (int day = 0; day < 60; ++day) {
        const std::int64_t before = account().coins;
        const ScratchCard card = scratch(*mia);
        ASSERT_TRUE(card.kserror.fSuccess());
        ASSERT_EQ(card.coins.size(), ScratchCard::kFields);
        for (const int coins : card.coins) {
            const auto alike = std::ranges::count(card.coins, coins);
            EXPECT_TRUE(coins == card.won ? alike == ScratchCard::kSame : alike < ScratchCard::kSame);
        }
        EXPECT_EQ(account().coins, before + card.won);
        EXPECT_EQ(scratch(*mia).kserror, Kserror::Missing);
        runtime::Clock::advance(double(kDays));
        mia->enter();
    }
}

}  // namespace
}  // namespace localworld
