#include <filesystem>
#include <set>

#include "client/model/ActionItem.h"
#include "client/model/Jackpot.h"
#include "client/model/PrizeMessages.h"
#include "client/model/ShopMessages.h"
#include "client/model/VeskBoost.h"
#include "client/prizes/scratch/ScratchCard.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Memberships.h"
#include "localworld/Rates.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Clock.h"
#include "runtime/Json.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

using zantalia::Jackpot;
using zantalia::JackpotTried;
using zantalia::Spin;
using zantalia::SpunCard;
using zantalia::WheelCards;

struct PrizesTest : TownTest {
    PrizesTest() { welcome({&*mia}); }
    void goToDazmora() {
        mia.reset();
        world = makeTown({}, World::Town::Dazmora);
        mia.emplace(world);
        welcome({&*mia});
    }
    Account& account() { return TownTest::account(*mia); }
    std::int64_t tokens() { return account().tokens(); }
    template <class Answer>
    Answer ask(MsgTag kind, MsgTag answer) {
        mia->say(mia->info, *Message::makeMessage(kind));
        return mia->last<Answer>(answer);
    }
    Spin spin() { return ask<Spin>(MsgTag::kTagMessageRequestSpin, MsgTag::kTagMessageSpin); }
    WheelCards wheel() { return ask<WheelCards>(MsgTag::kTagMessageRequestWheel, MsgTag::kTagMessageWheel); }
    JackpotTried tryForJackpot() {
        return ask<JackpotTried>(MsgTag::kTagMessageJackpotTry, MsgTag::kTagMessageJackpotTry);
    }
    int owned(int item) {
        int count = 0;
        for (const Owned& one : world->accounts().owned(mia->id)) count += one.item->id == item ? one.count : 0;
        return count;
    }

    std::optional<Visitor> mia{world};
};

TEST_F(PrizesTest, TheWheelGivesWhatItShowsAndKeepsWhatWasTurnedUp) {
    earnTokens(*world, account(), 40 - int(tokens()));
    ASSERT_EQ(wheel().cards.size(), 30u);
    std::map<int, int> shown;  // card and item
    for (int i = 1; i <= 40; ++i) {
        const std::int64_t coins = account().coins;
        const int level = account().level;
        const Spin answer = spin();
        ASSERT_TRUE(!answer.fRefused && answer.won);
        EXPECT_EQ(answer.tokens, 40 - i);
        const auto& [card, item] = *answer.won;
        if (shown.contains(card)) EXPECT_EQ(shown.at(card), item.itemID_) << "that is not what hung there";
        if (item.amount_ && account().level == level) EXPECT_EQ(account().coins, coins + item.amount_);
        if (!item.amount_) EXPECT_GT(owned(item.itemID_), 0);
        for (const SpunCard& beside : answer.revealed) {
            EXPECT_TRUE(shown.try_emplace(beside.card, beside.item.itemID_).second) << "it was turned up already";
        }
        shown.erase(card);
    }
    EXPECT_TRUE(spin().fRefused) << "no tokens";
    EXPECT_EQ(mia->last<zantalia::TokenNews>(MsgTag::kTagMessagePowerball).tokens, 0);

    std::map<int, int> kept;
    const WheelCards again = wheel();
    for (int i = 0; i < int(again.cards.size()); ++i) {
        const zantalia::WheelCard& card = again.cards[std::size_t(i)];
        if (card.fShown()) kept[i] = card.itemID_;
    }
    EXPECT_EQ(kept, shown);
}

TEST_F(PrizesTest, WhoGoesWhileTheWheelTurnsReadsWhatHeHasWon) {
    const auto letters = [&] { return world->store().one("SELECT count(*) FROM letters").number(); };
    for (const double stays : {zantalia::kWheelTurns + 1000, 1000.0}) {
        const std::int64_t before = letters();
        ASSERT_FALSE(spin().fRefused);
        step(stays);
        mia->leave();
        EXPECT_EQ(letters() - before, stays < zantalia::kWheelTurns);
        ASSERT_TRUE(mia->signIn(mia->id));
        mia->enter();
    }
}

TEST_F(PrizesTest, ABubbleOpensOnceAndForItsPrice) {
    const MsgTag kPopulate = MsgTag::kTagMessagePopulatePrizeBubbler, kOpen = MsgTag::kTagMessageOpenPrizeBubble;
    const auto bubbles = ask<zantalia::BubblePrizes>(kPopulate, kPopulate);
    ASSERT_EQ(bubbles.prizes.size(), 15u);
    const std::int64_t before = tokens();
    const auto open = [&](int position, int price, int id) {
        const OpenPrizeBubble bubble{.position = position, .vesk = price, .id = id};
        mia->say(mia->info, kOpen, bubble);
        return !mia->last<zantalia::BubbleOpened>(kOpen).fRefused;
    };
    const auto firstOf = [&](std::size_t position) { return bubbles.prizes.at(position).things.at(0).id; };
    EXPECT_FALSE(open(14, 1, firstOf(14))) << "it costs 20";
    EXPECT_FALSE(open(14, 20, firstOf(14))) << "too dear";
    EXPECT_FALSE(open(0, 1, 17));
    EXPECT_FALSE(open(-1, 1, 17));
    EXPECT_EQ(tokens(), before);
    EXPECT_TRUE(open(0, 1, firstOf(0)));
    EXPECT_FALSE(open(0, 1, firstOf(0)));
    EXPECT_EQ(tokens(), before - 1);
}

// From the tray: the program knows no rank.
TEST_F(PrizesTest, AWonThingIsSoldWithoutItsRank) {
    const Item& hoodie = *world->catalogue().item(3004);
    const Item& snowball = *world->catalogue().item(2027000);
    world->accounts().give(mia->id, hoodie, 1, "w");
    const auto sell = [&](const Item& item) {
        const std::int64_t coins = account().coins;
        mia->say(mia->info, MsgTag::kTagMessageSellItems, zantalia::SellPrize{2, {item.id}});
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
    const std::int64_t before = tokens();
    const JackpotTried first = tryForJackpot();
    EXPECT_TRUE(first.fTried);
    EXPECT_EQ(first.secondsToNext.to64(), 3600);
    EXPECT_FALSE(tryForJackpot().fTried);
    EXPECT_EQ(tokens(), before - 1);
    runtime::Loop::get().step(3600 * 1000);
    mia->enter();
    EXPECT_TRUE(tryForJackpot().fTried);
    const auto all = ask<zantalia::Jackpots>(MsgTag::kTagMessageJackpotStatus, MsgTag::kTagMessageJackpotStatus);
    ASSERT_TRUE(all.last && all.tourist);
    EXPECT_GT(all.last->winner, 0) << "there is always a winner";
    const runtime::Json& pot = world->plan("prizes")["jackpots"]["coins"];
    EXPECT_EQ(all.tourist->waiting, pot["begins"].integer() + pot["grows"].integer());
}

// Its machine runs for four seconds.
TEST_F(PrizesTest, EverybodySeesWhatAWinLeavesTheWinnerALittleLater) {
    Visitor noah(world, "his device");
    noah.signIn();
    noah.enter();
    const auto sum = [](Visitor& who) {
        return who.last<zantalia::Jackpots>(MsgTag::kTagMessageJackpotStatus).tourist.value_or(Jackpot()).waiting;
    };
    const auto wins = [&] {
        earnTokens(*world, account(), 1);
        return tryForJackpot().prize.value_or(Jackpot()).fJackpot;
    };
    for (int hours = 0; !wins(); ++hours) {
        ASSERT_LT(hours, 1000);
        runtime::Clock::advance(double(kHours));
        for (Visitor* who : {&*mia, &noah}) who->enter();
        runtime::Loop::get().step(60000);
    }
    const std::int64_t begins = world->plan("prizes")["jackpots"]["coins"]["begins"].integer();
    EXPECT_EQ(sum(noah), begins);
    EXPECT_GT(sum(*mia), begins);
    runtime::Loop::get().step(5100);
    EXPECT_EQ(sum(*mia), begins);
}

TEST_F(PrizesTest, ALevelIsToldAgainToWhoeverOpensThePrizesLater) {
    const auto levels = [&] {
        return std::ranges::count_if(
            mia->heard, [](const Ref<Message>& message) { return message->getTag() == MsgTag::kTagMessageLevelUp; });
    };
    gainExperience(*world, account(), rates().levels.firstExperience);
    const auto before = levels();
    wheel();
    EXPECT_EQ(levels(), before + 1);
    EXPECT_EQ(mia->last<zantalia::LevelUp>(MsgTag::kTagMessageLevelUp).coins, 2 * rates().levels.coins);
    wheel();
    EXPECT_EQ(levels(), before + 1);
}

// A little at a time, or as much as counts in a minute.
TEST_F(PrizesTest, AResidenceAndAJackpotTokenFillTheMeterFasterWhateverOneDoes) {
    const auto fills = [&](int percent, int reports, int times = 1) {
        const auto sum = [&] { return 100.0 * double(tokens()) + account().facts["tokenMeter"].number(); };
        step(kMinutes);
        mia->enter();
        const double before = sum();
        for (int i = 0; i < reports; ++i) earnToken(*world, *world->person(mia->id), percent, times);
        return std::lround(sum() - before);
    };
    EXPECT_EQ(fills(2, 5), 10);
    EXPECT_EQ(fills(4, 10), 20);
    EXPECT_EQ(fills(2, 15, 2), 40);
    extendMembership(*world, account(), Membership::Resident, 1, 0);
    EXPECT_EQ(fills(2, 5), 12);
    EXPECT_EQ(fills(4, 10), 24);
    const double meter = account().facts["tokenMeter"].number();
    EXPECT_EQ(meter, std::round(meter)) << "a full one may lack a billionth";
}

// One a day and those from others; what one pays is what three of its fields show.
TEST_F(PrizesTest, TheProgramShowsAsManyThrowablesAsOneHas) {
    constexpr int kCake = 2026502, kTomato = 26142;
    for (const int item : {kCake, kTomato}) world->accounts().give(mia->id, *world->catalogue().item(item), 5);
    const auto things =
        ask<zantalia::CountedThings>(MsgTag::kTagMessageGetStackables, MsgTag::kTagMessageGetStackables);
    EXPECT_EQ(things.items.size(), 2u);
    for (const zantalia::CountedItem& one : things.items) {
        zantalia::ActionItem shown(runtime::make<zantalia::Item>(one.itemid));
        shown.setCount(one.count);
        EXPECT_EQ(shown.getCount(), owned(one.itemid)) << one.itemid;
    }
}

TEST_F(PrizesTest, ScratchCardsPayWhatTheyShowAndFriendsGetOneADay) {
    using zantalia::ScratchCard;
    goToDazmora();
    Visitor noah(world, "his device");
    noah.signIn();
    noah.enter();
    const auto scratch = [](Visitor& who) {
        who.say(who.info, *Message::makeMessage(MsgTag::kTagMessageSpinPrizeWheel));
        return who.last<ScratchCard>(MsgTag::kTagMessageSpinPrizeWheel);
    };
    const auto send = [&] {
        mia->say(mia->info, MsgTag::kTagMessageSendSocialGift, zantalia::SendScratchCards{.to = {mia->id, noah.id, 5}});
        return mia->last<zantalia::ScratchCardsSent>(MsgTag::kTagMessageSendSocialGift);
    };
    const auto block = [&](bool fBlock) {
        noah.say(noah.info, MsgTag::kTagMessageBlockRequest, zantalia::UserStatus{mia->id, fBlock});
    };
    block(true);
    EXPECT_EQ(send().kserror, Kserror::Blocked) << "she reads why he gets none";
    block(false);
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

TEST_F(PrizesTest, WhoGoesWithACardInHisHandReadsWhatItWon) {
    goToDazmora();
    const auto scratch = [&] {
        return ask<zantalia::ScratchCard>(MsgTag::kTagMessageSpinPrizeWheel, MsgTag::kTagMessageSpinPrizeWheel).won;
    };
    const auto letters = [&] {
        return world->store()
            .one("SELECT count(*) FROM letters WHERE receiver = ? AND subject = 'Your scratch card'", {mia->id})
            .number();
    };
    const struct {
        const char* how;
        double after;
        bool fSignsOut;
        int letters;
    } cases[] = {{"she signs out", 0, true, 1}, {"a phone ends her program", 0, false, 2}, {"read", 12000, false, 2}};
    for (const auto& [how, after, fSignsOut, expected] : cases) {
        do {
            runtime::Clock::advance(double(kDays));
            mia->enter();
        } while (!scratch());
        step(after);
        fSignsOut ? mia->leave() : mia->loseLines();
        step(31000);
        EXPECT_EQ(letters(), expected) << how;
    }
}

// Whoever plays on over midnight finds the new day's card, and what all his friends have sent is there.
TEST_F(PrizesTest, NoScratchCardIsLost) {
    goToDazmora();
    const auto cardsLeft = [&] {
        return ask<zantalia::ScratchCard>(MsgTag::kTagMessageSpinPrizeWheel, MsgTag::kTagMessageSpinPrizeWheel).left;
    };
    const std::int64_t coins = account().coins;
    runtime::Clock::advance(double(kDays));
    for (auto* line : {&mia->town, &mia->info}) mia->say(*line, *Message::makeMessage(MsgTag::kTagMessagePing));
    step(31000);
    EXPECT_GE(account().coins, coins + rates().comingBack.sisterCoins) << "though she only sits there";
    EXPECT_EQ(cardsLeft(), 1) << "yesterday's still waits";
    zantalia::SendScratchCards cards;
    for (const auto& [id, person] : world->people()) {
        if (!person->fPlayer && cards.to.size() < 20) cards.to.push_back(id);
    }
    mia->say(mia->info, MsgTag::kTagMessageSendSocialGift, cards);
    const auto sent = mia->last<zantalia::ScratchCardsSent>(MsgTag::kTagMessageSendSocialGift).to.size();
    EXPECT_EQ(sent, 20u);
    step(41000);
    EXPECT_EQ(cardsLeft(), int(sent)) << "each sends one back";

    world->accounts().change(account(), [](Account& changed) { changed.facts.set("cards.waiting", 1000); });
    runtime::Clock::advance(double(kDays));
    EXPECT_EQ(cardsLeft(), 1000) << "however many wait, the day's own is there, too";
}

TEST_F(PrizesTest, FriendsSendScratchCardsBackAlthoughTheWorldEndsMeanwhile) {
    constexpr int kMarlo = 97001;
    char folder[] = "/tmp/cards-test-XXXXXX";
    ASSERT_TRUE(mkdtemp(folder));
    auto begin = [&, id = 0]() mutable {
        mia.reset();
        world.reset();
        world = makeTown(std::string(folder) + "/world.db", World::Town::Dazmora);
        mia.emplace(world).signIn(id);
        id = mia->id;
        mia->enter();
    };
    begin();
    mia->say(mia->info, MsgTag::kTagMessageSendSocialGift, zantalia::SendScratchCards{.to = {kMarlo}});
    const auto cards = [&] { return account().facts["cards.waiting"].integer(); };
    begin();
    EXPECT_EQ(cards(), 1) << "the day's";
    step(41000);
    EXPECT_EQ(cards(), 2);
    begin();
    step(41000);
    EXPECT_EQ(cards(), 2) << "one is enough";
    std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace localworld
